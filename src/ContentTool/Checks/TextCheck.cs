using System.Text.RegularExpressions;
using Gantry;
using RuneClash.ContentTool.Tables;
using RuneClash.Media;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks the texts of the game. For example, the text keys in tables must have texts, no key may appear twice in a language, and the
/// placeholders must be valid.
/// </summary>
internal sealed partial class TextCheck(ContentCheck check, string contentFolder)
{
    /// <summary>
    /// Lines that are not a key, a comma and a text. They have been reported. If such a line is only a key, that key is not reported as
    /// missing.
    /// </summary>
    private readonly HashSet<string> withoutComma = new(StringComparer.Ordinal);

    private readonly HashSet<(string Table, string Column)> missingColumns = [];

    public void Run()
    {
        foreach (string file in check.FilesOf("strings", "*.csv"))
            check.Add(file, 0, "", "", "must be in the folder of its language, such as strings/en");
        // English comes first, because the keys of the other languages are compared with its keys.
        foreach (string language in StringTexts.Languages(contentFolder).OrderBy(static language => language != Translation.Source))
            CheckLanguage("strings/" + language);
        CheckKeys();
        CheckOffered();
        // Only the encoding of these files is checked, by ReadOrNull.
        foreach (
            string file in (string[])
                [.. check.FilesOf("words/anywhere", "*.csv"), .. check.FilesOf("words/whole", "*.csv"), .. check.FilesOf("films", "*.smi")]
        )
            check.ReadOrNull(file);
    }

    /// <summary>
    /// A placeholder for a value that the game inserts, such as <c>{0}</c>, or for a cell of a table, such as
    /// <c>{skill.22021.DURATION2s}</c>. <see cref="TextNumbers"/> explains the marks after the column, here <c>s</c>.
    /// </summary>
    [GeneratedRegex(@"\{(\d+(:[^{}]+)?|[a-z_]+\.\d+\.[A-Z_0-9]+[-st%]*)\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"[{}][^{}]*[{}]?")]
    private static partial Regex BrokenPlaceholder();

    /// <summary>
    /// A text in quotation marks, which spreadsheet programs add. Flavour texts of cards can have typographic ones, because some are
    /// quotations.
    /// </summary>
    [GeneratedRegex("""^\w+,\s*("[^"]*"|(?<!^CARD_FLAVOR_\d+,)(“[^“”]*”|„[^„“”]*[“”]|«[^«»]*»|「[^「」]*」))$""")]
    private static partial Regex Quoted();

    private void CheckKeys()
    {
        HashSet<(Sheet.Row, string)> reported = [];
        foreach ((string table, string column) in TableRules.TextKeys)
        {
            foreach (Sheet.Row row in check.Tables[table].Rows)
            {
                string key = row[column];
                if (key.Length > 0 && !check.Texts.All.ContainsKey(key) && !withoutComma.Contains(key) && reported.Add((row, key)))
                    check.AddCell(table, row, column, "has no text in strings/en" + Nearest.Hint(key, check.Texts.All.Keys));
            }
        }
        foreach ((string table, string column, string begin) in GoodsRules.NumberedTexts)
        foreach (
            Sheet.Row row in check
                .Tables[table]
                .Rows.Where(row => !check.Texts.All.ContainsKey(begin + row[column]) && !withoutComma.Contains(begin + row[column]))
        )
            check.AddCell(table, row, column, $"{begin}{row[column]} has no text in strings/en");
        foreach (Sheet.Row skill in check.Tables["skill"].Rows.Where(SkillSigns.HasTexts))
        {
            string[] missing = Array.FindAll(
                SkillSigns.TextsOf(skill),
                key => !check.Texts.All.ContainsKey(key) && !withoutComma.Contains(key)
            );
            if (missing.Length > 0)
                check.AddCell("skill", skill, "SKILL_ID", $"strings/en has no text for {string.Join(" and ", missing)}");
        }
    }

    /// <summary>Checks the languages that the game offers. The settings window ignores unknown ones.</summary>
    private void CheckOffered()
    {
        const string file = "strings/language_support.json";
        string[] known = [.. Enum.GetNames<StringTable.enumLanguage>().Except([nameof(StringTable.enumLanguage.none)])];
        string[] written = [.. StringTexts.Languages(contentFolder)];
        DocNode? offered = check.Has(file) ? check.ReadDocument(file) : null;
        if (offered != null)
            MemberCheck.Run(check, file, "the list of languages", "", offered, MemberCheck.MembersOf(typeof(LanguageSupport)));
        foreach (DocNode build in offered?["supportList"]?.Items ?? [])
        foreach (DocNode language in build["langList"]?.Items ?? [])
            if (!known.Contains(language.Text))
                check.Add(
                    file,
                    language.Line,
                    "langList",
                    language.Text,
                    $"the game knows only {string.Join(", ", known)}; add a new language to StringTable.Languages.cs"
                );
            else if (!written.Contains(language.Text))
                check.Add(file, language.Line, "langList", language.Text, $"there is no folder strings/{language.Text}");
    }

    private void ReportNumber(Finding place, Sheet table, int id, string column)
    {
        if (ReasonFor(table, id, column) is { } reason)
            check.Add(place with { Message = reason });
    }

    /// <returns>
    /// What is wrong with the cell that a placeholder names. null if it needs no report here: <see cref="TableCheck"/> reports missing
    /// tables, and a column that the game knows but the table lacks is reported only for the first text.
    /// </returns>
    private string? ReasonFor(Sheet table, int id, string column)
    {
        bool isKnown = TableRules.Rows.TryGetValue(table.Name, out Type? row);
        if (!table.IsThere)
            return isKnown ? null : $"there is no table {table.Name}" + Nearest.Hint(table.Name, TableRules.Rows.Keys);
        if (table.Find(id) == null)
            return $"{table.Name} has no such row" + Names.Nearest(id, table.Rows.Select(own => own.Id));
        if (table.Has(column))
            return "this cell contains no number";
        return isKnown && RowMember.Of(row!).ContainsKey(column) && !missingColumns.Add((table.Name, column))
            ? null
            : $"{table.Name} has no such column" + Nearest.Hint(column, table.Columns);
    }

    private void CheckLanguage(string folder)
    {
        TextNumbers numbers = new(check.Tables);
        Dictionary<string, string> places = new(StringComparer.Ordinal);
        foreach (string file in check.FilesOf(folder, "*.csv"))
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            if (lines[0].TrimEnd('\r') != "KEY,TEXT")
                check.Add(file, 1, "", lines[0], "the first line must be KEY,TEXT");
            for (int i = 1; i < lines.Length; i++)
            {
                string line = lines[i].TrimEnd('\r');
                numbers.Fill(line, (place, table, id, column) => ReportNumber(new Finding(file, i + 1, "", place, ""), table, id, column));
                if (BrokenPlaceholder().Match(Placeholder().Replace(line, "")) is { Success: true, Value: { } place })
                    check.Add(file, i + 1, "", place, "is no number that the game can insert, such as {0} or {skill.22021.DURATION2s}");
                if (Quoted().Match(line) is { Success: true, Groups: [_, { Value: { } quotation }, ..] })
                    check.Add(file, i + 1, "", quotation, "remove the quotation marks, because players would see them");
                if (StringTexts.KeyOf(line) is { } key)
                {
                    if (!places.TryAdd(key, $"{file}:{i + 1}"))
                        check.Add(file, i + 1, "", key, $"is already in {places[key]}");
                    else if (!check.Texts.All.ContainsKey(key) && !withoutComma.Contains(key))
                        check.Add(file, i + 1, "", key, "strings/en has no text with this key" + Nearest.Hint(key, check.Texts.All.Keys));
                }
                else if (line.Length > 0)
                {
                    withoutComma.Add(line);
                    check.Add(file, i + 1, "", line, "must be a key, a comma and the text");
                }
            }
        }
    }
}
