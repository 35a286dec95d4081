using System.Runtime.InteropServices;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Calculates ambient occlusion: how much of the half sphere above each corner is free of other faces and the ground.</summary>
internal static class Openness
{
    private const int DirectionCount = 28;

    /// <summary>
    /// Radians between one direction and the next around the y axis. This angle spreads the directions evenly over the sphere.
    /// </summary>
    private const float GoldenAngle = 2.39996f;

    private static readonly Vec3[] Directions = [.. Enumerable.Range(0, DirectionCount).Select(DirectionOf)];

    private static Vec3 DirectionOf(int i)
    {
        float y = 1 - 2 * (i + 0.5f) / DirectionCount;
        float radius = MathF.Sqrt(1 - y * y);
        (float sin, float cos) = MathF.SinCos(i * GoldenAngle);
        return new Vec3(radius * cos, y, radius * sin);
    }

    public static void Bake(Figure figure, float reach)
    {
        Span<Corner> corners = CollectionsMarshal.AsSpan(figure.Corners);
        List<FaceTree.Face> faces = [];
        int teeth = figure.IndexOf("teeth");
        for (int i = 0; i < corners.Length; i += 3)
        {
            // the base under a figure has teeth that are visible only on enemies, so they must not darken anything
            if (corners[i].Mark || corners[i].Part == teeth)
                continue;
            Vec3 a = figure.AtRest(corners[i]);
            faces.Add(new FaceTree.Face(a, figure.AtRest(corners[i + 1]) - a, figure.AtRest(corners[i + 2]) - a));
        }

        FaceTree tree = new(faces);
        Dictionary<(int, int, int, int, int, int), float> known = new();
        foreach (ref Corner c in corners)
        {
            if (c.Mark)
            {
                c.Openness = 0.96f;
                continue;
            }
            Vec3 from = figure.AtRest(c) + c.Normal * 0.02f;
            // corners at nearly the same place with nearly the same normal share one result
            (int, int, int, int, int, int) key = (
                (int)(from.X * 500),
                (int)(from.Y * 500),
                (int)(from.Z * 500),
                (int)(c.Normal.X * 20),
                (int)(c.Normal.Y * 20),
                (int)(c.Normal.Z * 20)
            );
            if (!known.TryGetValue(key, out float openness))
                known[key] = openness = See(from, c.Normal, reach, tree);
            c.Openness = openness;
        }
    }

    private static float See(Vec3 from, Vec3 normal, float reach, FaceTree faces)
    {
        float free = 0;
        float all = 0;
        foreach (Vec3 direction in Directions)
        {
            float weight = Vec3.Dot(direction, normal);
            if (weight <= 0.05f)
                continue;
            all += weight;
            float ground = direction.Y < -0.01f ? Math.Clamp(-from.Y / direction.Y, 0, reach) : reach;
            free += weight * faces.FreeWay(from, direction, ground) / reach;
        }
        return all > 0 ? free / all : 1;
    }
}
