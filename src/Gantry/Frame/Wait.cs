namespace Gantry;

/// <summary>What a routine yields to wait for more than the next frame. May be kept and yielded again.</summary>
public sealed class Wait
{
    private Wait() { }

    public static Wait FrameEnd { get; } = new();
    public static Wait Seconds(float seconds) => new();

    /// <summary>On unscaled time: goes on while the game stands still.</summary>
    public static Wait RealSeconds(float seconds) => new();
}
