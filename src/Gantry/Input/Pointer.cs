namespace Gantry;

/// <summary>
/// The mouse with its left button. Positions are in pixels from the bottom left. <see cref="WentDown"/> and <see cref="WentUp"/> are never
/// true in the same frame.
/// </summary>
public static class Pointer
{
    public static Vec2 Position { get; private set; }

    /// <summary>Movement since the last frame.</summary>
    public static Vec2 Moved { get; private set; }

    public static bool WentDown { get; private set; }

    public static bool IsDown { get; private set; }

    public static bool WentUp { get; private set; }

    /// <summary>
    /// The press ended because the window has lost the focus or the right button was pressed. That counts as a release, but not as a click.
    /// </summary>
    public static bool Cancelled { get; private set; }

    /// <summary>Steps of the mouse wheel since the last frame. Positive steps turn it away from the player.</summary>
    public static float Wheel { get; private set; }

    internal static bool Changed => WentDown || WentUp;

    internal static void Begin()
    {
        Moved = default;
        WentDown = WentUp = Cancelled = false;
        Wheel = 0;
    }

    internal static void Go(Vec2 position)
    {
        Moved += position - Position;
        Position = position;
    }

    internal static void Press(bool down)
    {
        if (IsDown == down)
            return;
        IsDown = down;
        WentDown = down;
        WentUp = !down;
    }

    internal static void Turn(float steps) => Wheel += steps;

    internal static void Cancel()
    {
        if (!IsDown)
            return;
        IsDown = WentDown = false;
        WentUp = Cancelled = true;
    }

    internal static void Reset()
    {
        Begin();
        Position = default;
        IsDown = false;
    }
}
