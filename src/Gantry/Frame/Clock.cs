using Gantry.Device;

namespace Gantry;

/// <summary>All clocks count seconds. Long spans stay exact because the sums are double.</summary>
public static class Clock
{
    /// <summary>A frame that took longer must not swallow a whole fade.</summary>
    private const float MostPictures = 4;

    private static readonly double Start = WakefulTime.Seconds;
    private static double missed;

    public static int Frame { get; private set; }

    /// <summary>Scaled length of this frame.</summary>
    public static float Delta { get; private set; }

    /// <summary>Scaled game time at the start of this frame.</summary>
    public static double Now { get; private set; }

    public static float UnscaledDelta { get; private set; }

    public static double UnscaledNow { get; private set; }

    /// <summary>This frame in sixtieths of a second, for what takes a step with each picture: such steps are made for sixty of them a second.</summary>
    public static float Pictures => MathF.Min(UnscaledDelta * 60, MostPictures);

    /// <summary>Real time since the start, live at each read, also that in which the computer slept. Whoever steps frames by hand owns this clock too.</summary>
    public static double Real => IsLive ? WakefulTime.Seconds - Start : UnscaledNow;

    /// <summary>Unscaled time without the long gaps between two frames. Who is waited for may have stood still as well: by this clock he is not late.</summary>
    public static double Awake => UnscaledNow - missed;

    /// <summary>Speed of scaled time; a new value counts from the next frame.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>The window's loop sets it; in tests time passes only between frames, so no budget of real time runs out.</summary>
    public static bool IsLive { get; set; }

    internal static void Advance(double seconds)
    {
        Frame++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        Delta = (float)(seconds * Scale);
        Now += seconds * Scale;
    }

    /// <summary>Time in which there was no frame: countdowns run on, and nothing else does.</summary>
    internal static void Skip(double seconds) => UnscaledNow += seconds;

    /// <summary>The next frame comes so late that nobody was awake meanwhile.</summary>
    internal static void Miss(double seconds) => missed += seconds;

    internal static void Reset()
    {
        Frame = 0;
        Delta = UnscaledDelta = 0;
        Now = UnscaledNow = missed = 0;
        Scale = 1;
        IsLive = false;
    }
}
