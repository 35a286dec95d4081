using System.Runtime.InteropServices;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Darkness in recesses: how far each corner can see over its half sphere, the ground included.</summary>
internal static class Openness
{
    private static readonly Vec3[] Directions = Enumerable.Range(0, 28).Select(i =>
    {
        float y = 1 - 2 * (i + 0.5f) / 28, wide = MathF.Sqrt(1 - y * y);
        (float sin, float cos) = MathF.SinCos(i * 2.39996f);
        return new Vec3(wide * cos, y, wide * sin);
    }).ToArray();

    private struct Occluder
    {
        public Vec3 Corner, SideB, SideC, Middle;
        public float Radius;
    }

    public static void Bake(Figure figure, float reach)
    {
        Span<Corner> corners = CollectionsMarshal.AsSpan(figure.Corners);
        List<Occluder> faces = new();
        int teeth = figure.IndexOf("teeth");
        for (int i = 0; i < corners.Length; i += 3)
        {
            // the base's teeth are there for one side only
            if (corners[i].Mark || corners[i].Part == teeth)
                continue;
            Vec3 a = figure.AtRest(corners[i]), b = figure.AtRest(corners[i + 1]), c = figure.AtRest(corners[i + 2]), middle = (a + b + c) / 3;
            faces.Add(new Occluder { Corner = a, SideB = b - a, SideC = c - a, Middle = middle, Radius = MathF.Max((a - middle).Length(), MathF.Max((b - middle).Length(), (c - middle).Length())) });
        }

        Dictionary<(int, int, int, int, int, int), float> known = new();
        NearFaces near = new();
        foreach (ref Corner c in corners)
        {
            if (c.Mark)
            {
                c.Openness = 0.96f;
                continue;
            }
            Vec3 from = figure.AtRest(c) + c.Normal * 0.02f;
            (int, int, int, int, int, int) key = ((int)(from.X * 500), (int)(from.Y * 500), (int)(from.Z * 500), (int)(c.Normal.X * 20), (int)(c.Normal.Y * 20), (int)(c.Normal.Z * 20));
            if (!known.TryGetValue(key, out float openness))
            {
                near.Clear();
                foreach (ref readonly Occluder f in CollectionsMarshal.AsSpan(faces))
                    if (CanHide(f, from, c.Normal, reach))
                        near.Add(f.Corner, f.SideB, f.SideC);
                known[key] = openness = See(from, c.Normal, reach, near);
            }
            c.Openness = openness;
        }
    }

    /// <summary>Near enough, and not wholly behind: on bulging bodies nearly all faces are.</summary>
    private static bool CanHide(in Occluder face, Vec3 from, Vec3 normal, float reach)
    {
        if ((face.Middle - from).LengthSquared() >= (reach + face.Radius) * (reach + face.Radius))
            return false;
        float ahead = Vec3.Dot(face.Corner - from, normal);
        return ahead > 0 || ahead + Vec3.Dot(face.SideB, normal) > 0 || ahead + Vec3.Dot(face.SideC, normal) > 0;
    }

    private static float See(Vec3 from, Vec3 normal, float reach, NearFaces near)
    {
        float free = 0, all = 0;
        foreach (Vec3 direction in Directions)
        {
            float weight = Vec3.Dot(direction, normal);
            if (weight <= 0.05f)
                continue;
            all += weight;
            float ground = direction.Y < -0.01f ? Math.Clamp(-from.Y / direction.Y, 0, reach) : reach;
            free += weight * near.FreeWay(from, direction, ground) / reach;
        }
        return all > 0 ? free / all : 1;
    }
}
