using System;
using System.Collections.Generic;
using System.Linq;

namespace RuneClash.ContentTool;

internal static class Names
{
    /// <summary>The known name that a misspelt one most likely meant, as the end of a message.</summary>
    public static string DidYouMean(string wrong, IEnumerable<string> known)
    {
        (string name, int far) best = known.Select(name => (name, far: Distance(wrong, name))).OrderBy(x => x.far).FirstOrDefault();
        return best.name != null && best.far <= Math.Max(2, wrong.Length / 2) ? $"; did you mean '{best.name}'?" : "";
    }

    /// <summary>The same for ids: the known one that lies nearest.</summary>
    public static string Nearest(int wrong, IEnumerable<int> known)
    {
        int best = known.Where(id => id != 0).DefaultIfEmpty(0).MinBy(id => Math.Abs((long)id - wrong));
        return best != 0 ? $"; the nearest is {best}" : "";
    }

    private static int Distance(string a, string b)
    {
        int[] row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (int i = 1; i <= a.Length; i++)
        {
            int corner = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                int change = corner + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1);
                corner = row[j];
                row[j] = Math.Min(change, Math.Min(row[j], row[j - 1]) + 1);
            }
        }
        return row[b.Length];
    }
}
