namespace RuneClash.ContentTool.Tables;

/// <summary>The tables of one content folder. Each one is read when it is needed for the first time.</summary>
public sealed class TableSet(Func<string, string?> read)
{
    private readonly Dictionary<string, Sheet> sheets = new(StringComparer.Ordinal);

    public Sheet this[string name]
    {
        get
        {
            if (!sheets.TryGetValue(name, out Sheet? sheet))
                sheets.Add(name, sheet = Sheet.Parse(name, read(name) ?? ""));
            return sheet;
        }
    }

    /// <summary>The kind of ability that a skill has in this slot. 0 if there is none.</summary>
    public enumAbility KindOf(Sheet.Row? skill, int slot) =>
        (enumAbility)(skill == null ? 0 : this["ability"].Find(skill.Int($"ABILITY_ID{slot}"))?.Int("ABILITY_TYPE") ?? 0);

    public int Config(string key, int otherwise)
    {
        foreach (Sheet.Row row in this["game_config"].Rows)
        {
            if (row.Cells[0] == key && row.Cells.Length > 1 && int.TryParse(row.Cells[1], out int value))
                return value;
        }
        return otherwise;
    }
}
