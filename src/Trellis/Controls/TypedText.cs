using System.Globalization;
using System.Text;

namespace Trellis;

/// <summary>Cleans and cuts text, and steps through it character by character.</summary>
internal static class TypedText
{
    /// <summary>
    /// Removes unpaired surrogates, the code points U+FFFE and U+FFFF, and control characters except line feeds. Combines letters and marks
    /// that form one character.
    /// </summary>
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

    /// <summary>Returns at most <paramref name="length"/> characters, one less where the cut would split a surrogate pair.</summary>
    public static string Cut(string text, int length)
    {
        if (length >= text.Length)
            return text;
        if (length <= 0)
            return "";
        return text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    /// <summary>Index of the character after the one at <paramref name="index"/>.</summary>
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
