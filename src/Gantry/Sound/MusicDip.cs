namespace Gantry;

/// <summary>Lowers the volume of all music for a moment, so that important sounds can be heard.</summary>
public static class MusicDip
{
    private const double Down = 0.1;
    private const double Up = 0.8;

    private static double start = double.NegativeInfinity;
    private static double hold;
    private static float least = 1;

    /// <summary>
    /// Lowers the music within 0.1 s to that share of its volume, keeps it there for that many seconds, and raises it again within 0.8 s.
    /// </summary>
    public static void Ask(float seconds = 1, float level = 0.5f)
    {
        // If the music is lowered already, the time for lowering it is skipped.
        start = Level < 1 ? Clock.UnscaledNow - Down : Clock.UnscaledNow;
        hold = seconds;
        least = level;
    }

    /// <summary>Raises the music again now, because the important sound has ended early.</summary>
    public static void End() => hold = Math.Clamp(Clock.UnscaledNow - start - Down, 0, hold);

    internal static float Level
    {
        get
        {
            double passed = Clock.UnscaledNow - start;
            double share = Math.Min(passed / Down, 1 - (passed - Down - hold) / Up);
            return 1 - (1 - least) * (float)Math.Clamp(share, 0, 1);
        }
    }

    internal static void Reset() => start = double.NegativeInfinity;
}
