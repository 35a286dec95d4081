using System;

namespace Gantry;

public enum Quality { High, Middle, Low }

/// <summary>A rectangle in pixels or units, origin bottom left.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height);

/// <summary>The window as the game sees it.</summary>
public static class Display
{
    public static int Width => 1280;
    public static int Height => 720;
    public static float Aspect => (float)Width / Height;

    /// <summary>The whole window, less a cut-out that is set for trying one.</summary>
    public static Area SafeArea => new(0, 0, Width, Height);

    /// <summary>Wanted frames a second.</summary>
    public static int FrameRate { get; set; } = 60;
    public static Quality Quality { get; set; }

    /// <summary>Height in pixels at which the 3D picture is drawn; the interface always has window size.</summary>
    public static int SceneHeight { get; set; } = 720;

    public static event Action? Resized { add { } remove { } }
}
