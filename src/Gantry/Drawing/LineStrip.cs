/*
 * Turns a row of points into quads that face the camera. Setting Count makes room first; then the
 * indexer or SetPoints fills the points, both limited to that count. On drawing, AddTo walks the
 * points once, widens each into a left and a right corner, and joins them to the pair kept from
 * the point before.
 */
namespace Gantry;

/// <summary>A band through points that always faces the camera.</summary>
public sealed class LineStrip : Drawable
{
    private Vec3[] points = new Vec3[2];
    private int count;

    /// <summary>New points stand at the origin until they are set.</summary>
    public int Count
    {
        get => count;
        set
        {
            // Growing at least doubles the array, so that adding points one by one doesn't copy
            // them each time.
            if (value > points.Length)
                Array.Resize(ref points, Math.Max(value, points.Length * 2));
            // A smaller Count leaves old points in the array. Going from 5 to 2 and then to 4
            // clears places 2 and 3 here.
            if (value > count)
                Array.Clear(points, count, value - count);
            count = Math.Max(0, value);
        }
    }

    [Authored]
    public float StartWidth { get; set; } = 1;

    [Authored]
    public float EndWidth { get; set; } = 1;

    [Authored]
    public Color StartColor { get; set; } = Color.White;

    [Authored]
    public Color EndColor { get; set; } = Color.White;

    [Authored]
    public bool WorldSpace { get; set; } = true;

    public Vec3 this[int index]
    {
        get => index >= 0 && index < count ? points[index] : throw new ArgumentOutOfRangeException(nameof(index));
        set
        {
            if (index < 0 || index >= count)
                throw new ArgumentOutOfRangeException(nameof(index), $"The line has {count} points; set Count first.");
            points[index] = value;
        }
    }

    /// <summary>Sets the points from the first one on. Values beyond <see cref="Count"/> are ignored.</summary>
    public void SetPoints(ReadOnlySpan<Vec3> values) => values[..Math.Min(count, values.Length)].CopyTo(points);

    /// <summary>Adds one quad between each two points. Neighbouring quads share their corners, so that bends have no gaps.</summary>
    internal void AddTo(QuadSheet sheet, Vec3 eye)
    {
        if (count < 2)
            return;
        Vec3 lastLeft = default;
        Vec3 lastRight = default;
        uint lastColor = 0;
        for (int i = 0; i < count; i++)
        {
            float share = (float)i / (count - 1);
            Vec3 here = PointAt(i);
            // The direction runs from the point before to the point after, so that the edge at a
            // bend suits both segments; each end uses its single segment.
            Vec3 along = PointAt(Math.Min(i + 1, count - 1)) - PointAt(Math.Max(i - 1, 0));
            Vec3 across = Vec3.Cross(along, here - eye);
            // When points coincide or the line runs straight at the eye, the cross product is
            // almost zero and has no usable direction, so the band gets no width there.
            across =
                across.LengthSquared() < 1e-10f ? Vec3.Zero : Vec3.Normalize(across) * (StartWidth + (EndWidth - StartWidth) * share) / 2;
            Color c = Color.Mix(StartColor, EndColor, share);
            uint color = Drawing.SolidCorner.Pack(c.R * c.A, c.G * c.A, c.B * c.A, c.A);
            Vec3 left = here - across;
            Vec3 right = here + across;
            if (i > 0)
            {
                // With 3 points, the quads span 0 to 0.5 and 0.5 to 1 along the texture.
                float before = (i - 1f) / (count - 1);
                Span<QuadCorner> corners = sheet.Take(4);
                corners[0] = new QuadCorner(lastLeft, new Vec2(before, 1), lastColor);
                corners[1] = new QuadCorner(lastRight, new Vec2(before, 0), lastColor);
                corners[2] = new QuadCorner(right, new Vec2(share, 0), color);
                corners[3] = new QuadCorner(left, new Vec2(share, 1), color);
            }
            (lastLeft, lastRight, lastColor) = (left, right, color);
        }
    }

    private Vec3 PointAt(int index) => WorldSpace ? points[index] : Transform.ToWorld(points[index]);
}
