using Gantry;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks the decks in the tables: players must be able to build them, and AI players to play them. Also checks that cards summon
/// something.
/// </summary>
internal sealed class DeckCheck(ContentCheck check)
{
    private readonly HashSet<string> missingTrees = [];

    public void Run()
    {
        foreach (Sheet.Row row in check.Tables["deck_default"].Rows)
            CheckDeck("deck_default", row, Enumerable.Range(1, 7).Select(n => $"CARD_ID_{n}"));
        foreach (Sheet.Row row in check.Tables["ai_info_training"].Rows)
        {
            string[] columns = Enumerable.Range(1, 9).Select(n => $"CARD_{n}").Where(column => row.Int(column) != 0).ToArray();
            CheckDeck("ai_info_training", row, columns);
            foreach (string column in columns.Append("HR_ID").Where(column => check.Tables["card"].Find(row.Int(column)) != null))
                CheckTree(row, column, row[column]);
            // This second tree of a Herald decides when and where he uses his skill.
            if (check.Tables["card"].Find(row.Int("HR_ID")) != null)
                CheckTree(row, "HR_ID", row["HR_ID"] + "_hrs");
            CheckTree(row, "JUDGE_BT", row["JUDGE_BT"]);
        }
        foreach (Sheet.Row card in check.Tables["card"].Rows)
        {
            bool isHerald = card.Int("CARD_TYPE") == (int)enumCardType.HERALD;
            string table = isHerald ? "upgrade_hr" : "upgrade";
            // costumes are Heralds that are not USEABLE, because no deck names them
            if ((isHerald || card.Int("USEABLE") == 1) && check.Tables[table].IsThere)
                CheckSummon(card, table);
        }
    }

    /// <summary>Checks that a card summons something. A card that takes any amount of mana needs a row for each amount.</summary>
    private void CheckSummon(Sheet.Row card, string table)
    {
        Sheet.Row[] rows = [.. check.Tables[table].Rows.Where(row => row.Int("CARD_ID") == card.Id)];
        int[] amounts = Array.ConvertAll(rows, row => row.Int("X_MANA_COST"));
        if (rows.Length == 0)
            check.AddCell("card", card, "CARD_ID", $"has no row in {table}: playing it would summon nothing");
        else if (amounts.Max() > 0)
        {
            int[] missingAmounts = [.. Enumerable.Range(1, check.Tables.Config("MAX_MANA", 10)).Except(amounts)];
            if (missingAmounts.Length > 0)
                check.AddCell(
                    table,
                    rows[0],
                    "CARD_ID",
                    $"has no row for X_MANA_COST {string.Join(", ", missingAmounts)}: played for that much mana it would summon nothing"
                );
        }
    }

    private void CheckDeck(string table, Sheet.Row row, IEnumerable<string> columns)
    {
        int colors = check.Tables["card"].Find(row.Int("HR_ID"))?.Int("CARD_COLOR") ?? 0;
        HashSet<int> seen = [];
        foreach (string column in columns)
        {
            Sheet.Row? card = check.Tables["card"].Find(row.Int(column));
            if (card == null)
                continue;
            if (!seen.Add(card.Id))
                check.AddCell(table, row, column, "this card is already in the deck");
            int color = card.Int("CARD_COLOR");
            if (color != 0 && (color & colors) == 0)
                check.AddCell(table, row, column, $"shares no colour with Herald {row["HR_ID"]}");
        }
    }

    /// <summary>Reports a missing tree only once, because many decks contain the same card.</summary>
    private void CheckTree(Sheet.Row row, string column, string tree)
    {
        if (!check.Has($"trees/{tree}.json") && missingTrees.Add(tree))
            check.AddCell(
                "ai_info_training",
                row,
                column,
                $"there is no trees/{tree}.json, so the AI player could not play it"
                    + (column == "JUDGE_BT" ? Nearest.Hint(tree, check.NamesIn("trees")) : "")
            );
    }
}
