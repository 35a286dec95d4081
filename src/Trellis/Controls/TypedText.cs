using System.Globalization;
using System.Text;

namespace Trellis;

/// <summary>Cuts and steps that never leave half a character.</summary>
internal static class TypedText
{
    /// <summary>Without halves of surrogate pairs, what no text may hold, and control characters but line breaks; letters and marks that make one character are joined.</summary>
    public static string Clean(string text)
    {
        StringBuilder clean = new(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            char ch = text[i];
            if (char.IsSurrogatePair(text, i))
                clean.Append(ch).Append(text[++i]);
            else if (!char.IsSurrogate(ch) && ch < '\ufffe' && (ch == '\n' || !char.IsControl(ch)))
                clean.Append(ch);
        }
        return clean.ToString().Normalize();
    }

    /// <summary>At most so many, one less where the cut would split a pair.</summary>
    public static string Cut(string text, int length)
    {
        if (length >= text.Length)
            return text;
        if (length <= 0)
            return "";
        return text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    /// <summary>Where the character after that place begins.</summary>
    public static int Next(string text, int index) =>
        index >= text.Length ? text.Length : index + StringInfo.GetNextTextElementLength(text.AsSpan(index));

    public static int Previous(string text, int index)
    {
        int before = 0;
        for (int at = 0; at < index; at = Next(text, at))
            before = at;
        return before;
    }
}
