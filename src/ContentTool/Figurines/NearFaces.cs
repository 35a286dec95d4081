using System;
using System.Numerics;

namespace RuneClash.ContentTool.Figurines;

/// <summary>The triangles round one corner, laid out so that a ray meets several with each step. Nearly all of packing's time is spent here.</summary>
internal sealed class NearFaces
{
    private static readonly int Wide = Vector<float>.Count;

    /// <summary>x, y and z of a corner and of the two sides that leave it.</summary>
    private readonly float[][] _rows = new float[9][];
    private int _count;

    public NearFaces() => Array.Fill(_rows, []);

    public void Clear() => _count = 0;

    public void Add(Vec3 corner, Vec3 sideB, Vec3 sideC)
    {
        if (_count + Wide > _rows[0].Length)
            for (int i = 0; i < 9; i++) Array.Resize(ref _rows[i], (_count + Wide) * 2);
        (_rows[0][_count], _rows[1][_count], _rows[2][_count]) = (corner.X, corner.Y, corner.Z);
        (_rows[3][_count], _rows[4][_count], _rows[5][_count]) = (sideB.X, sideB.Y, sideB.Z);
        (_rows[6][_count], _rows[7][_count], _rows[8][_count]) = (sideC.X, sideC.Y, sideC.Z);
        _count++;
        // what is left of the last step are faces without size, which no ray meets
        for (int i = 3; i < 9; i++) _rows[i].AsSpan(_count, Wide - 1).Clear();
    }

    /// <summary>How far a ray gets, at most <paramref name="length"/>.</summary>
    public float FreeWay(Vec3 from, Vec3 direction, float length)
    {
        Vector<float> dx = new(direction.X), dy = new(direction.Y), dz = new(direction.Z), fx = new(from.X), fy = new(from.Y), fz = new(from.Z);
        Vector<float> one = Vector<float>.One, none = Vector<float>.Zero, flat = new(1e-7f), touching = new(0.001f), free = new(length);
        for (int i = 0; i < _count; i += Wide)
        {
            Vector<float> bx = new(_rows[3], i), by = new(_rows[4], i), bz = new(_rows[5], i), cx = new(_rows[6], i), cy = new(_rows[7], i), cz = new(_rows[8], i);
            Vector<float> hx = dy * cz - dz * cy, hy = dz * cx - dx * cz, hz = dx * cy - dy * cx;
            var det = bx * hx + by * hy + bz * hz;
            var hits = Vector.GreaterThan(Vector.Abs(det), flat);
            if (Vector.EqualsAll(hits, Vector<int>.Zero)) continue;
            var share = one / Vector.ConditionalSelect(hits, det, one);
            Vector<float> sx = fx - new Vector<float>(_rows[0], i), sy = fy - new Vector<float>(_rows[1], i), sz = fz - new Vector<float>(_rows[2], i);
            var u = (sx * hx + sy * hy + sz * hz) * share;
            Vector<float> qx = sy * bz - sz * by, qy = sz * bx - sx * bz, qz = sx * by - sy * bx;
            var v = (dx * qx + dy * qy + dz * qz) * share;
            var way = (cx * qx + cy * qy + cz * qz) * share;
            hits &= Vector.GreaterThanOrEqual(u, none) & Vector.GreaterThanOrEqual(v, none) & Vector.LessThanOrEqual(u + v, one) & Vector.GreaterThan(way, touching);
            free = Vector.ConditionalSelect(hits, Vector.Min(free, way), free);
        }
        float least = length;
        for (int i = 0; i < Wide; i++) least = MathF.Min(least, free[i]);
        return least;
    }
}
