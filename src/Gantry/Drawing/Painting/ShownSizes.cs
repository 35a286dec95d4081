using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Works out which of its smaller copies a picture is shown from. A graphics chip finds out by itself for each pixel;
/// the processor takes more than twice as long when it must.
/// </summary>
internal readonly struct ShownSizes(Mat4 toPicture, Vec2 screen, IGraphicsDevice device)
{
    /// <summary>Each is shown from its own copy, whatever stands beside it: else it would get softer or sharper when its neighbours move.</summary>
    /// <returns>How many quads from the first on can be drawn together.</returns>
    /// <param name="copy">The copy they need; null = each its own.</param>
    public int CountAlike(ReadOnlySpan<QuadCorner> corners, Texture? picture, out float? copy)
    {
        int count = corners.Length / 4;
        copy = null;
        if (!device.IsSoftware || picture is not { Shrinks: true })
            return count;
        Vec2 size = picture.SizeOn(device);
        for (int i = 0; i < count; i++)
        {
            if (CopyOf(corners[(i * 4)..], size) is not { } wanted)
                continue;
            copy ??= wanted;
            if (wanted != copy)
                return i;
        }
        copy ??= 0;
        return count;
    }

    /// <summary>As in the shader. None for quads of which nothing is seen.</summary>
    private float? CopyOf(ReadOnlySpan<QuadCorner> quad, Vec2 picture)
    {
        Vec2 first = Shown(quad[0].Position);
        Vec2 up = Shown(quad[1].Position) - first;
        Vec2 right = Shown(quad[3].Position) - first;
        float area = right.X * up.Y - right.Y * up.X;
        if (!(MathF.Abs(area) > 0.5f))
            return null;
        // picture points from one pixel to the next, to the right and up
        Vec2 spotUp = (quad[1].Uv - quad[0].Uv) * picture;
        Vec2 spotRight = (quad[3].Uv - quad[0].Uv) * picture;
        Vec2 perRight = (spotRight * up.Y - spotUp * right.Y) / area;
        Vec2 perUp = (spotUp * right.X - spotRight * up.X) / area;
        return MathF.Round(
            MathF.Max(0.5f * MathF.Log2(MathF.Max(MathF.Min(perRight.LengthSquared(), perUp.LengthSquared()), 1)) - 0.5f, 0)
        );
    }

    private Vec2 Shown(Vec3 place)
    {
        Vec4 at = Vec4.Transform(new Vec4(place, 1), toPicture);
        return new Vec2(at.X, at.Y) / MathF.Max(at.W, 0.001f) * screen / 2;
    }
}
