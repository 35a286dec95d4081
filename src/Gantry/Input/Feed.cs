namespace Gantry;

/// <summary>
/// Where the outside world reports what happened, in order: the window while it waits for the next frame, or a test.
/// The next frame takes it over.
/// </summary>
public static class Feed
{
    public static void Move(Vec2 position) { }
    public static void Press() { }
    public static void Release() { }
    public static void Wheel(float steps) { }
    public static void KeyDown(Key key) { }
    public static void KeyUp(Key key) { }
    public static void Type(string text) { }
    public static void Resize(int width, int height) { }

    /// <summary>true = minimised. Losing the focus is no pause.</summary>
    public static void Pause(bool paused) { }

    /// <summary>The window lost or regained the keyboard.</summary>
    public static void Focus(bool focused) { }
    public static void Close() { }
}
