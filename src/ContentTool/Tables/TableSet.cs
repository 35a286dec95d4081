using System;
using System.Collections.Generic;

namespace RuneClash.ContentTool.Tables;

/// <summary>The tables of one content folder, read when first asked for.</summary>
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
