using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Calculates which mipmap of its texture each quad is shown with. With a graphics chip the shader does that for each pixel, which would
/// take too long on the processor.
/// </summary>
internal readonly struct ShownSizes(Mat4 toPicture, Vec2 screen, IGraphicsDevice device)
{
    /// <summary>
    /// Counts the quads from the first one on that are shown with the same mipmap and can be drawn together. Each quad gets the mipmap for
    /// its own size, so that a picture doesn't change when its neighbours move.
    /// </summary>
    /// <returns>The number of these quads.</returns>
    /// <param name="copy">Their mipmap; null with a graphics chip, and for textures without mipmaps.</param>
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

    /// <summary>The mipmap of one quad, calculated like copyFor in quad.frag. null for quads that are too small to be seen.</summary>
    private float? CopyOf(ReadOnlySpan<QuadCorner> quad, Vec2 picture)
    {
        Vec2 first = Shown(quad[0].Position);
        Vec2 up = Shown(quad[1].Position) - first;
        Vec2 right = Shown(quad[3].Position) - first;
        float area = right.X * up.Y - right.Y * up.X;
        if (!(MathF.Abs(area) > 0.5f))
            return null;
        Vec2 spotUp = (quad[1].Uv - quad[0].Uv) * picture;
        Vec2 spotRight = (quad[3].Uv - quad[0].Uv) * picture;
        // texels from one pixel of the screen to the next, to the right and up
        Vec2 perRight = (spotRight * up.Y - spotUp * right.Y) / area;
        Vec2 perUp = (spotUp * right.X - spotRight * up.X) / area;
        float least = MathF.Max(MathF.Min(perRight.LengthSquared(), perUp.LengthSquared()), 1);
        return MathF.Round(MathF.Max(0.5f * MathF.Log2(least) - 0.5f, 0));
    }

    private Vec2 Shown(Vec3 place)
    {
        Vec4 at = Vec4.Transform(new Vec4(place, 1), toPicture);
        return new Vec2(at.X, at.Y) / MathF.Max(at.W, 0.001f) * screen / 2;
    }
}
