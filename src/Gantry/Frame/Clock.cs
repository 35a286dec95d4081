using Gantry.Device;

namespace Gantry;

/// <summary>
/// The time of the game in seconds, and the number of the frame. Scaled time passes faster or slower by the factor <see cref="Scale"/>. The
/// sums are double, so that they stay exact for days.
/// </summary>
public static class Clock
{
    /// <summary>The largest value of <see cref="Pictures"/>, so that an animation isn't over after one slow frame.</summary>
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

    /// <summary>
    /// Length of this frame in sixtieths of a second, but at most <see cref="MostPictures"/>. For animations that move by a fixed step in
    /// each frame and were made for 60 frames a second.
    /// </summary>
    public static float Pictures => MathF.Min(UnscaledDelta * 60, MostPictures);

    /// <summary>
    /// Real time since the start. It goes on within a frame, and also while the computer sleeps, because <see cref="WakefulTime"/> does.
    /// Tests run frames by hand, and there it is the same as <see cref="UnscaledNow"/>.
    /// </summary>
    public static double Real => IsLive ? WakefulTime.Seconds - Start : UnscaledNow;

    /// <summary>
    /// Unscaled time without long gaps between two frames. Use it for timeouts of connections: if this program stood still, the program at
    /// the other end may have done so, too, and isn't late. Also use it for sounds, which stand still while the computer sleeps.
    /// </summary>
    public static double Awake => UnscaledNow - missed;

    /// <summary>Speed of scaled time; a new value counts from the next frame.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>
    /// Whether time passes by itself. The window sets it. In tests time passes only between frames, so results don't depend on the speed of
    /// the computer.
    /// </summary>
    public static bool IsLive { get; set; }

    internal static void Advance(double seconds)
    {
        Frame++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        Delta = (float)(seconds * Scale);
        Now += seconds * Scale;
    }

    /// <summary>
    /// Adds time in which there were no frames. Only the unscaled clock goes on, so countdowns continue, but animations don't.
    /// </summary>
    internal static void Skip(double seconds) => UnscaledNow += seconds;

    /// <summary>Leaves a long gap between two frames out of <see cref="Awake"/>. <paramref name="seconds"/> is its length.</summary>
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
