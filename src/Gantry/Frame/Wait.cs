namespace Gantry;

/// <summary>A routine yields it to wait for some time or for the end of the frame. It may be stored and yielded several times.</summary>
public sealed class Wait
{
    private Wait(float length, bool scaled)
    {
        Length = length;
        Scaled = scaled;
    }

    public static Wait FrameEnd { get; } = new(0, false);

    internal float Length { get; }
    internal bool Scaled { get; }

    public static Wait Seconds(float seconds) => new(seconds, true);

    /// <summary>Waits in unscaled time, which also passes while the game time stands still.</summary>
    public static Wait RealSeconds(float seconds) => new(seconds, false);
}
