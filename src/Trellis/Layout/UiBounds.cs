using Gantry;

namespace Trellis;

/// <summary>
/// What the widgets below an object cover together. Hidden windows can be measured too: only what is switched off below the
/// measured object is left out, besides widgets that are off or excepted.
/// </summary>
public static class UiBounds
{
    /// <summary>In world space.</summary>
    public static Box Of(Transform measured, bool inactiveToo = false) => Of(measured, null, inactiveToo);

    /// <summary>In the space of another object; empty at its origin when there is no widget.</summary>
    public static Box Of(Transform measured, Transform? relativeTo, bool inactiveToo = false)
    {
        Sum sum = new(relativeTo, inactiveToo);
        sum.Add(measured);
        return sum.Total ?? default;
    }

    /// <summary>Of one widget in its own space.</summary>
    public static Box Own(UIWidget widget)
    {
        Vec2 offset = UIWidget.OffsetOf(widget.pivot);
        float left = -offset.X * widget.width;
        float bottom = -offset.Y * widget.height;
        return new(new(left, bottom, 0), new(left + widget.width, bottom + widget.height, 0));
    }

    /// <summary>Where a menu or note goes so that it stays on the screen. All places are those of middles, with the screen's at 0.</summary>
    public static Vec2 FitInside(Vec2 place, Vec2 size, Vec2 screen) =>
        new(FitInside(place.X, size.X, screen.X), FitInside(place.Y, size.Y, screen.Y));

    private static float FitInside(float place, float size, float screen) =>
        place >= 0 ? MathF.Min(place, screen / 2 - size / 2) : MathF.Max(place, size / 2 - screen / 2);

    private ref struct Sum
    {
        private readonly Transform? space;
        private readonly bool inactiveToo;
        private readonly Mat4 toSpace = Mat4.Identity;

        /// <summary>A space that is flattened to nothing has no inverse; its points are found one by one.</summary>
        private readonly bool isFlat;

        public Box? Total;

        public Sum(Transform? space, bool inactiveToo)
        {
            this.space = space;
            this.inactiveToo = inactiveToo;
            isFlat = space is not null && !Mat4.Invert(space.Matrix, out toSpace);
        }

        public void Add(Transform at)
        {
            foreach (Component component in at.Obj.Components)
                if (component is UIWidget { Enabled: true, mExceptBound: false } widget)
                    Add(widget);
            for (int i = 0; i < at.Count; i++)
                if (inactiveToo || at[i].Obj.OwnActive)
                    Add(at[i]);
        }

        private void Add(UIWidget widget)
        {
            Box own = Own(widget);
            Mat4 matrix = isFlat ? widget.Transform.Matrix : widget.Transform.Matrix * toSpace;
            ReadOnlySpan<Vec3> corners = [own.Min, own.Max, new(own.Min.X, own.Max.Y, 0), new(own.Max.X, own.Min.Y, 0)];
            foreach (Vec3 corner in corners)
            {
                Vec3 point = Vec3.Transform(corner, matrix);
                if (isFlat)
                    point = space!.ToLocal(point);
                Total = Total?.Around(point) ?? new(point, point);
            }
        }
    }
}
