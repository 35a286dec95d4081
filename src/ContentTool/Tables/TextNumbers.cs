using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Texts take their numbers from the tables: <c>{skill.22021.DURATION2s}</c> is that cell in seconds. Marks behind the
/// column: <c>s</c> thousandths, <c>t</c> tenths, <c>%</c> hundredths with a percent sign, <c>-</c> without its minus sign.
/// A skill's <c>COOLTIME</c> stands for the whole seconds from one use to the next.
/// </summary>
public sealed partial class TextNumbers(TableSet tables, ActionTimes? actions = null)
{
    private static readonly Dictionary<string, string> ShortNames = new() { ["charge"] = "skill_charge", ["condition"] = "skill_condition" };

    [GeneratedRegex(@"\{(?<table>[a-z_]+)\.(?<id>\d+)\.(?<column>[A-Z_0-9]+)(?<mark>[-st%]*)\}")]
    private static partial Regex Place();

    /// <param name="missing">Told of each place that names no cell, with the table, row and column it means; it stays in the text as it is.</param>
    public string Fill(string text, Action<string, Sheet, int, string>? missing = null) => !text.Contains('{') ? text : Place().Replace(text, match =>
    {
        string name = match.Groups["table"].Value;
        Sheet table = tables[ShortNames.GetValueOrDefault(name, name)];
        _ = int.TryParse(match.Groups["id"].Value, CultureInfo.InvariantCulture, out int id);
        string column = match.Groups["column"].Value, cell = table.Find(id)?[column] ?? "";
        if (!double.TryParse(cell, CultureInfo.InvariantCulture, out double value))
        {
            missing?.Invoke(match.Value, table, id, column);
            return match.Value;
        }
        if (column == "COOLTIME" && actions != null)
            value = Math.Round(actions.Period(table.Find(id)!));
        string end = "";
        foreach (char mark in match.Groups["mark"].Value)
        {
            value = mark switch { 's' => value / 1000, 't' => value / 10, '%' => value / 100, _ => Math.Abs(value) };
            end = mark == '%' ? " %" : end;
        }
        return value.ToString("0.##", CultureInfo.InvariantCulture) + end;
    });

    public string FillFile(string file)
    {
        StringBuilder filled = new(file.Length);
        foreach (string line in file.TrimEnd('\n').Split('\n'))
            filled.Append(Fill(line.TrimEnd('\r'))).Append('\n');
        return filled.ToString();
    }
}
