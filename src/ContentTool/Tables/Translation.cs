using System.IO;
using System.Text.RegularExpressions;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// The texts of one language beside the English ones. If a text is missing, the English one is used. The same happens if its <c>{…}</c>
/// differ from those in the English text, because the English text has probably changed since the translation.
/// </summary>
public sealed partial class Translation
{
    /// <summary>All texts are written in this language first.</summary>
    public const string Source = "en";

    private readonly Dictionary<string, string> own;

    private Translation(string language, IReadOnlyList<KeyValuePair<string, string>> english, Dictionary<string, string> own)
    {
        Language = language;
        English = english;
        this.own = own;
    }

    public string Language { get; }

    public IReadOnlyList<KeyValuePair<string, string>> English { get; }

    /// <summary>Every key once, in the order of the English files.</summary>
    public IEnumerable<KeyValuePair<string, string>> Texts =>
        English.Select(text => new KeyValuePair<string, string>(text.Key, Has(text) ? own[text.Key] : text.Value));

    public IEnumerable<string> Untranslated => English.Where(text => !Has(text)).Select(static text => text.Key);

    public static Translation Read(string contentFolder, string language) =>
        new(language, [.. AreasOf(contentFolder, Source).All], AreasOf(contentFolder, language).All.ToDictionary());

    /// <summary>
    /// The languages with missing or outdated texts, and the keys of these texts. Keys that concern all languages come first, as "all".
    /// </summary>
    public static IEnumerable<(string Language, string[] Keys)> Gaps(string contentFolder)
    {
        Translation[] others =
        [
            .. StringTexts
                .Languages(contentFolder)
                .Where(static language => language != Source)
                .Select(language => Read(contentFolder, language)),
        ];
        string[][] gaps = [.. others.Select(static other => other.Untranslated.ToArray())];
        string[] common = gaps.Length == 0 ? [] : [.. gaps.Aggregate(static (a, b) => [.. a.Intersect(b)])];
        if (common.Length > 0)
            yield return ("all", common);
        for (int i = 0; i < others.Length; i++)
            if (gaps[i].Except(common).ToArray() is { Length: > 0 } keys)
                yield return (others[i].Language, keys);
    }

    private static StringTexts AreasOf(string contentFolder, string language) =>
        new(
            Directory
                .GetFiles(Path.Combine(contentFolder, "strings", language), "*.csv")
                .Order(StringComparer.Ordinal)
                .Select(File.ReadAllText)
        );

    private bool Has(KeyValuePair<string, string> english) =>
        own.TryGetValue(english.Key, out string? text) && PlacesIn(text).SetEquals(PlacesIn(english.Value));

    private static HashSet<string> PlacesIn(string text) =>
        text.Contains('{') ? [.. Place().Matches(text).Select(static match => match.Value)] : [];

    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Place();
}
