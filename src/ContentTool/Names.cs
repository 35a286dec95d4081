namespace RuneClash.ContentTool;

internal static class Names
{
    /// <summary>The end of a message that names the known id nearest to a wrong one. "" if there are no ids.</summary>
    public static string Nearest(int wrong, IEnumerable<int> known)
    {
        int best = known.Where(id => id != 0).DefaultIfEmpty(0).MinBy(id => Math.Abs((long)id - wrong));
        return best != 0 ? $"; the nearest is {best}" : "";
    }
}
