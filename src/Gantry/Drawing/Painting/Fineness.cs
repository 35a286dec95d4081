namespace Gantry.Drawing;

/// <summary>
/// Chooses the height in pixels at which the 3D world is drawn. In lower quality that is the height that the game asks for. In high quality
/// the picture is usually larger, which makes edges smoother. But without a graphics chip it can become smaller when frames take long to
/// draw.
/// </summary>
internal sealed class Fineness
{
    /// <summary>
    /// Factor for the height that the game asks for. Used with a graphics chip, and without one at <see cref="Step.Fine"/>.
    /// </summary>
    private const float Fine = 1.5f;

    /// <summary>Factor for the height that the game asks for, at <see cref="Step.Even"/>.</summary>
    private const float Even = 1.25f;

    /// <summary>Factor for the height at which the picture is shown, at <see cref="Step.Coarse"/>.</summary>
    private const float Coarse = 0.8f;

    /// <summary>Factor for figures in the interface. They are drawn larger than shown, because everything around them is sharp.</summary>
    private const float OnInterface = 2;

    /// <summary>The same without a graphics chip.</summary>
    private const float OnInterfaceInSoftware = 1.5f;

    /// <summary>Seconds. Frames that are drawn faster than this leave time for a larger picture.</summary>
    private const double QuickDrawing = 0.012;

    /// <summary>
    /// Seconds. Frames that take longer than this to draw count as slow, because the game can hardly reach 50 frames a second with them.
    /// </summary>
    private const double SlowDrawing = 0.0185;

    /// <summary>Number of quick frames in a row before the next finer <see cref="Step"/> is tried.</summary>
    private const int Proof = 90;

    /// <summary>
    /// Number of slow frames before the next coarser <see cref="Step"/> is taken. Each other frame makes up for an earlier slow one, so a
    /// few slow frames don't count.
    /// </summary>
    private const int Patience = 40;

    /// <summary>
    /// The finest step that is still tried. It applies to all cameras and never rises again, because the processor won't get faster.
    /// </summary>
    private static Step finest = Step.Fine;

    private Step step = Step.Even;
    private int quickFrames;
    private int slowFrames;

    private enum Step
    {
        Coarse,
        Even,
        Fine,
    }

    /// <param name="asked">The height that the game asks for, in pixels.</param>
    /// <param name="shown">The height at which the picture is shown, in pixels.</param>
    /// <param name="drawing">
    /// Seconds that the last frame took to draw. null = it isn't counted, for example because it also drew the scenery, which is usually
    /// kept from earlier frames.
    /// </param>
    /// <returns>The height of the picture to draw, in pixels.</returns>
    public int Next(int asked, int shown, bool isSoftware, bool isOnInterface, double? drawing)
    {
        if (Display.Quality != Quality.High)
            return asked;
        if (isOnInterface)
            return (int)(shown * (isSoftware ? OnInterfaceInSoftware : OnInterface));
        if (!isSoftware)
            return int.Max((int)(asked * Fine), shown);
        if (Clock.IsLive && drawing is { } seconds)
            Judge(seconds);
        return step switch
        {
            Step.Fine => (int)(asked * Fine),
            Step.Coarse => (int)(shown * Coarse),
            _ => int.Min((int)MathF.Ceiling(asked * Even), shown),
        };
    }

    private void Judge(double seconds)
    {
        quickFrames = seconds < QuickDrawing ? quickFrames + 1 : 0;
        slowFrames = seconds > SlowDrawing ? slowFrames + 1 : int.Max(slowFrames - 1, 0);
        if (slowFrames >= Patience && step > Step.Coarse)
        {
            if (step == Step.Fine)
                finest = Step.Even;
            Take(step - 1);
        }
        else if (quickFrames >= Proof && step < finest)
        {
            Take(step + 1);
        }
    }

    private void Take(Step next)
    {
        step = next;
        quickFrames = slowFrames = 0;
    }
}
