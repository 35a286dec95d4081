namespace Trellis;

/// <summary>An axis-aligned box. The default value is an empty box at the origin.</summary>
public readonly record struct Box(Vec3 Min, Vec3 Max)
{
    public Vec3 Size => Max - Min;

    public Vec3 Center => (Min + Max) / 2;

    public bool IsEmpty => Min == Max;

    /// <summary>The smallest box that contains both.</summary>
    public Box Around(Box other) => new(Vec3.Min(Min, other.Min), Vec3.Max(Max, other.Max));

    public Box Around(Vec3 point) => new(Vec3.Min(Min, point), Vec3.Max(Max, point));

    public Box Scaled(Vec3 scale) => new(Min * scale, Max * scale);
}
