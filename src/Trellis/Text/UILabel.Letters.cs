using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

// How the letters are drawn: in the very pixels of the screen.
public partial class UILabel
{
    private GlyphPages? page;
    private int seenGeneration = -1;

    /// <summary>Pixels of the screen for a unit of this object, as the letters were drawn.</summary>
    private float drawnDensity;
    private float lastX, lastY, lastScale;
    private int restedFrames;

    public override Texture? mainTexture => page?.Texture;

    protected override Material? PictureMaterial => page?.Material;

    internal override bool IsSharp => restedFrames > 0;

    /// <summary>Letters drawn for another size or on a page that is gone. What moves may be a little soft until it rests.</summary>
    internal override bool IsOutdated()
    {
        ref readonly Mat4 place = ref Transform.Matrix;
        bool rests = place.M41 == lastX && place.M42 == lastY && place.M22 == lastScale;
        (lastX, lastY, lastScale) = (place.M41, place.M42, place.M22);
        restedFrames = rests ? restedFrames + 1 : 0;
        if (seenGeneration != GlyphPages.Generation)
            return true;
        float wanted = Density(exactly: restedFrames > 2);
        return restedFrames > 2 ? MathF.Abs(wanted - drawnDensity) > 0.002f * wanted : wanted > drawnDensity * 1.6f || wanted < drawnDensity * 0.4f;
    }

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        Measure();
        seenGeneration = GlyphPages.Generation;
        drawnDensity = Density(exactly: restedFrames > 2);
        page = GlyphPages.Current;
        if (TryFill(vertices, uvs, colors))
            return;
        // All letters of a label stand on one page.
        page = GlyphPages.AddPage();
        TryFill(vertices, uvs, colors);
    }

    /// <summary>While something grows or shrinks, quarters of its size will do.</summary>
    private float Density(bool exactly)
    {
        float scale = MathF.Abs(Transform.Matrix.M22) is > 0.01f and var own ? own : 1;
        if (!exactly)
            scale = MathF.Max(1, MathF.Round(scale * 4 + 0.2f)) / 4;
        return scale * Display.Height / (root?.activeHeight ?? 900);
    }

    private bool TryFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        vertices.Clear();
        uvs.Clear();
        colors.Clear();
        bool isWhole = true;
        Color rim = ownOutlineColor;
        // From below: a shadow of the rim, the rim, the letters.
        if (ownShadow > 0)
            isWhole &= AddLetters(vertices, uvs, colors, ownOutline, -ownShadow, rim);
        if (ownOutline > 0)
            isWhole &= AddLetters(vertices, uvs, colors, ownOutline, 0, rim);
        return isWhole & AddLetters(vertices, uvs, colors, 0, 0, null);
    }

    private bool AddLetters(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors, float rim, float lowered, Color? only)
    {
        bool isWhole = true;
        float perEm = usedSize * drawnDensity;
        ushort size = (ushort)Math.Clamp(MathF.Round(perEm * 4), 4, 8000), wider = (ushort)MathF.Round(rim * drawnDensity * 4);
        int tag = 0;
        Color own = Tint;
        for (int line = 0; line < shownLines; line++)
        {
            TextLines.Line at = lines.All[line];
            float pen = LineStart(line) * drawnDensity;
            float baseline = MathF.Round((Baseline(line) + lowered) * drawnDensity);
            int to = Math.Min(at.To, cutAt);
            for (int i = at.From; i < to; i++)
            {
                Cluster cluster = shaped.Clusters[i];
                if (shown >= 0 && cluster.Start >= shown)
                    return isWhole;
                for (; tag < marked.Colors.Count && marked.Colors[tag].From <= cluster.Start; tag++)
                    own = marked.Colors[tag].Color ?? Tint;
                isWhole &= AddCluster(shaped, cluster, ref pen, baseline, new(perEm, size, wider), only ?? own, only is null, vertices, uvs, colors);
            }
            if (dots is null || line < shownLines - 1)
                continue;
            foreach (Cluster dot in dots.Clusters)
                isWhole &= AddCluster(dots, dot, ref pen, baseline, new(perEm, size, wider), only ?? own, only is null, vertices, uvs, colors);
        }
        return isWhole;
    }

    private readonly record struct Type(float PerEm, ushort Size, ushort Wider);

    private bool AddCluster(ShapedText from, in Cluster cluster, ref float pen, float baseline, Type type, Color color, bool shades, List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        bool isWhole = true;
        for (int i = 0; i < cluster.GlyphCount; i++)
        {
            ShapedGlyph glyph = from.Glyphs[cluster.FirstGlyph + i];
            float x = pen + glyph.X * type.PerEm;
            pen += glyph.Advance * type.PerEm;
            float whole = MathF.Floor(x + 0.125f);
            byte shift = (byte)Math.Clamp((int)((x + 0.125f - whole) * 4), 0, 3);
            if (!page!.TryGet(glyph.Face, new(glyph.Face.Number, glyph.Glyph, type.Size, type.Wider, shift), out GlyphSpot spot))
            {
                isWhole = false;
                continue;
            }
            if (spot.Width == 0)
                continue;
            float left = whole + spot.Left, up = baseline + MathF.Round(glyph.Y * type.PerEm) + spot.Top;
            AddQuad(left / drawnDensity, (up - spot.Height) / drawnDensity, (left + spot.Width) / drawnDensity, up / drawnDensity, spot, vertices, uvs);
            (Color low, Color high) = shades && hasGradient
                ? (color * Shade(up - spot.Height - baseline, type.PerEm), color * Shade(up - baseline, type.PerEm))
                : (color, color);
            colors.Add(low);
            colors.Add(high);
            colors.Add(high);
            colors.Add(low);
        }
        return isWhole;
    }

    /// <summary>From the baseline to the height of a capital.</summary>
    private Color Shade(float height, float perEm) => Color.Mix(bottom, top, height / (Font.CapHeight * perEm));

    private static void AddQuad(float left, float low, float right, float up, in GlyphSpot spot, List<Vec3> vertices, List<Vec2> uvs)
    {
        const float side = GlyphPages.Side;
        vertices.Add(new(left, low, 0));
        vertices.Add(new(left, up, 0));
        vertices.Add(new(right, up, 0));
        vertices.Add(new(right, low, 0));
        float u = spot.X / side, v = spot.Y / side, u2 = (spot.X + spot.Width) / side, v2 = (spot.Y + spot.Height) / side;
        uvs.Add(new(u, v2));
        uvs.Add(new(u, v));
        uvs.Add(new(u2, v));
        uvs.Add(new(u2, v2));
    }
}
