using Gantry;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Decks that the tables hand out: each must be one that a player could build, and that an AI player can play.</summary>
internal sealed class DeckCheck(ContentCheck check)
{
    private const int HeraldCard = 1;

    private readonly HashSet<string> missing = [];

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
            if (check.Tables["card"].Find(row.Int("HR_ID")) != null)
                CheckTree(row, "HR_ID", row["HR_ID"] + "_hrs");
            CheckTree(row, "JUDGE_BT", row["JUDGE_BT"]);
        }
        foreach (Sheet.Row card in check.Tables["card"].Rows.Where(card => card.Int("USEABLE") == 1))
        {
            string table = card.Int("CARD_TYPE") == HeraldCard ? "upgrade_hr" : "upgrade";
            if (check.Tables[table].IsThere)
                CheckSummon(card, table);
        }
    }

    /// <summary>A card that takes all mana that is left needs a row for each amount.</summary>
    private void CheckSummon(Sheet.Row card, string table)
    {
        Sheet.Row[] rows = [.. check.Tables[table].Rows.Where(row => row.Int("CARD_ID") == card.Id)];
        int[] amounts = Array.ConvertAll(rows, row => row.Int("X_MANA_COST"));
        if (rows.Length == 0)
            check.AddCell("card", card, "CARD_ID", $"has no row in {table}: playing it would summon nothing");
        else if (
            amounts.Max() > 0
            && Enumerable.Range(1, check.Tables.Config("MAX_MANA", 10)).Except(amounts).ToArray() is { Length: > 0 } gaps
        )
            check.AddCell(
                table,
                rows[0],
                "CARD_ID",
                $"has no row for X_MANA_COST {string.Join(", ", gaps)}: played for that much it would summon nothing"
            );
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
                check.AddCell(table, row, column, "a deck holds each card once");
            int color = card.Int("CARD_COLOR");
            if (color != 0 && (color & colors) == 0)
                check.AddCell(table, row, column, $"shares no colour with Herald {row["HR_ID"]}");
        }
    }

    /// <summary>Many decks hold the same card: the first one speaks for all.</summary>
    private void CheckTree(Sheet.Row row, string column, string tree)
    {
        if (!check.Has($"trees/{tree}.json") && missing.Add(tree))
            check.AddCell(
                "ai_info_training",
                row,
                column,
                $"there is no trees/{tree}.json, so the AI player could not play it"
                    + (column == "JUDGE_BT" ? Nearest.Hint(tree, check.NamesIn("trees")) : "")
            );
    }
}
