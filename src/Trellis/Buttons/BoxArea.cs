using Gantry;

namespace Trellis;

/// <summary>
/// A rectangle that receives touches. If <see cref="size"/> is 0 in x or y, the widget on the same object gives that length.
/// </summary>
public class BoxArea : Component
{
    [Authored]
    public Vec2 size { get; set; }

    [Authored]
    public Vec2 offset { get; set; }

    internal Panel? Panel { get; set; }

    /// <summary>
    /// Position in the order in which <see cref="Stage"/> visits the tree. Among areas of the same panel and depth, the last one is in
    /// front.
    /// </summary>
    internal int Place { get; set; }

    /// <summary>
    /// Depth of the widget on this object. Without one, the highest depth among the active widgets below it in the same panel, or 0 if
    /// there are none.
    /// </summary>
    internal int WidgetDepth
    {
        get
        {
            if (Obj.Get<UIWidget>() is { } widget)
                return widget.depth;
            int highest = HighestDepthBelow(Transform);
            return highest == int.MinValue ? 0 : highest;
        }
    }

    /// <summary>The area in the space of this object.</summary>
    public Box bounds
    {
        get
        {
            Vec3 shift = new(offset, 0);
            Vec3 half = new(size / 2, 0);
            Vec3 min = -half;
            Vec3 max = half;
            if ((size.X == 0 || size.Y == 0) && Obj.Get<UIWidget>() is { } widget)
            {
                Box own = UiBounds.Own(widget);
                if (size.X == 0)
                    (min.X, max.X) = (own.Min.X, own.Max.X);
                if (size.Y == 0)
                    (min.Y, max.Y) = (own.Min.Y, own.Max.Y);
            }
            return new(min + shift, max + shift);
        }
    }

    /// <summary>Whether a point in world space is inside the area, and inside the innermost panel that clips it.</summary>
    internal bool Holds(Vec3 point)
    {
        Box own = bounds;
        Vec2 place = ToLocal(Transform, point);
        if (!(place.X >= own.Min.X && place.X <= own.Max.X && place.Y >= own.Min.Y && place.Y <= own.Max.Y) || own.IsEmpty)
            return false;
        if (Panel?.Clipping is not { } clipping)
            return true;
        Vec4 range = clipping.drawRange;
        Vec2 shown = ToLocal(clipping.Transform, point) - new Vec2(range.X, range.Y);
        return MathF.Abs(shown.X) <= range.Z && MathF.Abs(shown.Y) <= range.W;
    }

    /// <summary>
    /// Converts a point in world space to the space of an object, in x and y only. If the object is scaled to 0 the result is NaN, which no
    /// area contains.
    /// </summary>
    private static Vec2 ToLocal(Transform space, Vec3 point)
    {
        ref readonly Mat4 place = ref space.Matrix;
        float x = point.X - place.M41;
        float y = point.Y - place.M42;
        float size = place.M11 * place.M22 - place.M12 * place.M21;
        return size == 0 ? new(float.NaN) : new((x * place.M22 - y * place.M21) / size, (y * place.M11 - x * place.M12) / size);
    }

    private int HighestDepthBelow(Transform at)
    {
        int highest = int.MinValue;
        for (int i = 0; i < at.Count; i++)
        {
            if (!at[i].Obj.Active)
                continue;
            if (at[i].Obj.Get<UIWidget>() is { } widget && widget.panel == Panel)
                highest = Math.Max(highest, widget.depth);
            highest = Math.Max(highest, HighestDepthBelow(at[i]));
        }
        return highest;
    }
}
