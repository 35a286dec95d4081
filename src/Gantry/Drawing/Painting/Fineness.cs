namespace Gantry.Drawing;

/// <summary>
/// How large a world is drawn, which smooths its edges. The processor draws larger than shown only when it has shown that it has
/// time for it, and smaller when it can't keep up: a fluent picture is worth more than a sharp one.
/// </summary>
internal sealed class Fineness
{
    /// <summary>Of the size that the game asks for, which lies a step below the window's.</summary>
    private const float Fine = 1.5f;
    private const float Even = 1.25f;

    /// <summary>Of the window's size.</summary>
    private const float Coarse = 0.8f;

    /// <summary>A single figure on an interface stands where everything else is sharp.</summary>
    private const float OnInterface = 2;
    private const float OnInterfaceInSoftware = 1.5f;

    /// <summary>Seconds of drawing that leave time for more, and with which 50 frames a second are out of reach.</summary>
    private const double QuickDrawing = 0.012;
    private const double SlowDrawing = 0.0185;

    /// <summary>So many quick frames until a larger picture is tried: a scene should not begin with its dearest pictures.</summary>
    private const int Proof = 90;

    /// <summary>More slow frames than quick ones until it takes a smaller one: a single hitch doesn't count.</summary>
    private const int Patience = 40;

    /// <summary>For all cameras and for good: the processor won't get faster.</summary>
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

    /// <param name="asked">What the game asks for.</param>
    /// <param name="shown">Where it will be seen.</param>
    /// <param name="drawing">Seconds that the last frame took to draw; null = it says nothing, since the scenery was drawn anew.</param>
    /// <returns>Rows of the picture.</returns>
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
