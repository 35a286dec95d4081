using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Inserts numbers from tables into texts. <c>{skill.22021.DURATION2s}</c> becomes the value in the table <c>skill</c>, row 22021, column
/// <c>DURATION2</c>, in seconds. The marks after the column are: <c>s</c> divides by 1000, <c>t</c> by 10, <c>%</c> by 100 and adds a
/// percent sign, <c>-</c> removes a minus sign. A skill's <c>COOLTIME</c> becomes the whole seconds from one use to the next. A time and
/// its unit stay in the same line, and so do a percentage and its sign.
/// </summary>
public sealed partial class TextNumbers(TableSet tables, ActionTimes? actions = null)
{
    private static readonly Dictionary<string, string> ShortNames = new()
    {
        ["charge"] = "skill_charge",
        ["condition"] = "skill_condition",
    };

    private const char NonBreakingSpace = '\u00a0';

    private static readonly NumberFormatInfo Comma = new() { NumberDecimalSeparator = "," };

    /// <summary>The languages that write 3,5 instead of 3.5.</summary>
    private static readonly HashSet<string> WithComma = ["de", "es", "fr", "id", "it", "pt", "ru", "tr"];

    /// <summary>
    /// The key of the text that shows how a language writes a percentage, for example <c>25 %</c> in German and <c>%25</c> in Turkish.
    /// </summary>
    private const string ShareKey = "COMMON_DATATYPE2,";

    [GeneratedRegex(@"\{(?<table>[a-z_]+)\.(?<id>\d+)\.(?<column>[A-Z_0-9]+)(?<mark>[-st%]*)\}(?<blank> ?)")]
    private static partial Regex Place();

    /// <param name="missing">
    /// Called for each <c>{table.row.COLUMN}</c> that doesn't lead to a number, with its text, table, row and column. It then stays in the
    /// text as it is.
    /// </param>
    public string Fill(
        string text,
        Action<string, Sheet, int, string>? missing = null,
        IFormatProvider? format = null,
        string share = "{0} %"
    ) => text.Contains('{') ? Place().Replace(text, match => Replace(match, missing, format ?? CultureInfo.InvariantCulture, share)) : text;

    private string Replace(Match match, Action<string, Sheet, int, string>? missing, IFormatProvider format, string share)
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
        string number = value.ToString("0.##", format);
        if (isShare)
            return share.Replace("{0}", number, StringComparison.Ordinal).Replace(' ', NonBreakingSpace) + blank;
        return number + (isTime ? blank.Replace(' ', NonBreakingSpace) : blank);
    }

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
