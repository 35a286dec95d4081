using System;
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>
/// Reads a list of ids from one cell of a table, for example "3-5-7". Commas can't separate the ids, because they separate the cells. Parts
/// that are no numbers are ignored.
/// </summary>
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
