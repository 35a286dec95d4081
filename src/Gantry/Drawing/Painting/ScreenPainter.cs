using System;
using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>One picture over a whole target: scenery below the figures, and the finished scene on the window.</summary>
internal sealed class ScreenPainter
{
    private readonly IGraphicsDevice device;
    private readonly int cover;
    private readonly ShaderProgram compose, copy, finish, finishSame;
    private readonly (int Scenery, int Depth, int Moving, int ToWorld, int ToLight, int Sheet) atCompose;
    private readonly (int Scenery, int Depth) atCopy;
    private readonly Finishing atFinish, atFinishSame;

    public ScreenPainter(IGraphicsDevice device)
    {
        this.device = device;
        cover = device.MakeMesh(CornerLayout.Screen, MemoryMarshal.AsBytes<float>([-1, -1, 3, -1, -1, 3]), [0, 1, 2]);
        compose = new ShaderProgram(device, "screen.vert", "compose.frag");
        copy = new ShaderProgram(device, "screen.vert", "copy.frag");
        finish = new ShaderProgram(device, "screen.vert", "finish.frag");
        finishSame = new ShaderProgram(device, "screen.vert", "finish.frag", "SAME_SIZE");
        atCopy = (copy["scenery"], copy["sceneryDepth"]);
        atCompose = (compose["scenery"], compose["sceneryDepth"], compose["moving"], compose["toWorld"], compose["toLight"], compose["sheet"]);
        atFinish = new Finishing(finish);
        atFinishSame = new Finishing(finishSame);
    }

    private readonly struct Finishing(ShaderProgram program)
    {
        public readonly int Drawn = program["drawn"], Shine = program["shine"], Shines = program["shines"], Vignette = program["vignette"], Saturation = program["saturation"], Flipped = program["flipped"];
    }

    public void Cover() => device.Draw(cover, 0, 3);

    /// <summary>Scenery with its depth where the traces want it, darkened where the shadow sheet says so.</summary>
    public void PaintScenery(SceneryPicture scenery, Traces traces, in TargetHandle sheet, in View view)
    {
        traces.Settle();
        device.Use(Blend.None, Cull.None, DepthUse.Overwrite);
        if (traces.PlainCount > 0)
        {
            copy.Use();
            device.Set(atCopy.Scenery, 0, scenery.Picture.Color);
            device.Set(atCopy.Depth, 1, scenery.Picture.Depth);
            traces.DrawPlain();
        }
        if (traces.ShadowCount == 0)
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
    public void Finish(in TargetHandle drawn, in TargetHandle to, in TargetHandle shine, bool covers, float vignette, float saturation)
    {
        device.Use(covers ? Blend.None : Blend.Premultiplied, Cull.None, DepthUse.None);
        // without smoothing between pixels it takes half the time
        bool isSame = (drawn.Width, drawn.Height) == (to.Width, to.Height);
        (isSame ? finishSame : finish).Use();
        Finishing at = isSame ? atFinishSame : atFinish;
        device.Set(at.Drawn, 0, drawn.Color);
        device.Set(at.Shines, shine.Id == 0 ? 0f : 1);
        if (shine.Id != 0)
            device.Set(at.Shine, 1, shine.Color);
        device.Set(at.Vignette, vignette);
        device.Set(at.Saturation, saturation);
        // pictures that are shown later are kept from the top
        device.Set(at.Flipped, to.Id != 0 ? 1f : 0);
        Cover();
    }
}
