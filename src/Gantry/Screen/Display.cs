namespace Gantry;

/// <summary>Quality of drawing, which the player chooses in the settings.</summary>
public enum Quality
{
    High,
    Middle,
    Low,
}

/// <summary>A rectangle. In <see cref="Display.SafeArea"/>, X and Y are its lower left corner in pixels.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height);

/// <summary>Size and state of the window, and the settings for drawing.</summary>
public static class Display
{
    public static int Width { get; private set; } = 1280;

    public static int Height { get; private set; } = 720;

    public static float Aspect => (float)Width / Height;

    /// <summary>The part of the window that the interface may use: all of it except <see cref="CutOut"/>.</summary>
    public static Area SafeArea => new(CutOut.X, CutOut.Y, Width - CutOut.X - CutOut.Z, Height - CutOut.Y - CutOut.W);

    /// <summary>Unusable pixels at the left, bottom, right and top. Developers set them to try screens with a cut-out.</summary>
    public static Vec4 CutOut { get; set; }

    /// <summary>Name of the graphics chip or the software driver that draws, as the driver gives it.</summary>
    public static string Chip { get; internal set; } = "";

    /// <summary>No graphics chip is in use, so the processor has to draw each pixel.</summary>
    public static bool IsDrawnByProcessor { get; internal set; }

    /// <summary>Number of frames per second that the game tries to reach.</summary>
    public static int FrameRate { get; set; } = 60;

    public static Quality Quality { get; set; }

    /// <summary>
    /// Height in pixels at which the 3D picture should be drawn; 0 = height of the window. In high quality the renderer may choose another
    /// height. The interface always has window size.
    /// </summary>
    public static int SceneHeight { get; set; }

    /// <summary>Keeps the screen from turning off when there is no input for a long time.</summary>
    public static bool StaysAwake { get; set; }

    /// <summary>Whether the window has the keyboard focus.</summary>
    public static bool Focused { get; private set; } = true;

    /// <summary>Raised when the window has regained the focus, so the player has come back from another program.</summary>
    public static event Action? Returned;

    /// <summary>Raised at the start of the first frame with a new size.</summary>
    public static event Action? Resized;

    internal static void Resize(int width, int height)
    {
        // Nothing can be laid out for a size of 0.
        if (width <= 0 || height <= 0 || (width == Width && height == Height))
            return;
        Width = width;
        Height = height;
        foreach (Action listener in Delegate.EnumerateInvocationList(Resized))
            Guard.Run(listener, "a changed window size");
    }

    internal static void Focus(bool focused)
    {
        bool isBack = focused && !Focused;
        Focused = focused;
        if (isBack)
            foreach (Action listener in Delegate.EnumerateInvocationList(Returned))
                Guard.Run(listener, "the player's return to the window");
    }

    internal static void Reset()
    {
        Width = 1280;
        Height = 720;
        CutOut = default;
        FrameRate = 60;
        Quality = Quality.High;
        SceneHeight = 0;
        StaysAwake = false;
        Focused = true;
        Resized = Returned = null;
    }
}
