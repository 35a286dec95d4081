using Gantry;

namespace Trellis;

/// <summary>Draws the widgets below it in the tree as one layer, in front of or behind the layers of other panels. Can clip them.</summary>
public class Panel : UiRect
{
    private int ownDepth;
    private Vec2 offset;

    /// <summary>Panels with a higher depth are in front.</summary>
    [Authored]
    public int depth
    {
        get => ownDepth;
        set
        {
            if (ownDepth == value)
                return;
            ownDepth = value;
            Stage.PanelsMoved = true;
        }
    }

    [Authored]
    public override float alpha { get; set; } = 1;

    /// <summary>Shows only what lies within the clip region.</summary>
    [Authored]
    public bool clips { get; set; }

    /// <summary>Centre x, centre y, width and height.</summary>
    [Authored]
    public Vec4 clipRegion { get; set; } = new(0, 0, 300, 200);

    /// <summary>Width of the border in which the content fades out at the left and right (x) and at the top and bottom (y).</summary>
    [Authored]
    public Vec2 clipSoftness { get; set; }

    /// <summary>
    /// Moves the clip region. To scroll, move the panel by d and change this offset by −d, so that the region stays in its place.
    /// </summary>
    public Vec2 clipOffset
    {
        get => offset;
        set
        {
            offset = value;
            onClipMove?.Invoke(this);
        }
    }

    /// <summary>Raised whenever <see cref="clipOffset"/> is set, even to the same value.</summary>
    public event Action<Panel>? onClipMove;

    /// <summary>The depth from the layout, as stored by <see cref="KeepOriginDepth"/>. Copies of the panel get it too.</summary>
    [Authored]
    public int OriginDepth { get; set; }

    [Authored]
    public bool HasOriginDepth { get; set; }

    /// <summary>Size of the clip region, or of the screen if the panel doesn't clip.</summary>
    public float width
    {
        get => clips ? clipRegion.Z : root?.activeWidth ?? Display.Width;
        set => clipRegion = clipRegion with { Z = value };
    }

    /// <inheritdoc cref="width"/>
    public float height
    {
        get => clips ? clipRegion.W : root?.activeHeight ?? Display.Height;
        set => clipRegion = clipRegion with { W = value };
    }

    public Vec2 viewSize => new(width, height);

    /// <summary>
    /// The clip region with its offset: centre x, centre y, half width and half height. If the panel doesn't clip, a region as large as the
    /// screen.
    /// </summary>
    public Vec4 drawRange =>
        clips
            ? new(clipRegion.X + offset.X, clipRegion.Y + offset.Y, clipRegion.Z / 2, clipRegion.W / 2)
            : new(0, 0, width / 2, height / 2);

    public override Vec3[] localCorners
    {
        get
        {
            Vec4 range = drawRange;
            // A panel that doesn't clip covers the screen, whatever its position.
            Vec3 middle = clips || root is not { } screen ? new(range.X, range.Y, 0) : Transform.ToLocal(screen.Transform.Position);
            float left = middle.X - range.Z;
            float right = middle.X + range.Z;
            float bottom = middle.Y - range.W;
            float top = middle.Y + range.W;
            return [new(left, bottom, 0), new(left, top, 0), new(right, top, 0), new(right, bottom, 0)];
        }
    }

    protected override float? SafeAreaOffset => 0;

    /// <summary>All live widgets of the panel, from back to front.</summary>
    internal List<UIWidget> Widgets { get; } = [];

    /// <summary>Whether <see cref="Widgets"/> must be sorted, for example because a depth has changed.</summary>
    internal bool IsUnsorted { get; set; }

    /// <summary>
    /// Position in the order in which <see cref="Stage"/> visits the tree. Among panels of the same depth, the last one is in front.
    /// </summary>
    internal int Place { get; set; }

    /// <summary>This panel if it clips, or else the nearest panel above it that does. null = there is none.</summary>
    internal Panel? Clipping { get; set; }

    /// <summary>
    /// Returns the movement that brings a rectangle in the space of this panel into the clip region, without its soft edges.
    /// </summary>
    public Vec2 OffsetIntoClip(Vec2 min, Vec2 max)
    {
        Vec4 range = drawRange;
        Vec2 middle = new(range.X, range.Y);
        Vec2 half = new(range.Z, range.W);
        if (clips)
            half = Vec2.Max(half - clipSoftness, Vec2.Zero);
        return new(Into(min.X, max.X, middle.X - half.X, middle.X + half.X), Into(min.Y, max.Y, middle.Y - half.Y, middle.Y + half.Y));
    }

    /// <summary>Stores the depth from the layout. Called when the panel becomes part of a window, which changes the depth.</summary>
    public void KeepOriginDepth()
    {
        if (HasOriginDepth)
            return;
        HasOriginDepth = true;
        OriginDepth = ownDepth;
    }

    protected internal override void SetRect(float left, float bottom, float width, float height)
    {
        Vec3 scale = Transform.LocalScale;
        Vec3 place = Transform.LocalPosition;
        Vec2 middle = (new Vec2(left + width / 2, bottom + height / 2) - new Vec2(place.X, place.Y)) / new Vec2(scale.X, scale.Y);
        clipRegion = new(middle - offset, width / scale.X, height / scale.Y);
    }

    /// <summary>
    /// The movement along one axis. A range that is smaller than the region moves inside it. A larger one moves so that it covers the
    /// region.
    /// </summary>
    private static float Into(float min, float max, float low, float high)
    {
        float length = max - min;
        if (length > high - low)
            (low, high) = (high - length, low + length);
        return min < low ? low - min
            : max > high ? high - max
            : 0;
    }
}
