using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>One picture over a whole target: scenery below the figures, and the finished scene on the window.</summary>
internal sealed class ScreenPainter
{
    private readonly IGraphicsDevice device;
    private readonly int cover;
    private readonly ShaderProgram compose, copy;
    private readonly (int Scenery, int Depth, int Moving, int ToWorld, int ToLight, int Sheet) atCompose;
    private readonly (int Scenery, int Depth) atCopy;

    /// <summary>By whether the world is as large as its picture on the window, and whether anything shines.</summary>
    private readonly ShaderProgram[] finishes, softFinishes;

    private ShaderProgram? lensFinish;

    public ScreenPainter(IGraphicsDevice device)
    {
        this.device = device;
        cover = device.MakeMesh(CornerLayout.Screen, MemoryMarshal.AsBytes<float>([-1, -1, 3, -1, -1, 3]), [0, 1, 2]);
        compose = new ShaderProgram(device, "screen.vert", "compose.frag");
        copy = new ShaderProgram(device, "screen.vert", "copy.frag");
        ShaderProgram Finishing(params string[] variant) => new(device, "screen.vert", "finish.frag", variant);
        finishes = [Finishing(), Finishing("SAME_SIZE"), Finishing("SHINES"), Finishing("SAME_SIZE", "SHINES")];
        softFinishes = [Finishing("SOFT_EDGES"), Finishing("SOFT_EDGES", "SAME_SIZE"), Finishing("SOFT_EDGES", "SHINES"), Finishing("SOFT_EDGES", "SAME_SIZE", "SHINES")];
        atCopy = (copy["scenery"], copy["sceneryDepth"]);
        atCompose = (compose["scenery"], compose["sceneryDepth"], compose["moving"], compose["toWorld"], compose["toLight"], compose["sheet"]);
    }

    public void Cover() => device.Draw(cover, 0, 3);

    /// <summary>Scenery with its depth where the traces want it, darkened where the shadow sheet says so.</summary>
    public void PaintScenery(SceneryPicture scenery, Traces traces, in TargetHandle sheet, in View view)
    {
        traces.Settle();
        device.Use(Blend.None, Cull.None, DepthUse.Overwrite);
        if (traces.HasPlain)
        {
            copy.Use();
            device.Set(atCopy.Scenery, 0, scenery.Picture.Color);
            device.Set(atCopy.Depth, 1, scenery.Picture.Depth);
            traces.DrawPlain();
        }
        if (!traces.HasShadows)
            return;
        compose.Use();
        device.Set(atCompose.Scenery, 0, scenery.Picture.Color);
        device.Set(atCompose.Depth, 1, scenery.Picture.Depth);
        device.Set(atCompose.Moving, 2, sheet.Color);
        device.Set(atCompose.ToWorld, view.ToWorld);
        device.Set(atCompose.ToLight, view.ToLight);
        device.Set(atCompose.Sheet, view.Sheet);
        traces.DrawShadowed();
    }

    /// <param name="shine">Added to it; the default handle means none.</param>
    /// <param name="covers">Nothing of what is there already shows through.</param>
    /// <param name="lens">Leaves out the shine, which nobody misses in that moment.</param>
    /// <param name="edges">Where figures' edges are to be softened; null = nowhere.</param>
    public void Finish(in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, bool covers, float vignette, float saturation, Traces? edges, Lens? lens)
    {
        device.Use(covers ? Blend.None : Blend.Premultiplied, Cull.None, DepthUse.None);
        if (lens != null)
        {
            lensFinish ??= new ShaderProgram(device, "screen.vert", "finish.frag", "LENS");
            Begin(lensFinish, drawn, to, default, vignette, saturation);
            device.Set(lensFinish["lens"], new Vec3(lens.ChromaticAberration, lens.Blur * 100, lens.BlurDistance) / 100);
            Cover();
            return;
        }
        bool isSame = (drawn.Width, drawn.Height) == (to.Width, to.Height);
        int shines = shine.Id != 0 ? 1 : 0;
        Begin(finishes[(isSame ? 1 : 0) + shines * 2], drawn, to, shine, vignette, saturation);
        if (edges == null)
        {
            Cover();
            return;
        }
        edges.DrawSmooth();
        Begin(softFinishes[(isSame ? 1 : 0) + shines * 2], drawn, to, shine, vignette, saturation);
        edges.DrawEdged();
    }

    private void Begin(ShaderProgram finish, in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, float vignette, float saturation)
    {
        finish.Use();
        device.Set(finish["drawn"], 0, drawn.Color);
        if (shine.Id != 0)
            device.Set(finish["shine"], 1, shine.Color);
        device.Set(finish["vignette"], vignette);
        device.Set(finish["saturation"], saturation);
        // pictures that are shown later are kept from the top
        device.Set(finish["flipped"], to.Id != 0 ? 1f : 0);
    }
}
