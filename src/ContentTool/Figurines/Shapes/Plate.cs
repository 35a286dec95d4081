namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>
/// A board with any outline. Its thickness along z is <c>deep</c>. The width of its pale painted edges is <c>edge</c>, or less on a thin
/// board.
/// </summary>
internal static class Plate
{
    public static Solid Make(IEnumerable<Vec2> points, float deep, float edge)
    {
        List<Vec2> outline = points.ToList();
        if (Area(outline) < 0)
            outline.Reverse();
        int n = outline.Count;
        edge = Math.Min(edge, deep * 0.35f);

        Solid solid = new();
        int[] back = new int[n];
        int[] front = new int[n];
        int[] backRim = back;
        int[] frontRim = front;
        for (int i = 0; i < n; i++)
        {
            Vec2 p = edge > 0 ? Inset(outline, i, edge) : outline[i];
            back[i] = solid.Add(new Vec3(p, -deep / 2));
            front[i] = solid.Add(new Vec3(p, deep / 2));
        }
        if (edge > 0)
        {
            backRim = outline.Select(p => solid.Add(new Vec3(p, -deep / 2 + edge))).ToArray();
            frontRim = outline.Select(p => solid.Add(new Vec3(p, deep / 2 - edge))).ToArray();
        }
        foreach ((int a, int b, int c) in CutEars(outline))
        {
            solid.Triangle(back[a], back[b], back[c]);
            solid.Triangle(front[a], front[c], front[b]);
        }
        for (int i = 0; i < n; i++)
        {
            int next = (i + 1) % n;
            solid.Quad(backRim[i], frontRim[i], frontRim[next], backRim[next]);
            if (edge <= 0)
                continue;
            solid.Quad(back[i], backRim[i], backRim[next], back[next], true);
            solid.Quad(frontRim[i], front[i], front[next], frontRim[next], true);
        }
        return solid;
    }

    private static float Area(List<Vec2> outline)
    {
        float area = 0;
        for (int i = 0; i < outline.Count; i++)
            area += Cross(outline[i], outline[(i + 1) % outline.Count]);
        return area;
    }

    private static float Cross(Vec2 a, Vec2 b) => a.X * b.Y - a.Y * b.X;

    private static Vec2 Inset(List<Vec2> outline, int i, float edge)
    {
        int n = outline.Count;
        Vec2 before = Vec2.Normalize(outline[i] - outline[(i + n - 1) % n]);
        Vec2 after = Vec2.Normalize(outline[(i + 1) % n] - outline[i]);
        Vec2 inwards = new(-before.Y - after.Y, before.X + after.X);
        return outline[i] + inwards / Math.Max(0.5f, inwards.LengthSquared() / 2) * edge;
    }

    /// <summary>Divides an outline into triangles by cutting off one protruding corner (an "ear") after the other.</summary>
    private static List<(int, int, int)> CutEars(List<Vec2> outline)
    {
        // above 0 if c lies to the left of the line from a to b
        float Side(int a, int b, int c) => Cross(outline[b] - outline[a], outline[c] - outline[a]);
        List<(int, int, int)> triangles = new();
        List<int> left = Enumerable.Range(0, outline.Count).ToList();
        while (left.Count > 3)
        {
            int ear = -1;
            for (int i = 0; i < left.Count && ear < 0; i++)
            {
                (int a, int b, int c) = Corner(i);
                if (Side(a, b, c) <= 1e-7f)
                    continue;
                bool IsInTheWay(int k) => Side(a, b, k) >= 0 && Side(b, c, k) >= 0 && Side(c, a, k) >= 0;
                if (!left.Any(k => k != a && k != b && k != c && IsInTheWay(k)))
                    ear = i;
            }
            if (ear < 0)
            {
                // no corner can be cut off, for example because all points that are left lie on one line, so remove the straightest corner
                left.RemoveAt(Enumerable.Range(0, left.Count).MinBy(Straightness));
                continue;
            }
            triangles.Add(Corner(ear));
            left.RemoveAt(ear);
        }
        if (left.Count == 3)
            triangles.Add((left[0], left[1], left[2]));
        return triangles;

        // a point between its two neighbours
        (int Before, int At, int After) Corner(int i) => (left[(i + left.Count - 1) % left.Count], left[i], left[(i + 1) % left.Count]);

        float Straightness(int i)
        {
            (int a, int b, int c) = Corner(i);
            return MathF.Abs(Side(a, b, c));
        }
    }
}
