using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Copies pictures to a target: the scenery below the figures, and the finished world.</summary>
internal sealed class ScreenPainter
{
    private readonly IGraphicsDevice device;
    private readonly int cover;
    private readonly ShaderProgram dim;
    private readonly ShaderProgram lay;
    private readonly ShaderProgram layDarkened;
    private readonly ShaderProgram again;
    private readonly (int Depth, int Moving, int ToWorld, int ToLight, int Sheet) atDim;

    /// <summary>
    /// Variants of the shader for the last pass, which copies the finished world to the window or a texture. Indexed by
    /// <see cref="VariantFor"/>.
    /// </summary>
    private readonly ShaderProgram[] finishes;

    /// <summary>The same variants with smooth edges.</summary>
    private readonly ShaderProgram[] softFinishes;

    private ShaderProgram? lensFinish;

    public ScreenPainter(IGraphicsDevice device)
    {
        this.device = device;
        cover = device.MakeMesh(CornerLayout.Screen, MemoryMarshal.AsBytes<float>([-1, -1, 3, -1, -1, 3]), [0, 1, 2]);
        dim = new ShaderProgram(device, "screen.vert", "dim.frag");
        lay = new ShaderProgram(device, "screen.vert", "lay.frag");
        layDarkened = new ShaderProgram(device, "screen.vert", "lay.frag", "DARKENED");
        again = new ShaderProgram(device, "screen.vert", "again.frag");
        ShaderProgram Finishing(params string[] variant) => new(device, "screen.vert", "finish.frag", variant);
        finishes = [Finishing(), Finishing("SAME_SIZE"), Finishing("SHINES"), Finishing("SAME_SIZE", "SHINES")];
        softFinishes =
        [
            Finishing("SOFT_EDGES"),
            Finishing("SOFT_EDGES", "SAME_SIZE"),
            Finishing("SOFT_EDGES", "SHINES"),
            Finishing("SOFT_EDGES", "SAME_SIZE", "SHINES"),
        ];
        atDim = (dim["sceneryDepth"], dim["moving"], dim["toWorld"], dim["toLight"], dim["sheet"]);
    }

    public void Cover() => device.Draw(cover, 0, 3);

    /// <summary>
    /// Copies the scenery to the tiles where it has to be drawn again, see <see cref="Traces"/>. On tiles with shadows of figures, the copy
    /// is darkened by these shadows.
    /// </summary>
    public void Lay(SceneryPicture scenery, Traces traces)
    {
        device.Use(Blend.None, Cull.None, DepthUse.Overwrite);
        Begin(lay, scenery);
        traces.DrawStale();
        if (!traces.HasShadows)
            return;
        Begin(layDarkened, scenery);
        device.Set(layDarkened["dimmed"], 2, scenery.Dimmed.Color);
        traces.DrawShadowed();
    }

    private void Begin(ShaderProgram laying, SceneryPicture scenery)
    {
        laying.Use();
        device.Set(laying["scenery"], 0, scenery.Picture.Color);
        device.Set(laying["sceneryDepth"], 1, scenery.Picture.Depth);
    }

    /// <summary>
    /// Calculates how much the shadows of figures darken the scenery. <paramref name="sheet"/> shows these shadows as they fall on flat
    /// ground, seen from above.
    /// </summary>
    public void Dim(SceneryPicture scenery, Traces traces, in TargetHandle sheet, in View view)
    {
        device.UseTarget(scenery.Dimmed);
        device.Clear(Color.Clear);
        device.Use(Blend.None, Cull.None, DepthUse.None);
        dim.Use();
        device.Set(atDim.Depth, 0, scenery.Picture.Depth);
        device.Set(atDim.Moving, 1, sheet.Color);
        device.Set(atDim.ToWorld, view.ToWorld);
        device.Set(atDim.ToLight, view.ToLight);
        device.Set(atDim.Sheet, view.Sheet);
        traces.DrawShadowed();
    }

    /// <summary>How the last pass colours a picture.</summary>
    /// <param name="Covers">The picture is opaque and replaces what the target shows.</param>
    public readonly record struct Tone(float Vignette, float Saturation, bool Covers);

    /// <param name="shine">Glow that is added to the picture; the default handle = none.</param>
    /// <param name="lens">Lens effect; null = none. The glow is left out with it, because nobody notices that during the effect.</param>
    public void Finish(in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, Tone tone, Lens? lens)
    {
        device.Use(tone.Covers ? Blend.None : Blend.Premultiplied, Cull.None, DepthUse.None);
        if (lens != null)
        {
            lensFinish ??= new ShaderProgram(device, "screen.vert", "finish.frag", "LENS");
            Begin(lensFinish, drawn, to, default, tone);
            // the distances are percentages, `Blur` is not
            device.Set(lensFinish["lens"], new Vec3(lens.ChromaticAberration, lens.Blur * 100, lens.BlurDistance) / 100);
        }
        else
            Begin(finishes[VariantFor(drawn, to, shine)], drawn, to, shine, tone);
        Cover();
    }

    /// <summary>
    /// The last pass for figures without scenery, as in the interface, when there is no graphics chip. Where nothing was drawn, the window
    /// stays as it is.
    /// </summary>
    public void Finish(in TargetHandle drawn, in TargetHandle to, Tone tone, Traces traces)
    {
        device.Use(Blend.Premultiplied, Cull.None, DepthUse.None);
        Begin(finishes[VariantFor(drawn, to, default)], drawn, to, default, tone);
        traces.DrawTouched();
    }

    /// <summary>The last pass for figures on scenery, with smooth edges.</summary>
    /// <param name="finished">The scenery alone after its last pass; the default handle = there is none.</param>
    public void Finish(in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, Tone tone, Traces traces, in TargetHandle finished)
    {
        device.Use(Blend.None, Cull.None, DepthUse.None);
        if (finished.Id != 0)
        {
            again.Use();
            device.Set(again["drawn"], 0, finished.Color);
            traces.DrawUntouched();
        }
        int variant = VariantFor(drawn, to, shine);
        Begin(finishes[variant], drawn, to, shine, tone);
        traces.DrawSmooth();
        if (finished.Id == 0)
            traces.DrawUntouched();
        Begin(softFinishes[variant], drawn, to, shine, tone);
        traces.DrawEdged();
    }

    private static int VariantFor(in TargetHandle drawn, in TargetHandle to, in TargetHandle shine) =>
        ((drawn.Width, drawn.Height) == (to.Width, to.Height) ? 1 : 0) + (shine.Id != 0 ? 2 : 0);

    private void Begin(ShaderProgram finish, in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, Tone tone)
    {
        finish.Use();
        device.Set(finish["drawn"], 0, drawn.Color);
        if (shine.Id != 0)
            device.Set(finish["shine"], 1, shine.Color);
        device.Set(finish["vignette"], tone.Vignette);
        device.Set(finish["saturation"], tone.Saturation);
        device.Set(finish["solid"], tone.Covers ? 1f : 0);
        // a `Texture` stores its rows from the top, the window from the bottom
        device.Set(finish["flipped"], to.Id != 0 ? 1f : 0);
    }
}
