using Gantry;

namespace Trellis;

/// <summary>
/// The quads of one widget in its own space. They are stored in the format in which <see cref="SheetWriter"/> copies them in each frame.
/// </summary>
internal sealed class Filling
{
    // Widgets are filled one after the other, so they can share these lists.
    private static readonly List<Vec3> SharedVertices = [];
    private static readonly List<Vec2> SharedUvs = [];
    private static readonly List<Color> SharedColors = [];

    private QuadCorner[] corners = [];

    public bool IsStale { get; set; } = true;

    /// <summary>Number of corners, four for each quad.</summary>
    public int Count { get; private set; }

    public ReadOnlySpan<QuadCorner> Corners => corners.AsSpan(0, Count);

    /// <summary>The bounds of all corners.</summary>
    public Vec2 Min { get; private set; }
    public Vec2 Max { get; private set; }

    public List<Vec3> Vertices => SharedVertices;
    public List<Vec2> Uvs => SharedUvs;
    public List<Color> Colors => SharedColors;

    public void Begin()
    {
        IsStale = false;
        SharedVertices.Clear();
        SharedUvs.Clear();
        SharedColors.Clear();
    }

    public void End()
    {
        Count = Math.Min(SharedVertices.Count, Math.Min(SharedUvs.Count, SharedColors.Count)) / 4 * 4;
        if (corners.Length < Count)
            corners = new QuadCorner[Count];
        Vec2 min = new(float.MaxValue);
        Vec2 max = new(float.MinValue);
        for (int i = 0; i < Count; i++)
        {
            Vec3 place = SharedVertices[i];
            corners[i] = new(place, SharedUvs[i], Pack(SharedColors[i]));
            min = Vec2.Min(min, new(place.X, place.Y));
            max = Vec2.Max(max, new(place.X, place.Y));
        }
        (Min, Max) = (min, max);
    }

    /// <summary>
    /// Converts a colour to four bytes, with red in the lowest one and alpha in the highest one. Red, green and blue are multiplied by
    /// alpha.
    /// </summary>
    public static uint Pack(Color color)
    {
        float alpha = float.Clamp(color.A, 0, 1);
        return Byte(color.R * alpha) | Byte(color.G * alpha) << 8 | Byte(color.B * alpha) << 16 | Byte(alpha) << 24;
    }

    private static uint Byte(float value) => (uint)(float.Clamp(value, 0, 1) * 255 + 0.5f);
}
