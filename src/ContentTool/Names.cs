namespace RuneClash.ContentTool;

internal static class Names
{
    /// <summary>The known id that lies nearest, as the end of a message.</summary>
    public static string Nearest(int wrong, IEnumerable<int> known)
    {
        int best = known.Where(id => id != 0).DefaultIfEmpty(0).MinBy(id => Math.Abs((long)id - wrong));
        return best != 0 ? $"; the nearest is {best}" : "";
    }
}
