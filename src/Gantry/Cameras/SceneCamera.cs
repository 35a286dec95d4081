using System.Collections.Generic;

namespace Gantry;

public readonly record struct Ray(Vec3 Origin, Vec3 Direction)
{
    public Vec3 At(float distance) => Origin + Direction * distance;
}

/// <summary>An eye in the world. Conversions work while it is off too.</summary>
public sealed class SceneCamera : Component
{
    /// <summary>All live ones, lowest order first.</summary>
    public static IReadOnlyList<SceneCamera> Live => [];

    /// <summary>Lower is drawn first.</summary>
    [Authored] public int Order { get; set; }

    /// <summary>Bit n = layer n.</summary>
    [Authored] public int Layers { get; set; } = -1;

    /// <summary>null = the window.</summary>
    [Authored] public Texture? Target { get; set; }

    /// <summary>The camera that the scene file marks as its main one.</summary>
    [Authored] public bool Main { get; set; }
    [Authored] public bool Orthographic { get; set; }

    /// <summary>Half the height of the picture in units, when orthographic.</summary>
    [Authored] public float Size { get; set; } = 5;

    /// <summary>Upright opening angle in degrees.</summary>
    [Authored] public float FieldOfView { get; set; } = 60;
    [Authored] public float Near { get; set; } = 0.3f;
    [Authored] public float Far { get; set; } = 1000;

    /// <summary>false = only the depth is cleared, so it draws over what is there.</summary>
    [Authored] public bool ClearsColor { get; set; } = true;
    [Authored] public Color ClearColor { get; set; } = Color.Clear;

    /// <summary>Width ÷ height; that of the target unless set.</summary>
    public float Aspect { get; set; }

    /// <summary>What the interface toolkit wants drawn by this camera.</summary>
    public QuadSheet? Quads { get; set; }

    /// <summary>World to camera; mirrors z, since OpenGL looks along −z.</summary>
    public Mat4 View => Mat4.Identity;

    /// <summary>Clip z from −1 to 1.</summary>
    public Mat4 Projection => Mat4.Identity;

    /// <summary>0 to 1 from the bottom left; z = distance ahead, 0 or less behind.</summary>
    public Vec3 ToViewport(Vec3 point) => point;
    public Vec3 FromViewport(Vec3 point) => point;

    /// <summary>The same in pixels.</summary>
    public Vec3 ToScreen(Vec3 point) => point;
    public Vec3 FromScreen(Vec3 point) => point;
    public Ray RayAt(Vec2 screenPoint) => default;
}
