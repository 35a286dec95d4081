using System;
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>Id lists inside one cell, which cannot hold commas: "3-5-7". Pieces that are no numbers are passed over.</summary>
internal static class IdList
{
    public static List<int> Parse(string text, char separator)
    {
        List<int> ids = [];
        ReadOnlySpan<char> all = text;
        foreach (Range piece in all.Split(separator))
        {
            if (int.TryParse(all[piece], NumberStyles.Integer, CultureInfo.InvariantCulture, out int id))
                ids.Add(id);
        }
        return ids;
    }
}
