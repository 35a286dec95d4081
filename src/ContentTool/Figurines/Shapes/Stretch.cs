namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>Finds the points of a smooth line that can be removed without a visible difference.</summary>
internal static class Stretch
{
    /// <summary>
    /// The largest distance of a removed point from the straight line between the points that stay, in units of the recipe.
    /// </summary>
    private const float Flat = 0.0028f;

    /// <summary>
    /// Points are removed only if the gap that they leave is not larger than this, because ambient occlusion is calculated only at the
    /// points that stay.
    /// </summary>
    private const float Longest = 0.3f;

    /// <returns>The indexes of the points that stay, in order.</returns>
    public static List<int> Keep(IReadOnlyList<Vec3> points)
    {
        List<int> kept = [0];
        for (int from = 0; from < points.Count - 1; )
        {
            int to = from + 1;
            while (to + 1 < points.Count && IsFlat(points, from, to + 1))
                to++;
            kept.Add(to);
            from = to;
        }
        return kept;
    }

    private static bool IsFlat(IReadOnlyList<Vec3> points, int from, int to)
    {
        Vec3 way = points[to] - points[from];
        float length = way.Length();
        if (length is < 0.0001f or > Longest)
            return false;
        for (int i = from + 1; i < to; i++)
            if (Vec3.Cross(points[i] - points[from], way).Length() > Flat * length)
                return false;
        return true;
    }
}
