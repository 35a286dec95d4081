namespace Gantry;

/// <summary>What a routine yields to wait for more than the next frame. May be kept and yielded again.</summary>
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

    /// <summary>On unscaled time: goes on while the game stands still.</summary>
    public static Wait RealSeconds(float seconds) => new(seconds, false);
}
