using System.Text.RegularExpressions;
using Trellis;

namespace RuneClash.Tests;

/// <summary>
/// Puts the texts on the screen into all other languages, to find those that don't fit into their places. This is cheap, because only texts
/// are laid out.
/// </summary>
internal static partial class Translations
{
    /// <summary>Minimum number of letters of a text with placeholders. With less, too many other texts would match it.</summary>
    private const int FewestLetters = 4;

    /// <summary>
    /// Minimum size of a group. Texts form a group if their keys differ only by a number at the end, such as the names of cards. They can
    /// appear in the same place.
    /// </summary>
    private const int FewestKin = 10;

    /// <summary>Number of texts of a group that are tried. The one with the most letters isn't always the widest.</summary>
    private const int Longest = 3;

    /// <summary>All texts by language and key, except for the English ones.</summary>
    private static readonly Dictionary<StringTable.enumLanguage, Dictionary<string, string>> Others = [];

    /// <summary>Keys by their English text.</summary>
    private static readonly ILookup<string, string> Keys;

    /// <summary>Keys that end with a digit, by what comes before their number.</summary>
    private static readonly ILookup<string, string> Kin;

    /// <summary>Patterns that recognise texts with filled placeholders.</summary>
    private static readonly (Regex Shape, string Key)[] Shapes;

    /// <summary>Texts that were looked up before.</summary>
    private static readonly Dictionary<string, (string[] Keys, Match? Filled)> Known = [];

    /// <summary>Texts that were tried before in a place of this size.</summary>
    private static readonly HashSet<(string Text, int Width, int Height, int Size)> Tried = [];

    static Translations()
    {
        foreach (StringTable.enumLanguage language in Enum.GetValues<StringTable.enumLanguage>())
            if (StringTable.FindLangInfo(language) != null)
                Others[language] = StringTable.Load_Internal(language)!;
        Others.Remove(StringTable.enumLanguage.en, out Dictionary<string, string>? english);
        Keys = english!.ToLookup(static text => text.Value, static text => text.Key);
        Kin = english!.Keys.Where(static key => char.IsDigit(key[^1])).ToLookup(KinOf);
        Shapes =
        [
            .. from text in english
            where text.Value.Contains('{', StringComparison.Ordinal)
            let letters = Place().Replace(text.Value, "").Count(char.IsLetter)
            where letters >= FewestLetters
            orderby letters descending
            select (ShapeOf(text.Value), text.Key),
        ];

        // each placeholder, such as {0}, becomes a group of its own, such as p0
        static Regex ShapeOf(string text)
        {
            string escaped = Regex.Escape(text).Replace("\\{", "{", StringComparison.Ordinal);
            return new Regex($"^{Place().Replace(escaped, "(?<p$1>.+)")}$", RegexOptions.Singleline);
        }
    }

    /// <returns>The texts that are cut off, with their language.</returns>
    public static IEnumerable<string> Cut(IEnumerable<UILabel> labels)
    {
        string own = UILabel.defaultLanguage;
        foreach (UILabel label in labels)
        {
            string english = label.text;
            if (
                label.language != ""
                || !Tried.Add((english, label.width, label.height, label.fontSize))
                || KeysOf(english) is not { Keys.Length: > 0 } found
            )
                continue;
            foreach ((StringTable.enumLanguage language, Dictionary<string, string> texts) in Others)
            {
                UILabel.defaultLanguage = StringTable.FindLangInfo(language)!.cultureName;
                // Several keys can have the same English text, and it is unknown which of them the label shows. So one translation that
                // fits is enough.
                if (!Array.Exists(found.Keys, key => Fits(label, Fill(texts, key, found.Filled))))
                    yield return $"{language} {label.Obj.Path} ({label.width} x {label.height}): {label.text}";
                else if (found.Filled == null && LongestKin(found.Keys, texts).FirstOrDefault(text => !Fits(label, text)) is { } other)
                    yield return $"{language} {label.Obj.Path} ({label.width} x {label.height}), in the place of \"{english}\": {other}";
            }
            label.text = english;
            UILabel.defaultLanguage = own;
        }
    }

    /// <summary>Labels with a text that runs into a "!" mark. Marks are checked even while they are hidden.</summary>
    public static IEnumerable<string> Marked(IReadOnlyList<UILabel> labels)
    {
        string own = UILabel.defaultLanguage;
        foreach (
            UISprite mark in UiRoot
                .list.SelectMany(static root => root.Obj.All<UISprite>(inactiveToo: true))
                .Where(static mark => mark.spriteName == "badge_new" && mark.Transform.Parent is { Obj.Active: true })
        )
        foreach (
            UILabel label in labels.Where(label =>
                label.panel == mark.panel && label.language == "" && Touch(mark, label.worldCorners[0], label.worldCorners[2])
            )
        )
        {
            string english = label.text;
            if (KeysOf(english) is not { Keys.Length: > 0 } found)
                continue;
            foreach ((StringTable.enumLanguage language, Dictionary<string, string> texts) in Others)
            {
                UILabel.defaultLanguage = StringTable.FindLangInfo(language)!.cultureName;
                foreach (string text in LongestKin(found.Keys, texts).Prepend(Fill(texts, found.Keys[0], found.Filled)))
                {
                    label.text = text;
                    if (IsUnder(mark, label))
                        yield return $"{language} {label.Obj.Path}: {text}";
                }
            }
            label.text = english;
            UILabel.defaultLanguage = own;
        }
    }

    private static bool IsUnder(UISprite mark, UILabel label)
    {
        Vec2 half = label.measuredSize / 2;
        Vec3[] box = label.localCorners;
        Vec3 middle = (box[0] + box[2]) / 2;
        if (label.PlaceOf(0).X <= box[0].X + 1)
            middle.X = box[0].X + half.X;
        // capital letters don't fill the whole height of their line
        Vec3 reach = new(half.X, half.Y - label.fontSize * 0.25f, 0);
        return Touch(mark, label.Transform.ToWorld(middle - reach), label.Transform.ToWorld(middle + reach));
    }

    private static bool Touch(UISprite mark, Vec3 low, Vec3 high)
    {
        Vec3[] box = mark.worldCorners;
        // the mark is round, so leave out its corners
        Vec3 rim = (box[2] - box[0]) * 0.12f;
        return low.X < box[2].X - rim.X && high.X > box[0].X + rim.X && low.Y < box[2].Y - rim.Y && high.Y > box[0].Y + rim.Y;
    }

    /// <summary>The longest texts that can appear in the same place.</summary>
    private static IEnumerable<string> LongestKin(string[] keys, Dictionary<string, string> texts) =>
        keys is [var only] && char.IsDigit(only[^1]) && Kin[KinOf(only)].ToArray() is { Length: >= FewestKin } kin
            ? kin.Select(key => texts.GetValueOrDefault(key, "")).OrderByDescending(static text => text.Length).Take(Longest)
            : [];

    private static string KinOf(string key) => key.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');

    private static bool Fits(UILabel label, string text)
    {
        label.text = text;
        return label.isWhole;
    }

    private static string Fill(Dictionary<string, string> texts, string key, Match? filled) =>
        Place()
            .Replace(
                texts.GetValueOrDefault(key, ""),
                place =>
                {
                    string own = filled?.Groups["p" + place.Groups[1].Value].Value ?? "";
                    // a name in a placeholder has its own translation
                    return Keys[own].Select(name => texts.GetValueOrDefault(name)).FirstOrDefault() ?? own;
                }
            );

    private static (string[] Keys, Match? Filled) KeysOf(string text)
    {
        if (Known.TryGetValue(text, out (string[], Match?) found))
            return found;
        found = ([.. Keys[text]], null);
        if (found.Item1.Length == 0 && text.Any(char.IsLetter))
        {
            foreach ((Regex shape, string key) in Shapes)
            {
                if (shape.Match(text) is not { Success: true } match)
                    continue;
                found = ([key], match);
                break;
            }
        }
        return Known[text] = found;
    }

    [GeneratedRegex(@"\{(\d+)(?::[^{}]*)?\}")]
    private static partial Regex Place();
}
