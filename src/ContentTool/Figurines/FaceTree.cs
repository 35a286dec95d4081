using System.Numerics;
using System.Runtime.InteropServices;

namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// A tree of boxes with the triangles of a figure, so that a ray is tested only with triangles near its way. Several triangles are tested
/// at once by SIMD.
/// </summary>
internal sealed class FaceTree
{
    /// <summary>Makes the boxes larger, so that rounding errors can't make a ray miss the box of a triangle that it touches.</summary>
    private const float Margin = 0.001f;

    private const int MostDepth = 64;

    private static readonly int Wide = Vector<float>.Count;

    /// <summary>
    /// Nine arrays with x, y and z of a corner and of the two sides that start there. The triangles of a box are filled up to a whole
    /// vector by triangles without size, which no ray meets.
    /// </summary>
    private readonly float[][] rows;

    private readonly List<Box> boxes = [];
    private int count;

    /// <summary>A box that contains two boxes, or triangles if it is one of the smallest.</summary>
    /// <param name="Second">
    /// Index of the second box inside, or 0 if this box contains triangles. The first box inside comes directly after this one in the list.
    /// </param>
    /// <param name="Faces">Index of the first triangle.</param>
    private readonly record struct Box(Vec3 Least, Vec3 Most, int Second, int Faces);

    /// <summary>A triangle: one corner, and the two sides that start there.</summary>
    public readonly record struct Face(Vec3 Corner, Vec3 SideB, Vec3 SideC)
    {
        public Vec3 Least => Vec3.Min(Corner, Vec3.Min(Corner + SideB, Corner + SideC));

        public Vec3 Most => Vec3.Max(Corner, Vec3.Max(Corner + SideB, Corner + SideC));

        public Vec3 Middle => Corner + (SideB + SideC) / 3;
    }

    public FaceTree(List<Face> faces)
    {
        int room = (faces.Count / Wide + 1) * Wide;
        rows = [.. Enumerable.Range(0, 9).Select(_ => new float[room])];
        if (faces.Count > 0)
            Add(CollectionsMarshal.AsSpan(faces));
    }

    /// <summary>The distance that a ray covers before it meets a triangle, at most <paramref name="length"/>.</summary>
    public float FreeWay(Vec3 from, Vec3 direction, float length)
    {
        if (boxes.Count == 0)
            return length;
        Vec3 pace = new(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        ReadOnlySpan<Box> all = CollectionsMarshal.AsSpan(boxes);
        Span<int> open = stackalloc int[MostDepth];
        open[0] = 0;
        for (int left = 1; left > 0; )
        {
            int at = open[--left];
            ref readonly Box box = ref all[at];
            Vec3 one = (box.Least - from) * pace;
            Vec3 other = (box.Most - from) * pace;
            Vec3 near = Vec3.Min(one, other);
            Vec3 far = Vec3.Max(one, other);
            float entry = MathF.Max(0, MathF.Max(near.X, MathF.Max(near.Y, near.Z)));
            if (entry > length || entry > MathF.Min(far.X, MathF.Min(far.Y, far.Z)))
                continue;
            if (box.Second == 0)
            {
                length = Meet(box.Faces, from, direction, length);
                continue;
            }
            open[left++] = box.Second;
            open[left++] = at + 1;
        }
        return length;
    }

    private static float Inverse(float pace) => 1 / (MathF.Abs(pace) < 1e-9f ? 1e-9f : pace);

    private void Add(Span<Face> faces)
    {
        Vec3 least = faces[0].Least;
        Vec3 most = faces[0].Most;
        foreach (ref readonly Face face in faces)
            (least, most) = (Vec3.Min(least, face.Least), Vec3.Max(most, face.Most));
        int at = boxes.Count;
        boxes.Add(new Box(least - new Vec3(Margin), most + new Vec3(Margin), 0, count));
        if (faces.Length <= Wide)
        {
            for (int i = 0; i < faces.Length; i++)
            {
                Face face = faces[i];
                (rows[0][count + i], rows[1][count + i], rows[2][count + i]) = (face.Corner.X, face.Corner.Y, face.Corner.Z);
                (rows[3][count + i], rows[4][count + i], rows[5][count + i]) = (face.SideB.X, face.SideB.Y, face.SideB.Z);
                (rows[6][count + i], rows[7][count + i], rows[8][count + i]) = (face.SideC.X, face.SideC.Y, face.SideC.Z);
            }
            count += Wide;
            return;
        }
        Vec3 size = most - least;
        int longest = size.Y >= size.Z ? 1 : 2;
        if (size.X >= size.Y && size.X >= size.Z)
            longest = 0;
        faces.Sort((a, b) => a.Middle[longest].CompareTo(b.Middle[longest]));
        // The first half fills whole vectors. So only the last box of the tree can have a gap, and `rows` have room for only one.
        int half = (faces.Length / Wide + 1) / 2 * Wide;
        Add(faces[..half]);
        boxes[at] = boxes[at] with { Second = boxes.Count };
        Add(faces[half..]);
    }

    /// <summary>
    /// Tests a ray with all triangles of a box at once. Returns the distance to the nearest triangle that the ray meets, or
    /// <paramref name="length"/> if there is none before that. <paramref name="i"/> is the index of the first triangle.
    /// </summary>
    private float Meet(int i, Vec3 from, Vec3 direction, float length)
    {
        Vector<float> dx = new(direction.X);
        Vector<float> dy = new(direction.Y);
        Vector<float> dz = new(direction.Z);
        Vector<float> one = Vector<float>.One;
        Vector<float> none = Vector<float>.Zero;
        Vector<float> flat = new(1e-7f);
        Vector<float> touching = new(0.001f);
        Vector<float> free = new(length);
        Vector<float> bx = new(rows[3], i);
        Vector<float> by = new(rows[4], i);
        Vector<float> bz = new(rows[5], i);
        Vector<float> cx = new(rows[6], i);
        Vector<float> cy = new(rows[7], i);
        Vector<float> cz = new(rows[8], i);
        Vector<float> hx = dy * cz - dz * cy;
        Vector<float> hy = dz * cx - dx * cz;
        Vector<float> hz = dx * cy - dy * cx;
        Vector<float> det = bx * hx + by * hy + bz * hz;
        Vector<int> hits = Vector.GreaterThan(Vector.Abs(det), flat);
        Vector<float> share = one / Vector.ConditionalSelect(hits, det, one);
        Vector<float> sx = new Vector<float>(from.X) - new Vector<float>(rows[0], i);
        Vector<float> sy = new Vector<float>(from.Y) - new Vector<float>(rows[1], i);
        Vector<float> sz = new Vector<float>(from.Z) - new Vector<float>(rows[2], i);
        // The ray meets the plane of a triangle at the distance `way`, in the point Corner + u * SideB + v * SideC.
        Vector<float> u = (sx * hx + sy * hy + sz * hz) * share;
        Vector<float> qx = sy * bz - sz * by;
        Vector<float> qy = sz * bx - sx * bz;
        Vector<float> qz = sx * by - sy * bx;
        Vector<float> v = (dx * qx + dy * qy + dz * qz) * share;
        Vector<float> way = (cx * qx + cy * qy + cz * qz) * share;
        // The point must lie inside the triangle. A triangle that touches the start of the ray doesn't count.
        hits &=
            Vector.GreaterThanOrEqual(u, none)
            & Vector.GreaterThanOrEqual(v, none)
            & Vector.LessThanOrEqual(u + v, one)
            & Vector.GreaterThan(way, touching);
        if (Vector.EqualsAll(hits, Vector<int>.Zero))
            return length;
        free = Vector.ConditionalSelect(hits, Vector.Min(free, way), free);
        for (int lane = 0; lane < Wide; lane++)
            length = MathF.Min(length, free[lane]);
        return length;
    }
}
