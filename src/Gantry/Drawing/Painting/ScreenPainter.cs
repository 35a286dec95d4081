using System;
using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>One picture over a whole target: scenery below the figures, and the finished scene on the window.</summary>
internal sealed class ScreenPainter
{
    private readonly IGraphicsDevice device;
    private readonly int cover;
    private readonly ShaderProgram compose, copy, finish;
    private readonly (int Scenery, int Depth, int Moving, int ToWorld, int ToLight, int Sheet) atCompose;
    private readonly (int Drawn, int Shine, int Shines, int Vignette, int Saturation, int Flipped) atFinish;

    public ScreenPainter(IGraphicsDevice device)
    {
        this.device = device;
        cover = device.MakeMesh(CornerLayout.Screen, MemoryMarshal.AsBytes<float>([-1, -1, 3, -1, -1, 3]), [0, 1, 2]);
        compose = new ShaderProgram(device, "screen.vert", "compose.frag");
        copy = new ShaderProgram(device, "screen.vert", "copy.frag");
        finish = new ShaderProgram(device, "screen.vert", "finish.frag");
        atCompose = (compose["scenery"], compose["sceneryDepth"], compose["moving"], compose["toWorld"], compose["toLight"], compose["sheet"]);
        atFinish = (finish["drawn"], finish["shine"], finish["shines"], finish["vignette"], finish["saturation"], finish["flipped"]);
    }

    public void Cover() => device.Draw(cover, 0, 3);

    /// <summary>Scenery with its depth, darkened where the shadow sheet says so; a sheet without picture means no shadows.</summary>
    public void PaintScenery(SceneryPicture scenery, in TargetHandle sheet, in View view)
    {
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        if (sheet.Id == 0)
        {
            copy.Use();
            device.Set(copy["scenery"], 0, scenery.Colors);
            device.Set(copy["sceneryDepth"], 1, scenery.Depth);
        }
        else
        {
            compose.Use();
            device.Set(atCompose.Scenery, 0, scenery.Colors);
            device.Set(atCompose.Depth, 1, scenery.Depth);
            device.Set(atCompose.Moving, 2, sheet.Color);
            device.Set(atCompose.ToWorld, view.ToWorld);
            device.Set(atCompose.ToLight, view.ToLight);
            device.Set(atCompose.Sheet, view.Sheet);
        }
        Cover();
    }

    /// <param name="shine">Added to it; the default handle means none.</param>
    /// <param name="covers">Nothing of what is there already shows through.</param>
    /// <param name="flipped">For a picture that is shown later instead of the window.</param>
    public void Finish(in TargetHandle drawn, in TargetHandle shine, bool covers, float vignette, float saturation, bool flipped)
    {
        device.Use(covers ? Blend.None : Blend.Premultiplied, Cull.None, DepthUse.None);
        finish.Use();
        device.Set(atFinish.Drawn, 0, drawn.Color);
        device.Set(atFinish.Shines, shine.Id == 0 ? 0f : 1);
        if (shine.Id != 0)
            device.Set(atFinish.Shine, 1, shine.Color);
        device.Set(atFinish.Vignette, vignette);
        device.Set(atFinish.Saturation, saturation);
        device.Set(atFinish.Flipped, flipped ? 1f : 0);
        Cover();
    }
}
