/*
 * Blurs pictures in pairs of passes, first along x and then along y, each drawn from one target
 * into another. Paint keeps its two targets between calls and replaces them when the size changes.
 * The glow that it returns is one of them, so the next Paint draws over it.
 */
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Calculates the glow of bright places for <see cref="Bloom"/>, at a quarter of the picture's width and height. Also blurs the pictures of
/// <see cref="Behind"/>.
/// </summary>
internal sealed class BloomPainter(IGraphicsDevice device, ScreenPainter screen) : IDisposable
{
    private const int Smaller = 4;

    private readonly ShaderProgram bright = new(device, "screen.vert", "bright.frag");
    private TargetHandle across;
    private TargetHandle shine;

    /// <returns>The glow. It still has to be added to the picture.</returns>
    public TargetHandle Paint(in TargetHandle drawn, Bloom bloom)
    {
        // 1920 by 1080 becomes 480 by 270. A side shorter than 4 pixels would become 0, so it is
        // held at 1.
        int width = Math.Max(1, drawn.Width / Smaller);
        int height = Math.Max(1, drawn.Height / Smaller);
        if (shine.Width != width || shine.Height != height)
        {
            Dispose();
            across = device.MakeTarget(width, height, TargetKind.Color);
            shine = device.MakeTarget(width, height, TargetKind.Color);
        }
        device.Use(Blend.None, Cull.None, DepthUse.None);
        bright.Use();
        Vec2 step = new(bloom.BlurSize / width, bloom.BlurSize / height);
        // Only this pass gets the threshold and intensity; later ones get 0 and 1, so neither is
        // applied again.
        Soften(drawn, across, step with { Y = 0 }, bloom.Threshold, bloom.Intensity);
        Soften(across, shine, step with { X = 0 }, 0, 1);
        // The pair above is the first iteration: a BlurIterations of 3 makes six passes, and 0 or
        // 1 makes two.
        for (int i = 1; i < bloom.BlurIterations; i++)
        {
            Soften(shine, across, step with { Y = 0 }, 0, 1);
            Soften(across, shine, step with { X = 0 }, 0, 1);
        }
        return shine;
    }

    /// <summary>Blurs a whole picture into a smaller one.</summary>
    public void Soften(in TargetHandle from, in TargetHandle to)
    {
        TargetHandle half = device.MakeTarget(to.Width, to.Height, TargetKind.Color);
        device.Use(Blend.None, Cull.None, DepthUse.None);
        bright.Use();
        Vec2 step = new Vec2(1.1f, 1.1f) / new Vec2(to.Width, to.Height);
        TargetHandle last = from;
        for (int round = 1; round <= 2; round++)
        {
            // The stride is 1.1 pixels of the target, then 2.2. Round 2 reads what round 1 left in
            // the target, and half keeps it from being read and drawn to at once.
            Soften(last, half, step with { Y = 0 } * round, 0, 1);
            Soften(half, to, step with { X = 0 } * round, 0, 1);
            last = to;
        }
        device.FreeTarget(half);
    }

    /// <summary>
    /// Callers must have set the blend state and the program.
    /// </summary>
    private void Soften(in TargetHandle from, in TargetHandle to, Vec2 stride, float threshold, float intensity)
    {
        device.UseTarget(to);
        device.Set(bright["drawn"], 0, from.Color);
        device.Set(bright["stride"], stride);
        device.Set(bright["threshold"], threshold);
        device.Set(bright["intensity"], intensity);
        screen.Cover();
    }

    public void Dispose()
    {
        device.FreeTarget(across);
        device.FreeTarget(shine);
    }
}
