using Gantry;

namespace Trellis;

/// <summary>
/// Writes letters as quads at whole pixels. For letters that begin at a fraction of a pixel, the page has other pictures. All lengths are
/// in pixels.
/// </summary>
/// <param name="density">Pixels per unit of the label.</param>
/// <param name="size">Type size.</param>
internal ref struct LetterWriter(GlyphPage page, float density, float size, List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
{
    private readonly int steps = GlyphPage.StepsFor(size);

    /// <summary>Width of the outline around the letters.</summary>
    public float Rim;

    /// <summary>The x position at which the next letter begins.</summary>
    public float Pen;

    public float Baseline;

    /// <summary>
    /// Height of the colour gradient above the baseline, from <see cref="Bottom"/> to <see cref="Top"/>. 0 = no gradient.
    /// </summary>
    public float Shaded;
    public Color Top = Color.White;
    public Color Bottom = Color.White;

    /// <summary>false if the page had no room for a letter.</summary>
    public bool IsWhole { get; private set; } = true;

    public void Add(ShapedText text, in Cluster cluster, Color color)
    {
        for (int i = 0; i < cluster.GlyphCount; i++)
        {
            ShapedGlyph glyph = text.Glyphs[cluster.FirstGlyph + i];
            float at = MathF.Round((Pen + glyph.X * size) * steps) / steps;
            float whole = MathF.Floor(at);
            Pen += glyph.Advance * size;
            GlyphKey key = new(glyph.Face.Number, glyph.Glyph, Quarters(size), Quarters(Rim), (byte)((at - whole) * 4));
            if (!page.TryGet(glyph.Face, key, out GlyphSpot spot))
                IsWhole = false;
            else if (spot.Width > 0)
                Add(spot, whole + spot.Left, Baseline + MathF.Round(glyph.Y * size) + spot.Top, color);
        }
    }

    private static ushort Quarters(float length) => (ushort)Math.Clamp(MathF.Round(length * 4), 0, 8000);

    private readonly void Add(in GlyphSpot spot, float left, float up, Color color)
    {
        float right = left + spot.Width;
        float low = up - spot.Height;
        vertices.Add(new(left / density, low / density, 0));
        vertices.Add(new(left / density, up / density, 0));
        vertices.Add(new(right / density, up / density, 0));
        vertices.Add(new(right / density, low / density, 0));
        const float side = GlyphPage.Side;
        float u = spot.X / side;
        float v = spot.Y / side;
        float u2 = (spot.X + spot.Width) / side;
        float v2 = (spot.Y + spot.Height) / side;
        uvs.Add(new(u, v2));
        uvs.Add(new(u, v));
        uvs.Add(new(u2, v));
        uvs.Add(new(u2, v2));
        Color lower = color * Shade(low);
        Color upper = color * Shade(up);
        colors.Add(lower);
        colors.Add(upper);
        colors.Add(upper);
        colors.Add(lower);
    }

    private readonly Color Shade(float height) => Shaded > 0 ? Color.Mix(Bottom, Top, (height - Baseline) / Shaded) : Color.White;
}
