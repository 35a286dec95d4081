using System.Runtime.InteropServices;

namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// Removes faces that are never visible, because they lie within another shape of the same part, such as the inner half of each bead on a
/// belt.
/// </summary>
internal static class Hidden
{
    /// <summary>
    /// The direction of the rays with which <see cref="IsWithin"/> tests a corner. Hardly any face runs along this odd direction, so rays
    /// rarely just graze a face.
    /// </summary>
    private static readonly Vec3 Ray = Vec3.Normalize(new Vec3(0.5381f, 0.6273f, 0.5629f));

    /// <summary>
    /// Before a corner is tested, it is moved by this distance along <see cref="Corner.Outwards"/>, in units of the recipe. So faces on the
    /// surface of another shape stay if they look away from it.
    /// </summary>
    private const float Deep = 0.002f;

    /// <summary>One shape: its corners from <c>First</c> to before <c>End</c>, and the box around them.</summary>
    private sealed class Block
    {
        public int First;
        public int End;
        public int Part;
        public Vec3 Min = new(float.PositiveInfinity);
        public Vec3 Max = new(float.NegativeInfinity);
        public bool IsClosed;
    }

    /// <param name="starts">The first corner of each shape, in order.</param>
    public static void Remove(List<Corner> corners, List<int> starts)
    {
        Span<Corner> all = CollectionsMarshal.AsSpan(corners);
        List<Block> blocks = [];
        for (int i = 0; i < starts.Count; i++)
        {
            int end = i + 1 < starts.Count ? starts[i + 1] : all.Length;
            if (starts[i] < end && !all[starts[i]].Mark)
                blocks.Add(BlockOf(all, starts[i], end));
        }
        bool[] hidden = new bool[all.Length / 3];
        foreach (Block block in blocks)
        foreach (Block other in blocks)
        {
            if (other == block || other.Part != block.Part || !other.IsClosed || !Overlap(block, other))
                continue;
            for (int i = block.First; i < block.End; i += 3)
                hidden[i / 3] = hidden[i / 3] || IsFaceWithin(other, all, i);
        }
        int kept = 0;
        for (int i = 0; i < all.Length; i++)
            if (!hidden[i / 3])
                all[kept++] = all[i];
        corners.RemoveRange(kept, corners.Count - kept);
    }

    private static Block BlockOf(ReadOnlySpan<Corner> all, int first, int end)
    {
        Block block = new()
        {
            First = first,
            End = end,
            Part = all[first].Part,
        };
        // a shape is closed if each edge belongs to two faces that run along it in opposite directions
        Dictionary<((int, int, int), (int, int, int)), int> sides = [];
        for (int i = first; i < end; i++)
        {
            (block.Min, block.Max) = (Vec3.Min(block.Min, all[i].Place), Vec3.Max(block.Max, all[i].Place));
            (int, int, int) from = Spot(all[i].Place);
            (int, int, int) to = Spot(all[i % 3 == 2 ? i - 2 : i + 1].Place);
            if (from == to)
                continue;
            bool isForth = from.CompareTo(to) < 0;
            ((int, int, int), (int, int, int)) side = isForth ? (from, to) : (to, from);
            sides[side] = sides.GetValueOrDefault(side) + (isForth ? 1 : -1);
        }
        block.IsClosed = sides.Values.All(static sum => sum == 0);
        return block;
    }

    private static (int, int, int) Spot(Vec3 place) =>
        ((int)MathF.Round(place.X * 4000), (int)MathF.Round(place.Y * 4000), (int)MathF.Round(place.Z * 4000));

    private static bool Overlap(Block a, Block b) =>
        a.Min.X < b.Max.X && a.Min.Y < b.Max.Y && a.Min.Z < b.Max.Z && b.Min.X < a.Max.X && b.Min.Y < a.Max.Y && b.Min.Z < a.Max.Z;

    private static bool IsFaceWithin(Block block, ReadOnlySpan<Corner> all, int first) =>
        IsWithin(block, all, all[first]) && IsWithin(block, all, all[first + 1]) && IsWithin(block, all, all[first + 2]);

    /// <summary>Whether a corner lies within the shape. A ray that starts within the shape leaves it once more than it enters it.</summary>
    private static bool IsWithin(Block block, ReadOnlySpan<Corner> all, in Corner corner)
    {
        Vec3 from = corner.Place + corner.Outwards * Deep;
        if (
            from.X <= block.Min.X
            || from.Y <= block.Min.Y
            || from.Z <= block.Min.Z
            || from.X >= block.Max.X
            || from.Y >= block.Max.Y
            || from.Z >= block.Max.Z
        )
            return false;
        int left = 0;
        for (int i = block.First; i < block.End; i += 3)
        {
            Vec3 a = all[i].Place;
            Vec3 sideB = all[i + 1].Place - a;
            Vec3 sideC = all[i + 2].Place - a;
            Vec3 across = Vec3.Cross(Ray, sideC);
            float size = Vec3.Dot(sideB, across);
            if (size == 0)
                continue;
            Vec3 off = from - a;
            float u = Vec3.Dot(off, across) / size;
            if (u is < 0 or > 1)
                continue;
            Vec3 turned = Vec3.Cross(off, sideB);
            float v = Vec3.Dot(Ray, turned) / size;
            if (v >= 0 && u + v <= 1 && Vec3.Dot(sideC, turned) / size > 0)
                left += size > 0 ? 1 : -1;
        }
        return left != 0;
    }
}
