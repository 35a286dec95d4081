/*
 * Checks the references between table rows in three passes and reports faults through the shared
 * ContentCheck. The first pass compares the type of each referenced card with what the column
 * allows, and the second compares units with the cards that summon them. For the third, Collect
 * and the loop over skills fill the links dictionary through Link, and FindCircles then searches
 * it depth-first. All links must be present before that search starts, or circles through the
 * missing ones go unnoticed.
 */
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks that references in tables lead to the right type of card or unit, and that no chain of references leads back to its start, as
/// with units that summon each other.
/// </summary>
internal sealed class LinkCheck(ContentCheck check)
{
    /// <summary>
    /// The cards that are neither Heralds nor towers. AllowedIn returns this list for deck columns
    /// and for the table of ordinary upgrades.
    /// </summary>
    private static readonly enumCardType[] Playable =
    [
        enumCardType.CREATURE,
        enumCardType.BUILDING,
        enumCardType.SPELL,
        enumCardType.SPELL_SUMMON,
    ];

    /// <summary>The type of unit that each type of card summons.</summary>
    private static readonly Dictionary<enumCardType, enumUnitType> Bodies = new()
    {
        [enumCardType.HERALD] = enumUnitType.HERALD,
        [enumCardType.CREATURE] = enumUnitType.CREATURE,
        [enumCardType.BUILDING] = enumUnitType.BUILDING,
        [enumCardType.SPELL] = enumUnitType.SPELL,
        [enumCardType.SPELL_SUMMON] = enumUnitType.CREATURE,
        [enumCardType.GUARDIAN] = enumUnitType.TOWER,
    };

    /// <summary>
    /// Columns that name the card to which a row belongs. The search for circles ignores them, because a card can belong to itself: its
    /// CARD_BASE_ID can be its own id.
    /// </summary>
    private static readonly string[] Owners = ["CARD_BASE_ID", "CARD_ID"];

    /// <summary>
    /// Maps each row to the rows it refers to. The source row and column are kept with every link,
    /// so that a circle can be reported at the cell that closes it.
    /// </summary>
    private readonly Dictionary<(string Table, int Id), List<(Sheet.Row Row, string Column, string Table, int Id)>> links = [];

    public void Run()
    {
        foreach (Reference reference in TableRules.References.Where(reference => reference.Target == "card"))
            CheckCards(reference);
        foreach (string table in new[] { "upgrade", "upgrade_hr", "upgrade_guardian" })
            CheckBodies(table);
        foreach (Reference reference in TableRules.References.Where(reference => !Owners.Contains(reference.Column)))
            Collect(reference);
        // What a skill's value refers to depends on the kind of ability in its slot, so these
        // links can't come from the fixed list of references and are worked out for each row.
        foreach (Sheet.Row skill in check.Tables["skill"].Rows)
            for (int slot = 1; slot <= 4; slot++)
                foreach (AbilityReference reference in AbilityReference.Of(check.Tables.KindOf(skill, slot)))
                    Link("skill", skill, $"VALUE{slot}{reference.Value}", reference.Table, reference.Column);
        FindCircles();
    }

    /// <summary>
    /// The types of cards that a column can name: only Heralds, only towers, or only other cards. They follow from the names of the table
    /// and the column. null if these names don't tell the type.
    /// </summary>
    private static enumCardType[]? AllowedIn(Reference reference) =>
        reference switch
        {
            { Table: "upgrade_hr" or "hr_skin" } => [enumCardType.HERALD],
            { Table: "upgrade_guardian" } => [enumCardType.GUARDIAN],
            { Table: "upgrade" } => Playable,
            _ when reference.Column.Contains("GUARDIAN", StringComparison.Ordinal) => [enumCardType.GUARDIAN],
            _ when reference.Column is "HR_ID" or "HR_CARD_ID" || reference.Column.EndsWith("_HR", StringComparison.Ordinal) =>
            [
                enumCardType.HERALD,
            ],
            _ when reference.Column.Contains("_DECK_", StringComparison.Ordinal)
                    || reference.Column.StartsWith("CARD_", StringComparison.Ordinal) && char.IsDigit(reference.Column[^1]) => Playable,
            _ => null,
        };

    /// <summary>
    /// Tests the type against AllowedIn if that gives a list. Cards that pass, or have no such
    /// list, must still match the type of their own row if the reference starts in the card table:
    /// a CREATURE card can't name a SPELL card there.
    /// </summary>
    private void CheckCards(Reference reference)
    {
        enumCardType[]? allowed = AllowedIn(reference);
        foreach (Sheet.Row row in check.Tables[reference.Table].Rows)
        {
            // An id of 0 means no reference, and an id without a card has no type to compare, so
            // both are passed over.
            if (row.Int(reference.Column) == 0 || check.Tables["card"].Find(row.Int(reference.Column)) is not { } card)
                continue;
            enumCardType type = (enumCardType)card.Int("CARD_TYPE");
            if (allowed != null && !allowed.Contains(type))
                check.AddCell(
                    reference.Table,
                    row,
                    reference.Column,
                    $"is a card of type {type}, but must be {string.Join(" or ", allowed)}"
                );
            else if (reference.Table == "card" && (enumCardType)row.Int("CARD_TYPE") != type)
                check.AddCell("card", row, reference.Column, $"is a card of another type, {type}");
        }
    }

    private void CheckBodies(string table)
    {
        // Maps a unit to the CARD_BASE_ID of the first card that uses it. It is new for each
        // table, so the same unit in two upgrade tables is not reported.
        Dictionary<int, string> owners = [];
        foreach (Sheet.Row row in check.Tables[table].Rows)
        {
            if (
                check.Tables["card"].Find(row.Int("CARD_ID")) is not { } card
                || check.Tables["unit"].Find(row.Int("UNIT_ID")) is not { } unit
            )
                continue;
            enumCardType type = (enumCardType)card.Int("CARD_TYPE");
            // Card types that are missing in Bodies are not tested, though their units still take
            // part in the search for shared units below.
            if (Bodies.TryGetValue(type, out enumUnitType body) && unit.Int("UNIT_TYPE") != (int)body)
                check.AddCell(
                    table,
                    row,
                    "UNIT_ID",
                    $"is a unit of type {(enumUnitType)unit.Int("UNIT_TYPE")}, but card {card.Id} needs {body}"
                );
            // A card and its stronger version, the KICKER_CARD_ID, have the same CARD_BASE_ID and can summon the same unit.
            string owner = card["CARD_BASE_ID"];
            // TryAdd fails if the unit already has an owner, and the first owner stays. If rows
            // with the base ids 100, 100 and 200 use one unit, only the third is reported.
            if (!owners.TryAdd(unit.Id, owner) && owners[unit.Id] != owner)
                check.AddCell(table, row, "UNIT_ID", $"is already the unit of card {owners[unit.Id]}");
        }
    }

    private void Collect(Reference reference)
    {
        foreach (Sheet.Row row in check.Tables[reference.Table].Rows)
            Link(reference.Table, row, reference.Column, reference.Target, reference.TargetColumn);
    }

    /// <summary>
    /// Without a targetColumn, the cell holds the id of the target row. With one, it holds a value
    /// that several rows can share, and each of them becomes a link: three matching rows give three
    /// links from one cell.
    /// </summary>
    private void Link(string table, Sheet.Row row, string column, string target, string? targetColumn)
    {
        int id = row.Int(column);
        if (id == 0)
            return;
        if (!links.TryGetValue((table, row.Id), out List<(Sheet.Row, string, string, int)>? from))
            links.Add((table, row.Id), from = []);
        if (targetColumn == null)
        {
            // Whether the target row exists is not tested here. An id without links of its own
            // simply ends the search in Follow.
            from.Add((row, column, target, id));
            return;
        }
        foreach (Sheet.Row found in check.Tables[target].Rows.Where(other => other.Int(targetColumn) == id))
            from.Add((row, column, target, found.Id));
    }

    private void FindCircles()
    {
        // Shared by all starts, so that a row reached from several places is followed once and its
        // circles are reported once.
        HashSet<(string, int)> finished = [];
        List<(string Table, int Id)> path = [];
        foreach ((string, int) start in links.Keys.ToArray())
            Follow(start, path, finished);
    }

    /// <summary>
    /// Depth-first search. The path holds the rows from the start down to the current one, and each
    /// call removes what it has added, so the path is empty again when the next start begins.
    /// </summary>
    private void Follow((string Table, int Id) at, List<(string Table, int Id)> path, HashSet<(string, int)> finished)
    {
        if (finished.Contains(at) || !links.TryGetValue(at, out List<(Sheet.Row Row, string Column, string Table, int Id)>? next))
            return;
        path.Add(at);
        foreach ((Sheet.Row row, string column, string table, int id) in next)
        {
            // A target that is already on the path closes a circle. If the path is A, B, C and C
            // refers to B, the index is 1 and the report reads B → C → B; A only leads into the
            // circle and is left out.
            int before = path.IndexOf((table, id));
            if (before < 0)
            {
                Follow((table, id), path, finished);
                continue;
            }
            IEnumerable<string> circle = path.Skip(before).Append((Table: table, Id: id)).Select(step => $"{step.Table} {step.Id}");
            check.AddCell(at.Table, row, column, "leads back to itself: " + string.Join(" → ", circle));
        }
        path.RemoveAt(path.Count - 1);
        finished.Add(at);
    }
}
