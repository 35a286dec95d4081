/*
 * Compares the CSV tables of the content with the lists in TableRules and reports what is wrong to
 * the shared ContentCheck, which also supplies the parsed tables and the file names. Run is the
 * entry point. It first establishes that tables exist and have a sound shape, then checks their
 * cells by the types of the row classes, and last what depends on several cells, tables or files.
 * A fault doesn't end the run: later steps go on with what can be read, and several skip what an
 * earlier step has reported. The class keeps no results of its own, so the steps share only the
 * tables and the findings in ContentCheck.
 */
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using Gantry;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Checks columns, cells and ids of the tables, and their references to rows, pictures and files.</summary>
internal sealed partial class TableCheck(ContentCheck check)
{
    public void Run()
    {
        // CheckCells looks at the first column, so it runs only after Exists has confirmed that
        // the table could be read.
        foreach ((string table, Type row) in TableRules.Rows)
        {
            if (Exists(table))
                CheckCells(table, row);
        }
        // Each row of game_config is a setting with a type of its own, so one type per column, as
        // in CheckCells, doesn't fit its VALUE column.
        if (check.Tables["game_config"].IsThere)
            CheckSettings();
        // These tables have no row class to check cells against, so only their presence and shape
        // are checked. Those in Rows are left out because they went through Exists above, and a
        // second call would report their faults again.
        foreach (string table in Enum.GetNames<TableType>().Except(TableRules.Rows.Keys).Except(TableRules.Spare))
            Exists(table);
        foreach (Reference reference in TableRules.References)
            CheckReference(reference);
        foreach ((string table, string column, double least, double most) in TableRules.Limits)
            CheckLimits(table, column, least, most);
        foreach (Sheet.Row formation in check.Tables["formation"].Rows)
            CheckPlaces(formation);
        foreach ((string table, string atlas, string picture) in TableRules.Pictures)
            CheckPictures(table, atlas, picture);
        foreach ((string table, string column, string folder) in TableRules.Files)
            CheckFiles(table, column, folder);
        // Finds files that no rule covers, such as one with a misspelt name. The misspelt table is
        // then usually reported as missing too, and the hint connects the two findings.
        foreach (string table in check.NamesIn("tables", "*.csv").Except(TableRules.Known))
            check.Add($"tables/{table}.csv", 0, "", table, "the game uses no table of this name" + Nearest.Hint(table, TableRules.Known));
    }

    /// <summary>
    /// Tells whether the table can be read, and reports why if it can't. It also runs CheckShape,
    /// so call it once per table. Faults of shape don't make it return false, and the cells are
    /// still checked.
    /// </summary>
    private bool Exists(string table)
    {
        string file = $"tables/{table}.csv";
        if (!check.Has(file))
        {
            check.Add(file, 0, "", "", "the table is missing");
            return false;
        }
        // A file can exist and still give no table. The two causes need different messages,
        // because a file separated by semicolons looks correct in a spreadsheet.
        if (!check.Tables[table].IsThere)
        {
            check.Add(
                file,
                line: 0,
                place: "",
                value: "",
                check.Tables[table].HasSemicolons ? "its cells must be separated by commas, not by semicolons" : "the table is empty"
            );
            return false;
        }
        CheckShape(file, table);
        return true;
    }

    /// <summary>Checks that each row has as many cells as there are columns, and that no column and no key appears twice.</summary>
    private void CheckShape(string file, string table)
    {
        Sheet sheet = check.Tables[table];
        foreach (string twice in RepeatedIn(sheet.Columns))
            check.Add(file, 1, "", twice, "this column appears twice");
        // A table without an entry in Keys gets no key columns. Its key below is then an empty
        // text, and its rows are not compared.
        string[] keys = TableRules.Keys.GetValueOrDefault(table, []);
        Dictionary<string, int> lines = [];
        foreach (Sheet.Row row in sheet.Rows)
        {
            // Joins the cells of all key columns that the table has. In upgrade, CARD_ID 1001,
            // LEVEL 2 and X_MANA_COST 3 give "1001, 2, 3", so the same card may appear again with
            // another level.
            string key = string.Join(", ", keys.Where(sheet.Has).Select(column => row[column]));
            // A row with too many or too few cells may have its values in the wrong columns, so
            // its key is neither compared nor remembered. TryAdd keeps the first line of a key, so
            // a third row with that key also points to the first.
            if (!row.IsWhole)
                check.Add(
                    file,
                    row.Line,
                    sheet.Columns[0],
                    row.Cells[0],
                    $"this row has {row.Cells.Length} cells, but the table has {sheet.Columns.Count} columns"
                );
            else if (key.Length > 0 && !lines.TryAdd(key, row.Line))
                check.Add(file, row.Line, string.Join(", ", keys.Where(sheet.Has)), key, $"is already in line {lines[key]}");
        }
    }

    /// <summary>
    /// Returns each repeated name once, however often it occurs: a, b, a, a gives a. Upper and
    /// lower case count as different.
    /// </summary>
    private static IEnumerable<string> RepeatedIn(IEnumerable<string> names) =>
        names.GroupBy(name => name).Where(same => same.Count() > 1).Select(same => same.Key);

    private void CheckCells(string table, Type rowType)
    {
        Sheet sheet = check.Tables[table];
        Dictionary<string, RowMember> members = RowMember.Of(rowType);
        // Reports the first column only if it is a known column in the wrong place. An unknown one
        // gets the message about its name below.
        if (TableRules.Keys.TryGetValue(table, out string[]? keys) && sheet.Columns[0] != keys[0] && members.ContainsKey(sheet.Columns[0]))
            check.Add($"tables/{table}.csv", 1, "", sheet.Columns[0], $"the first column must be {keys[0]}");
        foreach (string column in sheet.Columns)
        {
            // Reports an unknown column once, at the header, and skips its cells, because there is
            // no type to check them against.
            if (!members.TryGetValue(column, out RowMember? member))
            {
                check.Add($"tables/{table}.csv", 1, "", column, "there is no such column" + Nearest.Hint(column, members.Keys));
                continue;
            }
            foreach (Sheet.Row row in sheet.Rows)
            {
                // An entry in Meanings takes precedence over the type of the member. The sign is
                // checked only once the cell has passed its type. Columns in Limits are exempt
                // here, because CheckLimits decides for them: -1 in RANGE of skill is allowed by
                // its range of -1 to 100.
                if (CellRule.FaultOf(row[column], GoodsRules.Meanings.GetValueOrDefault((table, column), member.CellType)) is { } fault)
                    check.AddCell(table, row, column, fault);
                else if (member.CellType != typeof(string) && !TableRules.MayBeNegative(table, column) && row.Number(column) < 0)
                    check.AddCell(table, row, column, "must not be negative");
            }
        }
    }

    /// <summary>Checks game_config, in which each row is a setting.</summary>
    private void CheckSettings()
    {
        Dictionary<string, RowMember> settings = RowMember.Of(typeof(GameConfigData));
        foreach (Sheet.Row row in check.Tables["game_config"].Rows)
        {
            // The first fault of a row ends its checks, so VALUE is read as a row id only after it
            // has fitted its type. For a KEY that names no row of a table, FirstOrDefault gives a
            // tuple whose Target is null, and the last condition fails. Unlike in CheckReference,
            // 0 has no special meaning here.
            if (!settings.TryGetValue(row["KEY"], out RowMember? setting))
                check.AddCell("game_config", row, "KEY", "there is no such setting" + Nearest.Hint(row["KEY"], settings.Keys));
            else if (CellRule.FaultOf(row["VALUE"], setting.CellType) is { } fault)
                check.AddCell("game_config", row, "VALUE", $"{row["KEY"]} {fault}");
            else if (
                TableRules.SettingReferences.FirstOrDefault(reference => reference.Key == row["KEY"]).Target is { } target
                && check.Tables[target].IsThere
                && check.Tables[target].Find(row.Int("VALUE")) == null
            )
                check.AddCell(
                    "game_config",
                    row,
                    "VALUE",
                    $"{row["KEY"]} must name a row of {target}"
                        + Names.Nearest(row.Int("VALUE"), check.Tables[target].Rows.Select(static row => row.Id))
                );
        }
        // Goes through the required settings instead of the rows, because a missing setting has no
        // row that could be checked. Equal limits demand one exact value, such as 7 for
        // DECK_MAXIMUM_SIZE.
        foreach ((string key, double least, double most) in TableRules.Settings)
        {
            if (check.Tables["game_config"].Rows.FirstOrDefault(row => row["KEY"] == key) is not { } row)
            {
                // A row with an unknown KEY was reported above. It is probably this setting, misspelt.
                if (check.Tables["game_config"].Rows.All(row => settings.ContainsKey(row["KEY"])))
                    check.Add("tables/game_config.csv", 0, "KEY", key, "is missing: without it no battle can be played");
            }
            else if (LimitFault(row["VALUE"], least, most) is { } fault)
                check.AddCell("game_config", row, "VALUE", $"{key} {fault}");
        }
    }

    /// <summary>
    /// Both limits are allowed values: COST of card accepts 0 and 10, but 10.5 is reported.
    /// </summary>
    private void CheckLimits(string table, string column, double least, double most)
    {
        Sheet sheet = check.Tables[table];
        if (!sheet.IsThere || !sheet.Has(column))
            return;
        foreach (Sheet.Row row in sheet.Rows)
        {
            if (LimitFault(row[column], least, most) is { } fault)
                check.AddCell(table, row, column, fault);
        }
    }

    /// <returns>null if the value lies between the limits, or if it is no number, which is reported elsewhere.</returns>
    private static string? LimitFault(string value, double least, double most) =>
        double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
        && double.IsFinite(number)
        && (number < least || number > most)
            ? string.Create(CultureInfo.InvariantCulture, $"must lie between {least} and {most}")
            : null;

    private void CheckReference(Reference reference)
    {
        Sheet sheet = check.Tables[reference.Table];
        Sheet target = check.Tables[reference.Target];
        // Missing tables and misspelt columns have been reported. Other columns can be left out.
        if (!sheet.Has(reference.Column) || !target.IsThere)
            return;
        // Collects the values that a cell may name. Several rows can share one, as with PLANE_TYPE
        // of map, and one match is enough.
        HashSet<int> known = target
            .Rows.Select(row => reference.TargetColumn == null ? row.Id : row.Int(reference.TargetColumn))
            .ToHashSet();
        foreach (Sheet.Row row in sheet.Rows)
        {
            // CheckCells reports cells that are no numbers.
            if (!int.TryParse(row[reference.Column], out int id))
                continue;
            // 0 stands for no reference. In upgrade, 0 is reported in UNIT_ID, which is needed,
            // but accepted in UNIT_ID2. A needed cell with 0 is reported even if the target has a
            // row 0.
            if (id == 0 && reference.Needed)
                check.AddCell(reference.Table, row, reference.Column, $"must name a row of {reference.Target}");
            else if (id != 0 && !known.Contains(id))
                check.AddCell(
                    reference.Table,
                    row,
                    reference.Column,
                    $"{reference.Target} has no such {reference.TargetColumn ?? "row"}" + Names.Nearest(id, known)
                );
        }
    }

    /// <summary>
    /// Checks the positions of a formation. The game ignores a position that it can't read, and the unit would be missing.
    /// </summary>
    private void CheckPlaces(Sheet.Row formation)
    {
        // "12-13:u2-7" gives the places 12, 13:u2 and 7. An empty cell or two hyphens in a row
        // give an empty place, which is reported as no position.
        string[] places = formation["FORMATION_STR"].Split('-');
        foreach (string place in places.Where(place => !Place().IsMatch(place)))
            check.AddCell(
                "formation",
                formation,
                "FORMATION_STR",
                $"'{place}' is no position; write a number from 0 to 99, followed by :u2 or :u3 for the card's second or third unit"
            );
        // Compares places with their marks, so 12 and 12:u2 can stand in the same formation.
        foreach (string twice in RepeatedIn(places))
            check.AddCell("formation", formation, "FORMATION_STR", $"'{twice}' appears twice");
    }

    /// <summary>
    /// Matches one or two digits with an optional mark. 100 and 5:u1 don't match.
    /// </summary>
    [GeneratedRegex(@"^\d{1,2}(:u[23])?$")]
    private static partial Regex Place();

    /// <summary>Checks that the pictures exist that a table names. Leaves out cards of towers, because they are never in a hand.</summary>
    private void CheckPictures(string table, string atlasColumn, string pictureColumn)
    {
        foreach (
            Sheet.Row row in check
                .Tables[table]
                .Rows.Where(row => row[pictureColumn].Length > 0 && row.Int("CARD_TYPE") != (int)enumCardType.GUARDIAN)
        )
        {
            string atlas = row[atlasColumn];
            string picture = row[pictureColumn];
            // a picture without an atlas is a file of its own
            if (atlas.Length == 0 && check.NamesIn("art/ui/shop", "*.*").Contains(picture))
                continue;
            // An empty list is taken as a missing folder, so a folder without files is reported in
            // the same way. The empty atlas must be tested first below, or it would be reported as
            // an unknown folder.
            string[] pictures = [.. check.NamesIn("art/ui/atlas/" + atlas, "*.*")];
            if (atlas.Length == 0)
                check.AddCell(
                    table,
                    row,
                    pictureColumn,
                    $"there is no such picture in art/ui/shop, and {atlasColumn} names no folder of art/ui/atlas"
                        + Nearest.Hint(picture, check.NamesIn("art/ui/shop", "*.*"))
                );
            else if (pictures.Length == 0)
                check.AddCell(
                    table,
                    row,
                    atlasColumn,
                    "there is no such folder in art/ui/atlas" + Nearest.Hint(atlas, check.FoldersIn("art/ui/atlas"))
                );
            else if (!pictures.Contains(picture))
                check.AddCell(
                    table,
                    row,
                    pictureColumn,
                    $"there is no such picture in art/ui/atlas/{atlas}" + Nearest.Hint(picture, pictures)
                );
        }
    }

    /// <summary>Checks that files exist. A name without an extension matches a file with any extension.</summary>
    private void CheckFiles(string table, string column, string folder)
    {
        foreach (Sheet.Row row in check.Tables[table].Rows.Where(row => row[column].Length > 0))
        {
            string path = $"{folder}/{row[column]}";
            // A cell can contain subfolders, and only the innermost one is searched. With the
            // folder art and the cell ui/bg/plain, room is art/ui/bg. The path has at least the
            // slash after folder, so LastIndexOf finds one.
            string room = path[..path.LastIndexOf('/')];
            // Brings the files into the form of the cell, so that they can be compared and offered
            // as hints. For the cell ui/bg/plain, art/ui/bg/plain.png loses its extension and then
            // "art/". If the cell has an extension, the files keep theirs, and it must match too.
            string[] files =
            [
                .. check
                    .FilesOf(room, "*.*")
                    .Select(file => Path.HasExtension(path) ? file : Path.ChangeExtension(file, null))
                    .Select(file => file[(folder.Length + 1)..]),
            ];
            if (!files.Contains(row[column]))
                check.AddCell(table, row, column, $"there is no such file in {room}" + Nearest.Hint(row[column], files));
        }
    }
}
