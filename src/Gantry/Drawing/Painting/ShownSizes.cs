using System;

namespace Gantry.Drawing;

/// <summary>
/// Works out for large quads which of its smaller copies a picture is shown from. The shader does so by itself for each pixel,
/// which takes half as long again when the processor draws, and most pixels of an interface lie in a few backgrounds.
/// </summary>
internal readonly struct ShownSizes(in Mat4 toPicture, Vec2 pixels)
{
    /// <summary>Square pixels from which on a quad is worth a call of its own.</summary>
    private const float Large = 50000;

    private readonly Vec2 perUnit = new Vec2(toPicture.M11, toPicture.M22) * pixels / 2;

    /// <summary>A turned camera is left to the shader.</summary>
    private readonly bool isStraight = toPicture.M12 == 0 && toPicture.M21 == 0;

    /// <returns>How many quads from the first on can be drawn together.</returns>
    /// <param name="copy">The copy they need; null = each its own.</param>
    public int CountAlike(ReadOnlySpan<QuadCorner> corners, Texture? picture, out float? copy)
    {
        int count = corners.Length / 4;
        copy = null;
        if (picture is not { Shrinks: true } || !isStraight)
            return count;
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<QuadCorner> quad = corners[(i * 4)..];
            Vec2 up = Across(quad[0].Position, quad[1].Position), right = Across(quad[0].Position, quad[3].Position);
            float area = right.X * up.Y - right.Y * up.X;
            if (MathF.Abs(area) < Large)
                continue;
            if (i > 0)
                return i;
            // picture points from one pixel to the next, to the right and up, as in the shader
            Vec2 size = new(picture.Width, picture.Height), spotUp = (quad[1].Uv - quad[0].Uv) * size, spotRight = (quad[3].Uv - quad[0].Uv) * size;
            Vec2 perRight = (spotRight * up.Y - spotUp * right.Y) / area, perUp = (spotUp * right.X - spotRight * up.X) / area;
            copy = 0.5f * MathF.Log2(MathF.Max(MathF.Min(perRight.LengthSquared(), perUp.LengthSquared()), 1)) - 0.5f;
            return 1;
        }
        return count;
    }

    private Vec2 Across(Vec3 from, Vec3 to) => new Vec2(to.X - from.X, to.Y - from.Y) * perUnit;
}
