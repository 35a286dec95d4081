namespace RuneClash.Basics;

/// <summary>Finds the valid name that is most similar to a misspelt one.</summary>
public static class Nearest
{
    /// <summary>The end of an error message: "; did you mean …?", or "" when no name is similar.</summary>
    public static string Hint(string wrong, IEnumerable<string> names)
    {
        string? best = null;
        int least = Math.Max(2, wrong.Length / 3) + 1;
        foreach (string name in names)
        {
            int distance = Distance(wrong, name);
            if (distance >= least || name.Length == 0)
                continue;
            least = distance;
            best = name;
        }
        return best == null ? "" : $"; did you mean '{best}'?";
    }

    /// <summary>Number of letters that have to be changed, added, removed or swapped with their neighbour. Ignores case.</summary>
    private static int Distance(string a, string b)
    {
        int[] before = new int[b.Length + 1];
        int[] last = new int[b.Length + 1];
        int[] now = new int[b.Length + 1];
        for (int j = 0; j <= b.Length; j++)
            last[j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            now[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                now[j] = Math.Min(last[j - 1] + (Same(a[i - 1], b[j - 1]) ? 0 : 1), Math.Min(last[j], now[j - 1]) + 1);
                if (i > 1 && j > 1 && Same(a[i - 1], b[j - 2]) && Same(a[i - 2], b[j - 1]))
                    now[j] = Math.Min(now[j], before[j - 2] + 1);
            }
            (before, last, now) = (last, now, before);
        }
        return last[b.Length];
    }

    private static bool Same(char a, char b) => char.ToLowerInvariant(a) == char.ToLowerInvariant(b);
}
