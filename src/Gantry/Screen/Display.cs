namespace Gantry;

public enum Quality
{
    High,
    Middle,
    Low,
}

/// <summary>A rectangle in pixels or units, origin bottom left.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height);

/// <summary>The window as the game sees it.</summary>
public static class Display
{
    public static int Width { get; private set; } = 1280;

    public static int Height { get; private set; } = 720;

    public static float Aspect => (float)Width / Height;

    /// <summary>The whole window, less a cut-out that was set for trying one.</summary>
    public static Area SafeArea => new(CutOut.X, CutOut.Y, Width - CutOut.X - CutOut.Z, Height - CutOut.Y - CutOut.W);

    /// <summary>Pixels lost at the left, bottom, right and top; for developers.</summary>
    public static Vec4 CutOut { get; set; }

    /// <summary>What draws, by the name that its driver gives it.</summary>
    public static string Chip { get; internal set; } = "";

    /// <summary>There is no graphics chip: each pixel costs the processor time.</summary>
    public static bool IsDrawnByProcessor { get; internal set; }

    /// <summary>Pixels per inch, 0 = unknown.</summary>
    public static float Density { get; set; }

    /// <summary>Wanted frames a second.</summary>
    public static int FrameRate { get; set; } = 60;

    public static Quality Quality { get; set; }

    /// <summary>Height in pixels at which the 3D picture is drawn, 0 = that of the window. The interface always has window size.</summary>
    public static int SceneHeight { get; set; }

    /// <summary>The screen doesn't darken, though nobody touches anything for long.</summary>
    public static bool StaysAwake { get; set; }

    /// <summary>The window has the keyboard.</summary>
    public static bool Focused { get; private set; } = true;

    /// <summary>The window got the keyboard back: the player comes from another program.</summary>
    public static event Action? Returned;

    /// <summary>At the start of the frame in which the new size counts.</summary>
    public static event Action? Resized;

    internal static void Resize(int width, int height)
    {
        // A minimised window reports no size; nothing could be laid out on that.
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
        Density = 0;
        FrameRate = 60;
        Quality = Quality.High;
        SceneHeight = 0;
        StaysAwake = false;
        Focused = true;
        Resized = Returned = null;
    }
}
