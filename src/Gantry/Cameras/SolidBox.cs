namespace Gantry;

/// <summary>
/// A box that rays can hit, such as the ground on which cards are dropped. It may be flat. The engine has no other physics.
/// </summary>
public sealed class SolidBox : Component
{
    private static readonly List<SolidBox> Live = [];

    [Authored]
    public Vec3 Center { get; set; }

    [Authored]
    public Vec3 Size { get; set; } = Vec3.One;

    /// <summary>The axis-aligned box in the world that encloses this one.</summary>
    public (Vec3 Min, Vec3 Max) Bounds
    {
        get
        {
            Vec3 min = new(float.MaxValue);
            Vec3 max = new(float.MinValue);
            for (int corner = 0; corner < 8; corner++)
            {
                Vec3 side = new((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f);
                Vec3 point = Transform.ToWorld(Center + Size * side);
                min = Vec3.Min(min, point);
                max = Vec3.Max(max, point);
            }
            return (min, max);
        }
    }

    /// <summary>
    /// Finds the nearest point at which the ray hits a box of that layer. Boxes that are switched off don't count. The ray has no end.
    /// </summary>
    public static bool Hit(Ray ray, int layer, out Vec3 point)
    {
        float nearest = float.PositiveInfinity;
        foreach (SolidBox box in Live)
            if (box.Obj.Layer == layer)
                nearest = MathF.Min(nearest, box.Distance(ray));
        point = float.IsFinite(nearest) ? ray.At(nearest) : default;
        return float.IsFinite(nearest);
    }

    private protected override void Switched(bool on)
    {
        if (on)
            Live.Add(this);
        else
            Live.Remove(this);
    }

    private float Distance(Ray ray)
    {
        Vec3 start = Transform.ToLocal(ray.Origin) - Center;
        Vec3 step = Transform.ToLocal(ray.Origin + ray.Direction) - Center - start;
        float enter = 0;
        float leave = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float half = MathF.Abs(Size[axis]) / 2;
            if (step[axis] == 0)
            {
                if (MathF.Abs(start[axis]) > half)
                    return float.PositiveInfinity;
                continue;
            }
            float a = (-half - start[axis]) / step[axis];
            float b = (half - start[axis]) / step[axis];
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
        }
        return enter <= leave ? enter : float.PositiveInfinity;
    }
}
