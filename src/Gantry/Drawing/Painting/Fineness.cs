namespace Gantry.Drawing;

/// <summary>
/// How many times larger a world is drawn than shown, which smooths its edges. The processor draws that large only as long as
/// it keeps up; one that falls behind stays with the plain size, and its edges are softened afterwards.
/// </summary>
internal sealed class Fineness
{
    private const float Fine = 1.5f, SlowFrame = 1 / 28f;

    /// <summary>More slow frames than quick ones until it gives up: a single hitch doesn't count.</summary>
    private const int Patience = 40;

    private int slowFrames;

    public float Next(bool isSoftware)
    {
        if (Display.Quality != Quality.High)
            return 1;
        if (!isSoftware)
            return Fine;
        if (!Clock.IsLive || slowFrames >= Patience)
            return 1;
        slowFrames = Clock.UnscaledDelta > SlowFrame ? slowFrames + 1 : slowFrames > 0 ? slowFrames - 1 : 0;
        return Fine;
    }
}
