using System;
using System.Globalization;
using System.Text;

namespace K.Logic;

/// <summary>
/// Repairs JSON that contains half of a surrogate pair, for example because a text was cut in the middle of an emoji. JSON readers reject
/// it.
/// </summary>
internal static class JsonSurrogates
{
    private const string EscapedReplacement = "\\ufffd";

    /// <summary>Replaces each surrogate that is not part of a pair by the Unicode replacement character.</summary>
    public static string ReplaceHalves(string json)
    {
        StringBuilder text = new(json.Length);
        for (int i = 0; i < json.Length; )
        {
            if (!TryReadUnit(json, i, out char unit, out int length))
            {
                // Copies both characters of an escape sequence. Otherwise the second of two backslashes would seem to begin another one.
                int taken = Math.Min(json[i] == '\\' ? 2 : 1, json.Length - i);
                text.Append(json, i, taken);
                i += taken;
                continue;
            }

            bool isPair = TryReadUnit(json, i + length, out char next, out int nextLength) && char.IsSurrogatePair(unit, next);
            if (isPair)
                length += nextLength;

            if (isPair || !char.IsSurrogate(unit))
                text.Append(json, i, length);
            else
                text.Append(EscapedReplacement);
            i += length;
        }
        return text.ToString();
    }

    /// <summary>
    /// Reads one UTF-16 unit, written as a character or as \uXXXX. Returns false for other escape sequences, and at the end of the text.
    /// </summary>
    private static bool TryReadUnit(string json, int at, out char unit, out int length)
    {
        unit = at < json.Length ? json[at] : '\0';
        length = 1;
        if (unit != '\\')
            return at < json.Length;
        if (
            at + 6 > json.Length
            || json[at + 1] != 'u'
            || !ushort.TryParse(json.AsSpan(at + 2, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort code)
        )
            return false;
        unit = (char)code;
        length = 6;
        return true;
    }
}
