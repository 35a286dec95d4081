namespace Gantry;

/// <summary>Music makes room for what must be heard, on top of the volume that its source has.</summary>
public static class MusicDip
{
    private const double Down = 0.1;
    private const double Up = 0.8;

    private static double start = double.NegativeInfinity;
    private static double hold;
    private static float least = 1;

    /// <summary>Sinks within 0.1 s, stays for that long and is back 0.8 s later.</summary>
    public static void Ask(float seconds = 1, float level = 0.5f)
    {
        // Within a dip the way down is behind us already.
        start = Level < 1 ? Clock.UnscaledNow - Down : Clock.UnscaledNow;
        hold = seconds;
        least = level;
    }

    /// <summary>What it made room for is heard no longer.</summary>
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
