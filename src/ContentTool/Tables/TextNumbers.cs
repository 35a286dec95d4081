using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Texts take their numbers from the tables: <c>{skill.22021.DURATION2s}</c> is that cell in seconds. Marks behind the
/// column: <c>s</c> thousandths, <c>t</c> tenths, <c>%</c> hundredths with a percent sign, <c>-</c> without its minus sign.
/// A skill's <c>COOLTIME</c> stands for the whole seconds from one use to the next. A time and its unit stay in one line,
/// as do a share and its sign.
/// </summary>
public sealed partial class TextNumbers(TableSet tables, ActionTimes? actions = null)
{
    private static readonly Dictionary<string, string> ShortNames = new()
    {
        ["charge"] = "skill_charge",
        ["condition"] = "skill_condition",
    };

    /// <summary>No line ends at it.</summary>
    private const char Bond = '\u00a0';

    private static readonly NumberFormatInfo Comma = new() { NumberDecimalSeparator = "," };

    /// <summary>These write 3,5 where the others write 3.5.</summary>
    private static readonly HashSet<string> WithComma = ["de", "es", "fr", "id", "it", "pt", "ru", "tr"];

    /// <summary>How a language writes a share: most <c>25 %</c>, Turkish <c>%25</c>.</summary>
    private const string ShareKey = "COMMON_DATATYPE2,";

    [GeneratedRegex(@"\{(?<table>[a-z_]+)\.(?<id>\d+)\.(?<column>[A-Z_0-9]+)(?<mark>[-st%]*)\}(?<blank> ?)")]
    private static partial Regex Place();

    /// <param name="missing">Told of each place that names no cell, with the table, row and column it means; it stays in the text as it is.</param>
    public string Fill(
        string text,
        Action<string, Sheet, int, string>? missing = null,
        IFormatProvider? format = null,
        string share = "{0} %"
    ) =>
        !text.Contains('{')
            ? text
            : Place()
                .Replace(
                    text,
                    match =>
                    {
                        string name = match.Groups["table"].Value;
                        Sheet table = tables[ShortNames.GetValueOrDefault(name, name)];
                        _ = int.TryParse(match.Groups["id"].Value, CultureInfo.InvariantCulture, out int id);
                        string column = match.Groups["column"].Value;
                        string blank = match.Groups["blank"].Value;
                        string cell = table.Find(id)?[column] ?? "";
                        if (!double.TryParse(cell, CultureInfo.InvariantCulture, out double value))
                        {
                            missing?.Invoke(match.Value.TrimEnd(), table, id, column);
                            return match.Value;
                        }
                        if (column == "COOLTIME" && actions != null)
                            value = Math.Round(actions.Period(table.Find(id)!));
                        bool isShare = false;
                        bool isTime = column.EndsWith("TIME", StringComparison.Ordinal);
                        foreach (char mark in match.Groups["mark"].Value)
                        {
                            value = mark switch
                            {
                                's' => value / 1000,
                                't' => value / 10,
                                '%' => value / 100,
                                _ => Math.Abs(value),
                            };
                            isShare |= mark == '%';
                            isTime |= mark == 's';
                        }
                        string number = value.ToString("0.##", format ?? CultureInfo.InvariantCulture);
                        if (isShare)
                            return share.Replace("{0}", number, StringComparison.Ordinal).Replace(' ', Bond) + blank;
                        return number + (isTime ? blank.Replace(' ', Bond) : blank);
                    }
                );

    public string FillFile(string file, string language)
    {
        StringBuilder filled = new(file.Length);
        string[] lines = file.TrimEnd('\n').Split('\n');
        string share =
            Array.Find(lines, static line => line.StartsWith(ShareKey, StringComparison.Ordinal))?[ShareKey.Length..].TrimEnd('\r')
            ?? "{0} %";
        IFormatProvider? format = WithComma.Contains(language) ? Comma : null;
        foreach (string line in lines)
            filled.Append(Fill(line.TrimEnd('\r'), null, format, share)).Append('\n');
        return filled.ToString();
    }
}
