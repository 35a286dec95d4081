using System.Numerics;

namespace RuneClash.ContentTool.Figurines;

/// <summary>The triangles round one corner, laid out so that a ray meets several with each step. Nearly all of packing's time is spent here.</summary>
internal sealed class NearFaces
{
    private static readonly int Wide = Vector<float>.Count;

    /// <summary>x, y and z of a corner and of the two sides that leave it.</summary>
    private readonly float[][] rows = new float[9][];
    private int count;

    public NearFaces() => Array.Fill(rows, []);

    public void Clear() => count = 0;

    public void Add(Vec3 corner, Vec3 sideB, Vec3 sideC)
    {
        if (count + Wide > rows[0].Length)
            for (int i = 0; i < 9; i++)
                Array.Resize(ref rows[i], (count + Wide) * 2);
        (rows[0][count], rows[1][count], rows[2][count]) = (corner.X, corner.Y, corner.Z);
        (rows[3][count], rows[4][count], rows[5][count]) = (sideB.X, sideB.Y, sideB.Z);
        (rows[6][count], rows[7][count], rows[8][count]) = (sideC.X, sideC.Y, sideC.Z);
        count++;
        // what is left of the last step are faces without size, which no ray meets
        for (int i = 3; i < 9; i++)
            rows[i].AsSpan(count, Wide - 1).Clear();
    }

    /// <summary>How far a ray gets, at most <paramref name="length"/>.</summary>
    public float FreeWay(Vec3 from, Vec3 direction, float length)
    {
        Vector<float> dx = new(direction.X), dy = new(direction.Y), dz = new(direction.Z), fx = new(from.X), fy = new(from.Y), fz = new(from.Z);
        Vector<float> one = Vector<float>.One, none = Vector<float>.Zero, flat = new(1e-7f), touching = new(0.001f), free = new(length);
        for (int i = 0; i < count; i += Wide)
        {
            Vector<float> bx = new(rows[3], i), by = new(rows[4], i), bz = new(rows[5], i), cx = new(rows[6], i), cy = new(rows[7], i), cz = new(rows[8], i);
            Vector<float> hx = dy * cz - dz * cy, hy = dz * cx - dx * cz, hz = dx * cy - dy * cx;
            Vector<float> det = bx * hx + by * hy + bz * hz;
            Vector<int> hits = Vector.GreaterThan(Vector.Abs(det), flat);
            if (Vector.EqualsAll(hits, Vector<int>.Zero))
                continue;
            Vector<float> share = one / Vector.ConditionalSelect(hits, det, one);
            Vector<float> sx = fx - new Vector<float>(rows[0], i), sy = fy - new Vector<float>(rows[1], i), sz = fz - new Vector<float>(rows[2], i);
            Vector<float> u = (sx * hx + sy * hy + sz * hz) * share;
            Vector<float> qx = sy * bz - sz * by, qy = sz * bx - sx * bz, qz = sx * by - sy * bx;
            Vector<float> v = (dx * qx + dy * qy + dz * qz) * share;
            Vector<float> way = (cx * qx + cy * qy + cz * qz) * share;
            hits &= Vector.GreaterThanOrEqual(u, none) & Vector.GreaterThanOrEqual(v, none) & Vector.LessThanOrEqual(u + v, one) & Vector.GreaterThan(way, touching);
            free = Vector.ConditionalSelect(hits, Vector.Min(free, way), free);
        }
        float least = length;
        for (int i = 0; i < Wide; i++)
            least = MathF.Min(least, free[i]);
        return least;
    }
}
