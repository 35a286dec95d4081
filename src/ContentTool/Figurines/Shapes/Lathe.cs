namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>A profile of [radius, height] points that is turned round the y axis.</summary>
internal static class Lathe
{
    private const float SharpCorner = 0.87f; // in radians, about 50 degrees

    public static Solid Make(IEnumerable<Vec2> profile, int sides, float edge, bool isFine = false)
    {
        Solid solid = new();
        int[]? below = null;
        List<Vec2> points = Close(profile);
        if (isFine)
        {
            List<Vec2> soft = points.Max(p => p.X) < 0.2f ? Soften(points) : Soften(Soften(points));
            // leave out points without which the profile looks the same
            points = [.. Stretch.Keep(soft.ConvertAll(static p => new Vec3(p.X, p.Y, 0))).Select(i => soft[i])];
        }
        foreach ((Vec2 point, bool isEdge) in CutCorners(points, edge))
        {
            int[] ring = solid.Ring(point.X, point.X, point.Y, sides);
            if (below != null)
                solid.Band(below, ring, isEdge);
            below = ring;
        }
        return solid;
    }

    private static List<Vec2> Close(IEnumerable<Vec2> profile)
    {
        List<Vec2> points = profile.ToList();
        if (points[0].X > 0.001f)
            points.Insert(0, new Vec2(0, points[0].Y));
        if (points[^1].X > 0.001f)
            points.Add(new Vec2(0, points[^1].Y));
        return points;
    }

    /// <summary>
    /// Adds a point to each segment with a blunt corner at one of its ends, unless the segment is very short. The new points lie on a curve
    /// that is smooth at blunt corners and keeps sharp ones.
    /// </summary>
    private static List<Vec2> Soften(List<Vec2> points)
    {
        bool IsBlunt(int i)
        {
            if (i <= 0 || i >= points.Count - 1)
                return false;
            Vec2 before = points[i] - points[i - 1];
            Vec2 after = points[i + 1] - points[i];
            return Vec2.Dot(before, after) > before.Length() * after.Length() * 0.6f;
        }

        List<Vec2> soft = [points[0]];
        for (int i = 1; i < points.Count; i++)
        {
            (Vec2 from, Vec2 to) = (points[i - 1], points[i]);
            Vec2 way = to - from;
            // the direction of the curve at this corner, as a vector with the length of the segment
            Vec2 Along(int corner) => IsBlunt(corner) ? Vec2.Normalize(points[corner + 1] - points[corner - 1]) * way.Length() : way;
            if (way.LengthSquared() > 0.0004f && (IsBlunt(i - 1) || IsBlunt(i)))
                soft.Add((from + to) / 2 + (Along(i - 1) - Along(i)) / 8);
            soft.Add(to);
        }
        return soft;
    }

    /// <summary>Replaces sharp outward corners of larger forms by narrow faces. Corners beside a short segment stay sharp.</summary>
    private static IEnumerable<(Vec2 Point, bool IsEdge)> CutCorners(List<Vec2> points, float edge)
    {
        if (points.Max(p => p.X) < 0.15f)
            edge = 0;
        for (int i = 0; i < points.Count; i++)
        {
            if (i > 0 && i < points.Count - 1 && edge > 0)
            {
                Vec2 before = points[i] - points[i - 1];
                Vec2 after = points[i + 1] - points[i];
                float lengthBefore = before.Length();
                float lengthAfter = after.Length();
                if (lengthBefore > edge * 2.2f && lengthAfter > edge * 2.2f)
                {
                    before /= lengthBefore;
                    after /= lengthAfter;
                    bool outward = before.X * after.Y - before.Y * after.X > 0;
                    if (outward && MathF.Acos(Math.Clamp(Vec2.Dot(before, after), -1, 1)) > SharpCorner)
                    {
                        yield return (points[i] - before * edge, false);
                        yield return (points[i] + after * edge, true);
                        continue;
                    }
                }
            }
            yield return (points[i], false);
        }
    }
}
