namespace Trellis;

/// <summary>Whether a line may end behind a cluster.</summary>
internal enum LineBreak : byte
{
    /// <summary>Not even when a word is too long.</summary>
    Never,

    /// <summary>Only when a word is too long.</summary>
    No,
    Yes,
    Blank,
    Must,
}

/// <summary>Where a line may end: at blanks, behind hyphens, between Chinese and Japanese characters, and in Thai where a word may begin.</summary>
internal static class BreakRules
{
    /// <summary>Marks where words end in a writing without blanks.</summary>
    public const char WordEnd = '\u200B';

    /// <summary>Never begin a line.</summary>
    private const string Closing =
        "、。，．・：；？！‼⁇⁈⁉）］｝〕〉》」』】〙〗〟’”｠»ー…‥々〻ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ,.:;?!)]}%℃";

    /// <summary>Never end a line.</summary>
    private const string Opening = "（［｛〔〈《「『【〘〖〝‘“｟«([{$￥";

    /// <param name="start">First character of the cluster.</param>
    /// <param name="next">First one behind it.</param>
    /// <param name="marksWords">The text has <see cref="WordEnd"/> where its author wants it to break.</param>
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

    /// <summary>The vowels that are written before their consonant begin a syllable; those behind it never begin a line.</summary>
    private static LineBreak BetweenThai(char last, char first, bool marksWords)
    {
        if (IsLeadingVowel(last) || first is >= '\u0E2F' and <= '\u0E3A' or >= '\u0E45' and <= '\u0E4E')
            return LineBreak.Never;
        return IsLeadingVowel(first) && !marksWords ? LineBreak.Yes : LineBreak.No;
    }

    private static bool IsThai(char c) => c is >= '\u0E00' and <= '\u0E7F';

    private static bool IsLeadingVowel(char c) => c is >= '\u0E40' and <= '\u0E44';

    /// <summary>Also the halves of rare characters and pictures. Korean is left out: it has blanks between its words.</summary>
    private static bool IsIdeographic(char c) =>
        c
            is >= '\u2E80'
                and <= '\u30FF'
                or >= '\u31F0'
                and <= '\u9FFF'
                or >= '\uF900'
                and <= '\uFAFF'
                or >= '\uFF00'
                and <= '\uFFEF'
                or >= '\uD83C'
                and <= '\uDFFF';
}
