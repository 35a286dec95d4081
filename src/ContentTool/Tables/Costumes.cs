namespace RuneClash.ContentTool.Tables;

/// <summary>A costume changes how a Herald looks, never how he fights: whatever its row says, its body has his numbers.</summary>
public static class Costumes
{
    private static readonly string[] Own = ["UNIT_ID", "UNIT_NAME", "MODEL", "MODEL_MIRROR"];

    /// <summary>To be called while all rows are of level 1.</summary>
    public static void AddTo(TableSet tables)
    {
        Sheet units = tables["unit"];
        Sheet bodies = tables["upgrade_hr"];
        foreach (
            Sheet.Row card in tables["card"]
                .Rows.Where(card => card.Int("CARD_TYPE") == (int)enumCardType.HERALD && card.Int("CARD_BASE_ID") != card.Id)
        )
        {
            Sheet.Row? costume = units.Find(bodies.Find(card.Id)?.Int("UNIT_ID") ?? 0);
            Sheet.Row? herald = units.Find(bodies.Find(card.Int("CARD_BASE_ID"))?.Int("UNIT_ID") ?? 0);
            if (costume == null || herald == null)
                continue;
            foreach (string column in units.Columns.Except(Own))
                costume[column] = herald[column];
        }
    }
}
