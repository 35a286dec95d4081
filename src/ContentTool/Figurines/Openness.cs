using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.InteropServices;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Darkness in recesses: how far each corner can see over its half sphere, the ground included.</summary>
internal static class Openness
{
    private static readonly Vec3[] Directions = Enumerable.Range(0, 28).Select(i =>
    {
        float y = 1 - 2 * (i + 0.5f) / 28, wide = MathF.Sqrt(1 - y * y);
        var (sin, cos) = MathF.SinCos(i * 2.39996f);
        return new Vec3(wide * cos, y, wide * sin);
    }).ToArray();

    private struct Occluder
    {
        public Vec3 Corner, SideB, SideC, Middle;
        public float Radius;
    }

    public static void Bake(Figure figure, float reach)
    {
        var corners = CollectionsMarshal.AsSpan(figure.Corners);
        var faces = new List<Occluder>();
        for (int i = 0; i < corners.Length; i += 3)
        {
            if (corners[i].Mark) continue;
            Vec3 a = figure.AtRest(corners[i]), b = figure.AtRest(corners[i + 1]), c = figure.AtRest(corners[i + 2]), middle = (a + b + c) / 3;
            faces.Add(new Occluder { Corner = a, SideB = b - a, SideC = c - a, Middle = middle, Radius = MathF.Max((a - middle).Length(), MathF.Max((b - middle).Length(), (c - middle).Length())) });
        }

        var known = new Dictionary<(int, int, int, int, int, int), float>();
        var near = new List<Occluder>();
        foreach (ref var c in corners)
        {
            if (c.Mark)
            {
                c.Openness = 0.96f;
                continue;
            }
            var from = figure.AtRest(c) + c.Normal * 0.02f;
            var key = ((int)(from.X * 500), (int)(from.Y * 500), (int)(from.Z * 500), (int)(c.Normal.X * 20), (int)(c.Normal.Y * 20), (int)(c.Normal.Z * 20));
            if (!known.TryGetValue(key, out float openness))
            {
                near.Clear();
                foreach (ref readonly var f in CollectionsMarshal.AsSpan(faces))
                    if ((f.Middle - from).LengthSquared() < (reach + f.Radius) * (reach + f.Radius)) near.Add(f);
                known[key] = openness = See(from, c.Normal, reach, CollectionsMarshal.AsSpan(near));
            }
            c.Openness = openness;
        }
    }

    private static float See(Vec3 from, Vec3 normal, float reach, ReadOnlySpan<Occluder> near)
    {
        float free = 0, all = 0;
        foreach (var direction in Directions)
        {
            float weight = Vec3.Dot(direction, normal);
            if (weight <= 0.05f) continue;
            all += weight;
            float length = direction.Y < -0.01f ? Math.Clamp(-from.Y / direction.Y, 0, reach) : reach;
            foreach (ref readonly var face in near) length = Math.Min(length, Hit(from, direction, face));
            free += weight * length / reach;
        }
        return all > 0 ? free / all : 1;
    }

    /// <summary>Where a ray meets a triangle, or infinity.</summary>
    private static float Hit(Vec3 from, Vec3 direction, in Occluder face)
    {
        var across = Vec3.Cross(direction, face.SideC);
        float det = Vec3.Dot(face.SideB, across);
        if (MathF.Abs(det) < 1e-7f) return float.PositiveInfinity;
        var offset = from - face.Corner;
        float u = Vec3.Dot(offset, across) / det;
        if (u < 0 || u > 1) return float.PositiveInfinity;
        var q = Vec3.Cross(offset, face.SideB);
        float v = Vec3.Dot(direction, q) / det;
        if (v < 0 || u + v > 1) return float.PositiveInfinity;
        float distance = Vec3.Dot(face.SideC, q) / det;
        return distance > 0.001f ? distance : float.PositiveInfinity;
    }
}
