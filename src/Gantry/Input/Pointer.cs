namespace Gantry;

/// <summary>The left mouse button as one touch. Pixels from the bottom left. A press and its release never fall into the same frame.</summary>
public static class Pointer
{
    public static Vec2 Position => default;

    /// <summary>Since the last frame.</summary>
    public static Vec2 Moved => default;
    public static bool WentDown => false;
    public static bool IsDown => false;
    public static bool WentUp => false;

    /// <summary>Steps since the last frame, away from the player positive.</summary>
    public static float Wheel => 0;
}
