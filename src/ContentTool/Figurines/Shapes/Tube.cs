namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>
/// A round bar that runs through a list of points. <c>radii</c> contains one radius, the first and the last one, or one for each point.
/// </summary>
internal static class Tube
{
    public static Solid Make(IReadOnlyList<Vec3> path, float[] radii, int sides, Detail detail)
    {
        // The light mesh keeps the points of the recipe. With two radii, only its first point gets the first one.
        (IReadOnlyList<Vec3>? points, float[]? thick) = path.Count > 2 && !detail.IsLight ? Soften(path, radii) : (path, radii);
        if (points.Count > 3 && detail.IsFine && thick.Max() > 0.06f)
            (points, thick) = Soften(points, thick);
        if (detail.IsFine)
        {
            List<int> kept = Stretch.Keep(points);
            (points, thick) = (kept.ConvertAll(i => points[i]), [.. kept.Select(i => thick[Math.Min(i, thick.Length - 1)])]);
        }
        Solid solid = new();
        Vec3 up = Vec3.Zero;
        int[]? before = null;
        for (int i = 0; i < points.Count; i++)
        {
            Vec3 ahead = Vec3.Normalize(points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)]);
            if (i == 0)
                up = MathF.Abs(ahead.Y) < 0.9f ? Vec3.UnitY : Vec3.UnitX;
            Vec3 side = Vec3.Normalize(Vec3.Cross(up, ahead));
            up = Vec3.Cross(ahead, side);
            float radius = thick[Math.Min(i, thick.Length - 1)];
            int[] ring = new int[sides];
            for (int k = 0; k < sides; k++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * k / sides);
                ring[k] = solid.Add(points[i] + (side * cos + up * sin) * radius);
            }
            if (before != null)
                solid.Band(before, ring);
            if (i == 0 || i == points.Count - 1)
            {
                int middle = solid.Add(points[i]);
                for (int k = 0; k < sides; k++)
                {
                    int next = (k + 1) % sides;
                    if (i == 0)
                        solid.Triangle(middle, ring[next], ring[k]);
                    else
                        solid.Triangle(middle, ring[k], ring[next]);
                }
            }
            before = ring;
        }
        return solid;
    }

    /// <summary>Adds one point to each segment, on a smooth curve through its neighbours.</summary>
    private static (IReadOnlyList<Vec3>, float[]) Soften(IReadOnlyList<Vec3> p, float[] radii)
    {
        int last = p.Count - 1;
        float Radius(int i) => radii.Length == 2 ? radii[0] + (radii[1] - radii[0]) * i / last : radii[Math.Min(i, radii.Length - 1)];
        List<Vec3> points = new();
        List<float> thick = new();
        for (int i = 0; i <= last; i++)
        {
            points.Add(p[i]);
            thick.Add(Radius(i));
            if (i == last)
                break;
            points.Add((9 * (p[i] + p[i + 1]) - p[Math.Max(0, i - 1)] - p[Math.Min(last, i + 2)]) / 16);
            thick.Add((Radius(i) + Radius(i + 1)) / 2);
        }
        return (points, thick.ToArray());
    }
}
