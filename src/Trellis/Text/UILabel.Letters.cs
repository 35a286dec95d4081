using Gantry;

namespace Trellis;

// Draws the letters so that they match the pixels of the screen exactly while the label rests.
public partial class UILabel
{
    /// <summary>Number of frames without movement after which the letters are drawn in their exact size.</summary>
    private const int RestTime = 3;

    /// <summary>A resting label is drawn again if its size has changed by more than this share.</summary>
    private const float SameSize = 0.002f;

    // While the label moves or grows, its letters are stretched or shrunk up to these factors before they are drawn again.
    private const float MostStretched = 1.6f;
    private const float MostShrunk = 0.4f;

    /// <summary>Maximum type size in pixels in which letters are drawn. Larger text is scaled up.</summary>
    private const float LargestType = 600;

    private GlyphPage? page;

    /// <summary>The density for which the letters were drawn, in pixels per unit of this object.</summary>
    private float drawnDensity;

    /// <summary>Position (x, y) and density (z) in the last frame.</summary>
    private Vec3 lastPlace;
    private int restedFrames;

    protected override Texture? ShownTexture => page?.Texture;

    protected override Material? PictureMaterial => page?.Material;

    internal override bool IsSharp => restedFrames > 0;

    /// <summary>
    /// Whether the letters were drawn for another size or on a deleted page. While the label moves or grows, small differences in size
    /// don't matter.
    /// </summary>
    internal override bool IsOutdated()
    {
        page?.See();
        ref readonly Mat4 matrix = ref Transform.Matrix;
        float density = Density();
        Vec3 place = new(matrix.M41, matrix.M42, density);
        restedFrames = place == lastPlace ? restedFrames + 1 : 0;
        lastPlace = place;
        if (page is { IsGone: true })
            return true;
        float change = density / drawnDensity;
        return restedFrames >= RestTime ? MathF.Abs(change - 1) > SameSize : change is > MostStretched or < MostShrunk;
    }

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        Measure();
        drawnDensity = Density();
        // Until the label rests, round its scale to quarters, because the letters of each size take room on a `GlyphPage`.
        if (restedFrames < RestTime)
            drawnDensity = MathF.Max(1, MathF.Round(drawnDensity / ScreenDensity * 4)) / 4 * ScreenDensity;
        page = GlyphPage.Newest;
        if (TryFill(vertices, uvs, colors))
            return;
        // The page is full. All letters of a label must be on the same page, so begin a new one.
        page = GlyphPage.Add();
        TryFill(vertices, uvs, colors);
    }

    /// <summary>Pixels per layout unit.</summary>
    private float ScreenDensity => Display.Height / (root?.activeHeight ?? 900);

    private float Density()
    {
        ref readonly Mat4 matrix = ref Transform.Matrix;
        float scale = MathF.Sqrt(matrix.M21 * matrix.M21 + matrix.M22 * matrix.M22);
        return MathF.Min((scale > 0.01f ? scale : 1) * ScreenDensity, LargestType / usedSize);
    }

    private bool TryFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        vertices.Clear();
        uvs.Clear();
        colors.Clear();
        float size = usedSize * drawnDensity;
        LetterWriter under = new(page!, drawnDensity, size, vertices, uvs, colors) { Rim = ownOutline * drawnDensity };
        // From back to front: the shadow, the outline, the letters.
        if (ownShadow > 0)
            Write(ref under, -ownShadow, ownOutlineColor);
        if (ownOutline > 0)
            Write(ref under, 0, ownOutlineColor);
        LetterWriter letters = new(page!, drawnDensity, size, vertices, uvs, colors);
        if (hasGradient)
        {
            letters.Shaded = Font.CapHeight * size;
            letters.Top = top;
            letters.Bottom = bottom;
        }
        Write(ref letters, 0, null);
        return under.IsWhole && letters.IsWhole;
    }

    /// <param name="only">Colour of all letters. null = the colours of the text.</param>
    private void Write(ref LetterWriter to, float raised, Color? only)
    {
        int tag = 0;
        Color color = only ?? Tint;
        for (int line = 0; line < shownLines; line++)
        {
            to.Pen = LineStart(line) * drawnDensity;
            to.Baseline = MathF.Round((Baseline(line) + raised) * drawnDensity);
            TextLines.Line own = lines.All[line];
            for (int i = own.From; i < own.To && i < cutAt; i++)
            {
                Cluster cluster = shaped.Clusters[i];
                if (shown >= 0 && cluster.Start >= shown)
                    return;
                for (; tag < marked.Colors.Count && marked.Colors[tag].From <= cluster.Start; tag++)
                    color = only ?? marked.Colors[tag].Color ?? Tint;
                to.Add(shaped, cluster, color);
            }
            if (dots is not null && line == shownLines - 1)
                foreach (Cluster dot in dots.Clusters)
                    to.Add(dots, dot, color);
        }
    }
}
