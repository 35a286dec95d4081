using System;

namespace Gantry;

/// <summary>A band through points that always faces the camera.</summary>
public sealed class LineStrip : Drawable
{
    public int Count { get; set; }
    public float StartWidth { get; set; } = 1;
    public float EndWidth { get; set; } = 1;
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;
    public bool WorldSpace { get; set; } = true;

    public Vec3 this[int index] { get => default; set { } }

    /// <summary>Sets <see cref="Count"/> points; the array may be longer.</summary>
    public void SetPoints(ReadOnlySpan<Vec3> points) { }
}
