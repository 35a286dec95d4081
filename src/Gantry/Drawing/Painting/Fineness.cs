namespace Gantry.Drawing;

/// <summary>
/// How large a world is drawn, which smooths its edges. The processor draws larger than shown only when it has shown that it has
/// time for it, and as long as it keeps up; else it stays with the size of the window, and the edges are softened afterwards.
/// </summary>
internal sealed class Fineness
{
    /// <summary>Of the size that the game asks for, which lies a step below the window's.</summary>
    private const float Fine = 1.5f, Even = 1.25f;

    /// <summary>A single figure on an interface costs little, and stands where everything else is sharp.</summary>
    private const float OnInterface = 2;
    private const float SlowFrame = 1 / 28f;

    /// <summary>Seconds of drawing that leave time for more.</summary>
    private const double QuickDrawing = 0.018;

    /// <summary>So many quick frames until it is tried: a scene should not begin with its dearest pictures.</summary>
    private const int Proof = 60;

    /// <summary>More slow frames than quick ones until it gives up: a single hitch doesn't count.</summary>
    private const int Patience = 40;

    /// <summary>For all cameras and for good: the processor won't get faster.</summary>
    private static bool isTooSlow;

    private int quickFrames, slowFrames;

    /// <param name="asked">What the game asks for.</param>
    /// <param name="shown">Where it will be seen.</param>
    /// <param name="drawing">Seconds that the last frame took to draw.</param>
    /// <returns>Rows of the picture.</returns>
    public int Next(int asked, int shown, bool isSoftware, bool isOnInterface, double drawing)
    {
        if (Display.Quality != Quality.High)
            return asked;
        if (isOnInterface)
            return (int)(shown * OnInterface);
        if (!isSoftware)
            return int.Max((int)(asked * Fine), shown);
        if (!Clock.IsLive || isTooSlow || quickFrames < Proof)
        {
            quickFrames = drawing < QuickDrawing ? quickFrames + 1 : 0;
            return int.Min((int)MathF.Ceiling(asked * Even), shown);
        }
        slowFrames = Clock.UnscaledDelta > SlowFrame ? slowFrames + 1 : slowFrames > 0 ? slowFrames - 1 : 0;
        isTooSlow = slowFrames >= Patience;
        return (int)(asked * Fine);
    }
}
