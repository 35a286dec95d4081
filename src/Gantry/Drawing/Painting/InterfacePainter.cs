using System;
using System.Collections.Generic;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws the quads that the interface toolkit wrote, and between them the effects that stand in panels, by render queue.</summary>
internal sealed class InterfacePainter(QuadPainter quads, LoosePainter loose)
{
    private readonly List<Particles> effects = [];

    /// <param name="flipped">For a picture that is shown later instead of the window: those are kept from the top.</param>
    public void Paint(SceneCamera camera, Seen seen, bool flipped)
    {
        var toPicture = camera.View * camera.Projection;
        if (flipped) toPicture *= Mat4.CreateScale(1, -1, 1);
        quads.Begin(toPicture, DepthUse.None);
        SortEffects(seen.Effects);
        int next = 0;
        if (camera.Quads is { CornerCount: > 0 } sheet)
        {
            var loaded = quads.Load(sheet.Corners.AsSpan(0, sheet.CornerCount));
            foreach (var run in sheet.Runs)
            {
                for (; next < effects.Count && QueueOf(effects[next]) < run.RenderQueue; next++) loose.Paint(effects[next], camera);
                quads.Paint(run.Texture, run.AlphaTexture, run.Material.Color, run.ClipRange, run.ClipArgs, run.Material.Shader?.IsGrey == true);
                quads.Draw(loaded, run.FirstQuad, run.Count);
            }
        }
        for (; next < effects.Count; next++) loose.Paint(effects[next], camera);
    }

    private void SortEffects(List<Particles> seen)
    {
        effects.Clear();
        foreach (var particles in seen)
        {
            int at = effects.Count;
            while (at > 0 && QueueOf(effects[at - 1]) > QueueOf(particles)) at--;
            effects.Insert(at, particles);
        }
    }

    private static int QueueOf(Particles particles) => particles.Used.Count > 0 ? particles.Used[0].RenderQueue : particles.SortingOrder;
}
