using System;
using System.Globalization;
using System.Text;

namespace K.Logic;

/// <summary>A text that was cut in the middle of an emoji keeps one half of it, and no reader takes that.</summary>
internal static class JsonSurrogates
{
    private const string EscapedReplacement = "\\ufffd";

    /// <summary>The same JSON with a replacement character for each half.</summary>
    public static string ReplaceHalves(string json)
    {
        StringBuilder text = new(json.Length);
        for (int i = 0; i < json.Length; )
        {
            if (!TryReadUnit(json, i, out char unit, out int length))
            {
                // Another escape: its second character must not be taken for the start of one.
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

    /// <summary>A character as it stands or as \uXXXX; false for the other escapes.</summary>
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
