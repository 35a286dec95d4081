using System.Globalization;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks the starting decks, the upgrades of cards, the boards, the loading tips, the locks of features, the grades of mastery and the
/// colours of portraits.
/// </summary>
internal sealed class CollectionCheck(ContentCheck check)
{
    /// <summary>The loading tip with this id belongs to no Herald, so it needs no layout.</summary>
    private const int NoHerald = 1;

    public void Run()
    {
        CheckFirstDecks();
        CheckLevels();
        CheckFirstLevels();
        CheckUnitIds();
        CheckBoards();
        CheckTips();
        CheckLocks();
        foreach ((int i, Sheet.Row grade) in check.Tables["hr_mastery"].Rows.Index())
            if (grade.Int("GRADE") != i + 1)
                check.AddCell("hr_mastery", grade, "GRADE", $"must be {i + 1}: grades must be numbered from 1 without a gap");
        foreach (Sheet.Row portrait in check.Tables["card_portrait"].Rows)
        foreach (string column in (string[])["LOBBY_COLOR", "SELECT_COLOR"])
            if (!IsColor(portrait[column]))
                check.AddCell("card_portrait", portrait, column, "must be red, green and blue from 0 to 255, such as 244_226_180");
    }

    private static bool IsColor(string text) =>
        text.Split('_') is { Length: 3 } parts
        && Array.TrueForAll(parts, static part => byte.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out _));

    private void CheckLocks()
    {
        Sheet locks = check.Tables["contentLock"];
        if (!locks.IsThere)
            return;
        foreach (eContentLockType feature in Enum.GetValues<eContentLockType>())
            if (feature is not (eContentLockType.None or eContentLockType.End) && locks.Rows.All(row => row.Int("TYPE") != (int)feature))
                check.Add("tables/contentLock.csv", 0, "TYPE", $"{(int)feature}", $"is missing: {feature} would stay locked forever");
    }

    private void CheckFirstDecks()
    {
        Sheet decks = check.Tables["deck_default"];
        if (!decks.IsThere)
            return;
        foreach (int place in Enumerable.Range(1, Prize.FirstDecks).Where(place => decks.Rows.All(row => row.Int("SLOT_ID") != place)))
            check.Add("tables/deck_default.csv", 0, "SLOT_ID", $"{place}", "is missing: new players would not get this deck");
        foreach (Sheet.Row row in decks.Rows)
        foreach (string column in Enumerable.Range(1, 7).Select(static n => $"CARD_ID_{n}").Prepend("HR_ID"))
            if (
                check.Tables["card"].Find(row.Int(column)) is { } card
                && card.Int("USEABLE") != 1
                && (enumCardType)card.Int("CARD_TYPE") != enumCardType.GUARDIAN
            )
                check.AddCell("deck_default", row, column, "this card is not USEABLE, so no deck can contain it");
    }

    /// <summary>
    /// Checks that cards can be upgraded level by level. The game takes the level before a gap for the last one and turns further copies
    /// into gold.
    /// </summary>
    private void CheckLevels()
    {
        foreach (IGrouping<int, Sheet.Row> steps in check.Tables["card_upgrade_cost"].Rows.GroupBy(static row => row.Int("RARITY")))
        {
            int[] levels = [.. steps.Select(static row => row.Int("LEVEL"))];
            foreach (Sheet.Row row in steps.Where(row => row.Int("LEVEL") > 2 && !levels.Contains(row.Int("LEVEL") - 1)))
                check.AddCell("card_upgrade_cost", row, "LEVEL", "the level before it is missing: cards could not be upgraded any further");
            int needed = steps.Sum(static row => row.Int("REQ_COUNT"));
            if (check.Tables["card_rarity_info"].Find(steps.Key) is { } rarity && rarity.Int("MAX_COUNT") < needed)
                check.AddCell(
                    "card_rarity_info",
                    rarity,
                    "MAX_COUNT",
                    $"must be {needed} or more: all upgrades of a card together need so many copies"
                );
        }
    }

    /// <summary>
    /// Checks that the tables contain cards, Heralds and towers only at level 1. <see cref="CardLevels"/> copies these rows for the higher
    /// levels. The game would use an author's row of a higher level instead of the copy.
    /// </summary>
    private void CheckFirstLevels()
    {
        foreach (string table in (string[])["upgrade", "upgrade_hr", "upgrade_guardian"])
        foreach (Sheet.Row row in check.Tables[table].Rows)
            // TableCheck has reported cells that contain no number
            if (int.TryParse(row["LEVEL"], out int level) && level != 1)
                check.AddCell(table, row, "LEVEL", "must be 1: the content tool adds the rows of the higher levels");
    }

    /// <summary>Checks that no unit has the id of another unit at a higher level, because it would replace that unit there.</summary>
    private void CheckUnitIds()
    {
        int highest = check.Tables.Config("MAX_LEVEL", 10);
        Dictionary<int, (int Id, int Level)> taken = [];
        foreach (Sheet.Row unit in check.Tables["unit"].Rows)
            for (int level = 2; level <= highest; level++)
                taken.TryAdd(CardLevels.UnitAt(unit.Id, level), (unit.Id, level));
        foreach (Sheet.Row unit in check.Tables["unit"].Rows)
            if (taken.TryGetValue(unit.Id, out (int Id, int Level) other))
                check.AddCell("unit", unit, "UNIT_ID", $"unit {other.Id} has this id at level {other.Level}; choose another one");
    }

    private void CheckBoards()
    {
        enumCardColor[] colors = [enumCardColor.WHITE, enumCardColor.BLUE, enumCardColor.BLACK, enumCardColor.RED, enumCardColor.GREEN];
        Sheet maps = check.Tables["map"];
        if (!maps.IsThere)
            return;
        foreach (Sheet.Row tier in check.Tables["tier"].Rows)
        foreach (enumCardColor color in colors)
            if (maps.Rows.All(map => map.Int("PLANE_TYPE") != tier.Int("PLANE_TYPE") || map.Int("MAP_COLOR") != (int)color))
                check.AddCell(
                    "tier",
                    tier,
                    "PLANE_TYPE",
                    $"map has no row with this PLANE_TYPE and the colour {color}: battles would have no board"
                );
    }

    private void CheckTips()
    {
        foreach (Sheet.Row tip in check.Tables["loading_tip"].Rows.Where(static row => row.Int("LOADING_TIP_ID") != NoHerald))
            if (!check.Has($"layouts/ui/loading_tip/HrInfo_{tip["LOADING_TIP_ID"]}.json"))
                check.AddCell(
                    "loading_tip",
                    tip,
                    "LOADING_TIP_ID",
                    $"there is no layouts/ui/loading_tip/HrInfo_{tip["LOADING_TIP_ID"]}.json"
                );
    }
}
