using Gantry;

namespace Trellis;

/// <summary>
/// Writes pictures, or parts of them, as quads. The parameters for areas hold the left, bottom, right and top edge. The parameters for
/// pictures hold u and v of the top left corner, the width and the height, as shares of the texture. The colour changes from
/// <paramref name="bottom"/> to <paramref name="top"/> over the height of the area <paramref name="whole"/>.
/// </summary>
internal readonly ref struct QuadList(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors, Vec4 whole, Color top, Color bottom)
{
    /// <param name="shown">Everything outside of this area is cut off.</param>
    public void Add(Vec4 area, Vec4 picture, Vec4 shown)
    {
        float wide = area.Z - area.X;
        float high = area.W - area.Y;
        Vec4 cut = new(MathF.Max(area.X, shown.X), MathF.Max(area.Y, shown.Y), MathF.Min(area.Z, shown.Z), MathF.Min(area.W, shown.W));
        if (cut.X >= cut.Z || cut.Y >= cut.W)
            return;
        float left = picture.X + picture.Z * (cut.X - area.X) / wide;
        float right = picture.X + picture.Z * (cut.Z - area.X) / wide;
        float low = picture.Y + picture.W * (area.W - cut.Y) / high;
        float up = picture.Y + picture.W * (area.W - cut.W) / high;
        Corner(cut.X, cut.Y, left, low);
        Corner(cut.X, cut.W, left, up);
        Corner(cut.Z, cut.W, right, up);
        Corner(cut.Z, cut.Y, right, low);
    }

    /// <summary>
    /// Adds a sector that starts at the top. It grows counter-clockwise, or clockwise when <paramref name="isInverted"/>.
    /// </summary>
    public void AddRadial(Vec4 area, Vec4 picture, float amount, bool isInverted)
    {
        if (amount <= 0)
            return;
        // Eighths of a turn end at the corners or in the middle of a side, so each of them is a triangle. It repeats its last point,
        // because a quad has four.
        for (int piece = 0; piece < 8 && amount > piece / 8f; piece++)
        {
            Vec2 from = Rim(piece / 8f, isInverted);
            Vec2 to = Rim(MathF.Min(amount, (piece + 1) / 8f), isInverted);
            Point(area, picture, new(0.5f, 0.5f));
            Point(area, picture, from);
            Point(area, picture, to);
            Point(area, picture, to);
        }
        // A diagonal edge would look jagged, so it fades out over one unit.
        Vec2 size = new(area.Z - area.X, area.W - area.Y);
        Vec2 middle = new(0.5f, 0.5f);
        Vec2 end = Rim(amount, isInverted);
        Vec2 cut = (end - middle) * size;
        if (amount >= 1 || MathF.Min(MathF.Abs(cut.X), MathF.Abs(cut.Y)) < 0.1f)
            return;
        Vec2 beyond = (isInverted ? new Vec2(cut.Y, -cut.X) : new Vec2(-cut.Y, cut.X)) / cut.Length() / size;
        Point(area, picture, middle);
        Point(area, picture, end);
        Point(area, picture, end + beyond, 0);
        Point(area, picture, middle + beyond, 0);
    }

    /// <summary>
    /// Point on the edge of the unit square after <paramref name="share"/> of a full turn from the top. Counter-clockwise, or clockwise
    /// when <paramref name="isInverted"/>.
    /// </summary>
    private static Vec2 Rim(float share, bool isInverted)
    {
        (float sin, float cos) = MathF.SinCos(share * MathF.Tau);
        float reach = 0.5f / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new(0.5f + (isInverted ? sin : -sin) * reach, 0.5f + cos * reach);
    }

    private void Point(Vec4 area, Vec4 picture, Vec2 share, float alpha = 1) =>
        Corner(
            float.Lerp(area.X, area.Z, share.X),
            float.Lerp(area.Y, area.W, share.Y),
            picture.X + picture.Z * share.X,
            picture.Y + picture.W * (1 - share.Y),
            alpha
        );

    private void Corner(float x, float y, float u, float v, float alpha = 1)
    {
        Color color = top == bottom ? top : Color.Mix(bottom, top, (y - whole.Y) / MathF.Max(whole.W - whole.Y, 1e-3f));
        vertices.Add(new(x, y, 0));
        uvs.Add(new(u, v));
        colors.Add(color with { A = color.A * alpha });
    }
}
