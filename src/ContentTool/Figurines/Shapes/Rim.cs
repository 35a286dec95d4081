/*
 * Sweeps a closed profile round a rectangle with rounded corners in the x-z plane. Make collects
 * places on the outline with their outward directions, sets a ring of profile points at each, then
 * joins neighbouring rings with quads. ShapeText.Make turns the faces outwards afterwards.
 */
namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>
/// A closed profile of [outward, height] points that runs along the edge of a board with round corners. With <c>half</c>, it runs only
/// along the part of this edge with z below 0.
/// </summary>
internal static class Rim
{
    public static Solid Make(float sizeX, float sizeZ, float corner, IReadOnlyList<Vec2> profile, int sides, bool half)
    {
        List<(Vec2 At, Vec2 Outwards)> way = new();
        if (half)
            way.Add((new Vec2(-sizeX / 2, 0), new Vec2(-1, 0)));
        // Corner c spans the quarter turn from c * 90 degrees, so corners 2 and 3 have z below 0.
        for (int c = half ? 2 : 0; c < 4; c++)
        {
            int sideX = c is 0 or 3 ? 1 : -1;
            int sideZ = c < 2 ? 1 : -1;
            Vec2 middle = new(sideX * (sizeX / 2 - corner), sideZ * (sizeZ / 2 - corner));
            // Both ends of the arc are included, so the quads from one corner to the next form the
            // straight side.
            for (int i = 0; i <= sides; i++)
            {
                (float sin, float cos) = MathF.SinCos((c + (float)i / sides) * MathF.PI / 2);
                way.Add((middle + new Vec2(cos, sin) * corner, new Vec2(cos, sin)));
            }
        }
        if (half)
            way.Add((new Vec2(sizeX / 2, 0), new Vec2(1, 0)));

        Solid solid = new();
        int[][] rings = new int[way.Count][];
        for (int i = 0; i < way.Count; i++)
        {
            rings[i] = new int[profile.Count];
            for (int j = 0; j < profile.Count; j++)
            {
                Vec2 p = way[i].At + way[i].Outwards * profile[j].X;
                rings[i][j] = solid.Add(new Vec3(p.X, profile[j].Y, p.Y));
            }
        }
        // A half rim is not joined from its last ring to its first, so its ends stay open.
        for (int i = 0; i < (half ? way.Count - 1 : way.Count); i++)
        {
            int[] here = rings[i];
            int[] next = rings[(i + 1) % way.Count];
            for (int j = 0; j < profile.Count; j++)
            {
                int k = (j + 1) % profile.Count;
                solid.Quad(here[j], here[k], next[k], next[j]);
            }
        }
        return solid;
    }
}
