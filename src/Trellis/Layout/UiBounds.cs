using Gantry;

namespace Trellis;

/// <summary>
/// Measures the area that the widgets on and below an object cover together, even if the object is hidden. Disabled widgets and those with
/// <see cref="UIWidget.mExceptBound"/> don't count. Also keeps tooltips on the screen.
/// </summary>
public static class UiBounds
{
    /// <summary>Bounds in world space.</summary>
    public static Box Of(Transform measured, bool inactiveToo = false) => Of(measured, null, inactiveToo);

    /// <summary>
    /// Bounds in the space of <paramref name="relativeTo"/>, or in world space if that is null. Empty if there is no widget.
    /// </summary>
    public static Box Of(Transform measured, Transform? relativeTo, bool inactiveToo = false)
    {
        Sum sum = new(relativeTo, inactiveToo);
        sum.Add(measured);
        return sum.Total ?? default;
    }

    /// <summary>Bounds of a single widget in its own space.</summary>
    public static Box Own(UIWidget widget)
    {
        Vec2 offset = UIWidget.OffsetOf(widget.pivot);
        float left = -offset.X * widget.width;
        float bottom = -offset.Y * widget.height;
        return new(new(left, bottom, 0), new(left + widget.width, bottom + widget.height, 0));
    }

    /// <summary>
    /// Moves a tooltip so that it stays on the screen. Gets and returns the position of its centre, relative to the centre of the screen.
    /// </summary>
    public static Vec2 FitInside(Vec2 place, Vec2 size, Vec2 screen) =>
        new(FitInside(place.X, size.X, screen.X), FitInside(place.Y, size.Y, screen.Y));

    private static float FitInside(float place, float size, float screen) =>
        place >= 0 ? MathF.Min(place, screen / 2 - size / 2) : MathF.Max(place, size / 2 - screen / 2);

    private ref struct Sum
    {
        private readonly Transform? space;
        private readonly bool inactiveToo;
        private readonly Mat4 toSpace = Mat4.Identity;

        /// <summary>
        /// Whether <see cref="space"/> is scaled to 0. Its matrix has no inverse then, so each point is converted by <see
        /// cref="Transform.ToLocal"/>.
        /// </summary>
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
