namespace Trellis;

/// <summary>Whether a line may end after a <see cref="Cluster"/>, a group of characters that is never split.</summary>
internal enum LineBreak : byte
{
    /// <summary>Even a word that is longer than the line is cut here only if it can't be cut anywhere else.</summary>
    Never,

    /// <summary>A line ends here only if a word is longer than the line.</summary>
    No,
    Yes,

    /// <summary>A space. A line may end here, and the space doesn't count for its length.</summary>
    Blank,

    /// <summary>A line break in the text.</summary>
    Must,
}

/// <summary>
/// Decides where a line may end: after spaces, after hyphens between two letters, beside Chinese and Japanese characters, and in Thai where
/// a word may begin.
/// </summary>
internal static class BreakRules
{
    /// <summary>Zero width space. Can mark the ends of words in languages that are written without spaces.</summary>
    public const char WordEnd = '\u200B';

    /// <summary>After a Chinese or Japanese character, a line breaks before one of these only if a word is too long.</summary>
    private const string Closing =
        "、。，．・：；？！‼⁇⁈⁉）］｝〕〉》」』】〙〗〟’”｠»ー…‥々〻ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ,.:;?!)]}%℃";

    /// <summary>A line breaks directly after these characters only if a word is too long.</summary>
    private const string Opening = "（［｛〔〈《「『【〘〖〝‘“｟«([{$￥";

    /// <param name="start">Index of the first character of the cluster.</param>
    /// <param name="next">Index of the first character after the cluster.</param>
    /// <param name="marksWords">
    /// Whether the text contains <see cref="WordEnd"/>. A line then breaks directly between two Thai characters only if a word is too long.
    /// </param>
    public static LineBreak Behind(string text, int start, int next, bool marksWords)
    {
        char last = text[next - 1];
        if (last is ' ' or '\t' or '\u3000')
            return LineBreak.Blank;
        if (last is WordEnd)
            return LineBreak.Yes;
        if (next >= text.Length || text[next] is '\n' or ' ')
            return LineBreak.No;
        char first = text[next];
        if (IsThai(last) && IsThai(first))
            return BetweenThai(last, first, marksWords);
        if (last is '-' or '\u2010' or '\u2013' && start > 0 && char.IsLetter(text[start - 1]) && char.IsLetter(first))
            return LineBreak.Yes;
        bool mayPart = IsIdeographic(last) || IsIdeographic(first);
        return mayPart && !Opening.Contains(last) && !Closing.Contains(first) ? LineBreak.Yes : LineBreak.No;
    }

    /// <summary>
    /// Vowels that are written before their consonant begin a syllable, so a line may break before them if the text doesn't mark its words.
    /// Signs that follow their consonant must not begin a line.
    /// </summary>
    private static LineBreak BetweenThai(char last, char first, bool marksWords)
    {
        if (IsLeadingVowel(last) || first is >= '\u0E2F' and <= '\u0E3A' or >= '\u0E45' and <= '\u0E4E')
            return LineBreak.Never;
        return IsLeadingVowel(first) && !marksWords ? LineBreak.Yes : LineBreak.No;
    }

    private static bool IsThai(char c) => c is >= '\u0E00' and <= '\u0E7F';

    private static bool IsLeadingVowel(char c) => c is >= '\u0E40' and <= '\u0E44';

    /// <summary>
    /// Includes the emoji and rare Chinese characters that consist of two `char` values. Both values are from U+D83C on. Excludes Korean,
    /// because it has spaces between words.
    /// </summary>
    private static bool IsIdeographic(char c) =>
        c switch
        {
            >= '\u2E80' and <= '\u30FF' => true,
            >= '\u31F0' and <= '\u9FFF' => true,
            >= '\uD83C' and <= '\uDFFF' => true,
            >= '\uF900' and <= '\uFAFF' => true,
            >= '\uFF00' and <= '\uFFEF' => true,
            _ => false,
        };
}
