using System.Text.RegularExpressions;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>What a player begins with and how it grows: who meets a gap there can't get past it.</summary>
internal sealed class CollectionCheck(ContentCheck check)
{
    /// <summary>That tip stands for the download itself.</summary>
    private const int NoHerald = 1;

    public void Run()
    {
        CheckFirstDecks();
        CheckLevels();
        CheckBoards();
        CheckTips();
        if (check.Tables["contentLock"] is { IsThere: true } ways)
            foreach (
                eContentLockType way in Enum.GetValues<eContentLockType>()
                    .Where(way =>
                        way is not (eContentLockType.None or eContentLockType.End) && ways.Rows.All(row => row.Int("TYPE") != (int)way)
                    )
            )
                check.Add("tables/contentLock.csv", 0, "TYPE", $"{(int)way}", $"is missing: {way} would stay locked for ever");
        foreach (
            (int i, Sheet.Row grade) in check.Tables["hr_mastery"].Rows.Index().Where(static row => row.Item.Int("GRADE") != row.Index + 1)
        )
            check.AddCell("hr_mastery", grade, "GRADE", $"must be {i + 1}: the way to the next grade is looked up by its number");
        foreach (
            Sheet.Row portrait in check
                .Tables["card_portrait"]
                .Rows.Where(static row => !Regex.IsMatch(row["LOBBY_COLOR"], @"^\d+_\d+_\d+$"))
        )
            check.AddCell("card_portrait", portrait, "LOBBY_COLOR", "must be red, green and blue, such as 244_226_180");
    }

    private void CheckFirstDecks()
    {
        Sheet decks = check.Tables["deck_default"];
        if (!decks.IsThere)
            return;
        foreach (int place in Enumerable.Range(1, Prize.FirstDecks).Where(place => decks.Rows.All(row => row.Int("SLOT_ID") != place)))
            check.Add("tables/deck_default.csv", 0, "SLOT_ID", $"{place}", "is missing: newcomers would have no such deck");
        foreach (Sheet.Row row in decks.Rows)
        foreach (string column in Enumerable.Range(1, 7).Select(static n => $"CARD_ID_{n}").Prepend("HR_ID"))
            if (
                check.Tables["card"].Find(row.Int(column)) is { } card
                && card.Int("USEABLE") != 1
                && (enumCardType)card.Int("CARD_TYPE") != enumCardType.GUARDIAN
            )
                check.AddCell("deck_default", row, column, "is not USEABLE, and no deck may hold it");
    }

    /// <summary>At the last level copies melt to gold, and a gap would end the way there.</summary>
    private void CheckLevels()
    {
        foreach (IGrouping<int, Sheet.Row> steps in check.Tables["card_upgrade_cost"].Rows.GroupBy(static row => row.Int("RARITY")))
        {
            int[] levels = [.. steps.Select(static row => row.Int("LEVEL"))];
            foreach (Sheet.Row row in steps.Where(row => row.Int("LEVEL") > 2 && !levels.Contains(row.Int("LEVEL") - 1)))
                check.AddCell("card_upgrade_cost", row, "LEVEL", "the level before it is missing: cards would end there");
            int needed = steps.Sum(static row => row.Int("REQ_COUNT"));
            if (check.Tables["card_rarity_info"].Find(steps.Key) is { } rarity && rarity.Int("MAX_COUNT") < needed)
                check.AddCell("card_rarity_info", rarity, "MAX_COUNT", $"all levels together take {needed} copies: nobody may keep fewer");
        }
    }

    private void CheckBoards()
    {
        foreach (Sheet.Row tier in check.Tables["tier"].Rows)
        foreach (
            enumCardColor color in (enumCardColor[])
                [enumCardColor.WHITE, enumCardColor.BLUE, enumCardColor.BLACK, enumCardColor.RED, enumCardColor.GREEN]
        )
            if (
                check.Tables["map"] is { IsThere: true } maps
                && maps.Rows.All(map => map.Int("PLANE_TYPE") != tier.Int("PLANE_TYPE") || map.Int("MAP_COLOR") != (int)color)
            )
                check.AddCell(
                    "tier",
                    tier,
                    "PLANE_TYPE",
                    $"map has no board of the colour {color} for it: battles there would have no ground"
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
