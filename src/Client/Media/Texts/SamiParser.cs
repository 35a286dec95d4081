using System.Globalization;
using System.Text.RegularExpressions;

namespace RuneClash.Media;

/// <summary>
/// Reads the captions of a film, in one language, from a file in the SAMI format. They can only be read forwards, as the film plays.
/// </summary>
public sealed partial class SamiParser
{
    /// <param name="time">Milliseconds from the start of the film.</param>
    /// <param name="cc">Class of the caption, which stands for its language.</param>
    public readonly record struct Key(int time, string cc, string value);

    private readonly List<Key> keyList = [];
    private int seek;

    public static string ToCc(StringTable.enumLanguage language) =>
        language switch
        {
            StringTable.enumLanguage.kr => "KRCC",
            StringTable.enumLanguage.ja => "JPCC",
            StringTable.enumLanguage.tw => "ZHCC",
            StringTable.enumLanguage.none => "",
            _ => Enum.IsDefined(language) ? language.ToString().ToUpperInvariant() + "CC" : "",
        };

    /// <param name="fallback">
    /// Used if <see cref="ToCc"/> has no class for <paramref name="language"/>. Not used if the file contains no captions of that class.
    /// </param>
    public void Parse(string text, StringTable.enumLanguage language, StringTable.enumLanguage fallback)
    {
        string code = ToCc(language) is { Length: > 0 } own ? own : ToCc(fallback);
        if (code == "")
            return;
        foreach (Match match in Pattern().Matches(text))
            if (match.Groups["cc"].Value == code)
                keyList.Add(KeyOf(match, code));
        keyList.Sort(static (a, b) => a.time.CompareTo(b.time));
    }

    /// <summary>
    /// Returns the caption at this time. Empty before the first caption. After a jump back, it is empty until the film reaches the last
    /// shown caption again.
    /// </summary>
    public string Seek(double seconds)
    {
        string shown = "";
        for (int i = seek; i < keyList.Count && seconds >= keyList[i].time * 0.001; i++)
        {
            shown = keyList[i].value;
            seek = i;
        }
        return shown;
    }

    private static Key KeyOf(Match match, string code)
    {
        string value = match.Groups["value"].Value.TrimEnd('\n');
        _ = int.TryParse(match.Groups["time"].Value, NumberStyles.None, CultureInfo.InvariantCulture, out int time);
        return new(time, code, value == "&nbsp;" ? "" : value.Replace("<br>", "\n", StringComparison.Ordinal));
    }

    [GeneratedRegex(
        @"<sync[^>]*start=(?<time>\d*)[^>]*><p[^>]*class=(?<cc>\w*)[^>]*>\r?\n?(?<value>[^\r\n]*)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant
    )]
    private static partial Regex Pattern();
}
