/*
 * Picks the candidate with the smallest edit distance to the wrong name, ignoring case, and words
 * it as a hint.
 */
using System;
using System.Collections.Generic;

namespace Gantry;

/// <summary>Finds what somebody probably meant to write.</summary>
public static class Nearest
{
    /// <summary>" Did you mean …?", or nothing when no name comes near.</summary>
    public static string Hint(string wrong, IEnumerable<string> names)
    {
        string? best = null;
        // One more than the edits allowed: a third of the length, but at least 2. So 12 letters
        // allow 4 edits.
        int least = Math.Max(2, wrong.Length / 3) + 1;
        foreach (string name in names)
        {
            int distance = Distance(wrong, name);
            // On a tie the earlier name stays.
            if (distance >= least)
                continue;
            least = distance;
            best = name;
        }
        return best is null ? "" : $" Did you mean \"{best}\"?";
    }

    private static int Distance(string a, string b)
    {
        int[] row = new int[b.Length + 1];
        for (int j = 0; j <= b.Length; j++)
            row[j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            // Keeps the value diagonally above, which the single row would otherwise overwrite
            // before the next column needs it.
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
