namespace RuneClash.ContentTool.Tables;

/// <summary>
/// A costume changes how a Herald looks, but never how he fights. So its unit gets the Herald's values, no matter what its own row says.
/// </summary>
public static class Costumes
{
    private static readonly string[] KeptColumns = ["UNIT_ID", "UNIT_NAME", "MODEL", "MODEL_MIRROR"];

    /// <summary>Must be called before <see cref="CardLevels.AddTo"/>, which copies the rows of the units for all higher levels.</summary>
    public static void AddTo(TableSet tables)
    {
        Sheet units = tables["unit"];
        Sheet bodies = tables["upgrade_hr"];
        foreach (Sheet.Row card in tables["card"].Rows)
        {
            if (card.Int("CARD_TYPE") != (int)enumCardType.HERALD || card.Int("CARD_BASE_ID") == card.Id)
                continue;
            Sheet.Row? costume = units.Find(bodies.Find(card.Id)?.Int("UNIT_ID") ?? 0);
            Sheet.Row? herald = units.Find(bodies.Find(card.Int("CARD_BASE_ID"))?.Int("UNIT_ID") ?? 0);
            if (costume == null || herald == null)
                continue;
            foreach (string column in units.Columns.Except(KeptColumns))
                costume[column] = herald[column];
        }
    }
}
