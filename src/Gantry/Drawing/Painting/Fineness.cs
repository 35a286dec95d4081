using System;

namespace Gantry.Drawing;

/// <summary>
/// How large a world is drawn, which smooths its edges. The processor draws larger than shown only as long as it keeps up;
/// one that falls behind stays with the size of the window, and the edges are softened afterwards.
/// </summary>
internal sealed class Fineness
{
    /// <summary>Of the size that the game asks for, which lies a step below the window's.</summary>
    private const float Fine = 1.5f, Even = 1.25f;

    /// <summary>A single figure on an interface costs little, and stands where everything else is sharp.</summary>
    private const float OnInterface = 2;
    private const float SlowFrame = 1 / 28f;

    /// <summary>More slow frames than quick ones until it gives up: a single hitch doesn't count.</summary>
    private const int Patience = 40;

    private int slowFrames;

    /// <param name="asked">What the game asks for.</param>
    /// <param name="shown">Where it will be seen.</param>
    /// <returns>Rows of the picture.</returns>
    public int Next(int asked, int shown, bool isSoftware, bool isOnInterface)
    {
        if (Display.Quality != Quality.High)
            return asked;
        if (isOnInterface)
            return (int)(shown * OnInterface);
        if (!isSoftware)
            return int.Max((int)(asked * Fine), shown);
        if (!Clock.IsLive || slowFrames >= Patience)
            return int.Min((int)MathF.Ceiling(asked * Even), shown);
        slowFrames = Clock.UnscaledDelta > SlowFrame ? slowFrames + 1 : slowFrames > 0 ? slowFrames - 1 : 0;
        return (int)(asked * Fine);
    }
}
