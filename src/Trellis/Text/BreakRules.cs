using System;

namespace Trellis;

/// <summary>Where a line may end: at blanks, behind hyphens, at zero-width blanks (Thai), and between Chinese and Japanese characters.</summary>
internal static class BreakRules
{
    /// <summary>Never begin a line.</summary>
    private const string Closing = "、。，．・：；？！‼⁇⁈⁉）］｝〕〉》」』】〙〗〟’”｠»ー…‥々〻ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ,.:;?!)]}%℃";

    /// <summary>Never end a line.</summary>
    private const string Opening = "（［｛〔〈《「『【〘〖〝‘“｟«([{$￥";

    public static LineBreak Behind(string text, int start, int next)
    {
        char last = text[next - 1];
        if (last is ' ' or '\t' or '\u3000')
            return LineBreak.Blank;
        if (last is '\u200B')
            return LineBreak.Yes;
        if (next >= text.Length || text[next] is '\n' or ' ')
            return LineBreak.No;
        if (last is '-' or '\u2010' or '\u2013' && start > 0 && char.IsLetter(text[start - 1]) && char.IsLetter(text[next]))
            return LineBreak.Yes;
        bool mayPart = IsIdeographic(last) || IsIdeographic(text[next]);
        return mayPart && !Opening.Contains(last) && !Closing.Contains(text[next]) ? LineBreak.Yes : LineBreak.No;
    }

    /// <summary>Korean is left out: it has blanks between its words.</summary>
    private static bool IsIdeographic(char c) => c is >= '\u2E80' and <= '\u30FF' or >= '\u31F0' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF' or >= '\uD840' and <= '\uD8FF';
}
