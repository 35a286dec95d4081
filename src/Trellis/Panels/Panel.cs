using Gantry;

namespace Trellis;

/// <summary>Widgets that are drawn together, in front of or behind other panels; may clip them.</summary>
public class Panel : UiRect
{
    private int ownDepth;
    private Vec2 offset;

    /// <summary>Higher is in front.</summary>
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

    /// <summary>Centre x, y, width, height.</summary>
    [Authored]
    public Vec4 clipRegion { get; set; } = new(0, 0, 300, 200);

    /// <summary>Units over which the edges fade.</summary>
    [Authored]
    public Vec2 clipSoftness { get; set; }

    /// <summary>Moves the window over the content: whoever moves the panel by d and this by −d scrolls.</summary>
    public Vec2 clipOffset
    {
        get => offset;
        set
        {
            offset = value;
            onClipMove?.Invoke(this);
        }
    }

    /// <summary>After every move of the clip region, also when the value stayed the same.</summary>
    public event Action<Panel>? onClipMove;

    /// <summary>The depth as authored, once <see cref="KeepOriginDepth"/> has noted it. Copies of a panel keep it.</summary>
    [Authored]
    public int OriginDepth { get; set; }

    [Authored]
    public bool HasOriginDepth { get; set; }

    /// <summary>Of the clip region, or of the screen.</summary>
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

    /// <summary>Centre x, y, half width, half height of what is shown: what clipped effects read.</summary>
    public Vec4 drawRange =>
        clips
            ? new(clipRegion.X + offset.X, clipRegion.Y + offset.Y, clipRegion.Z / 2, clipRegion.W / 2)
            : new(0, 0, width / 2, height / 2);

    public override Vec3[] localCorners
    {
        get
        {
            Vec4 range = drawRange;
            // Without a clip region it is the screen, wherever the panel stands.
            Vec3 middle = clips || root is not { } screen ? new(range.X, range.Y, 0) : Transform.ToLocal(screen.Transform.Position);
            float left = middle.X - range.Z;
            float right = middle.X + range.Z;
            float bottom = middle.Y - range.W;
            float top = middle.Y + range.W;
            return [new(left, bottom, 0), new(left, top, 0), new(right, top, 0), new(right, bottom, 0)];
        }
    }

    protected override float? SafeAreaOffset => 0;

    /// <summary>All live widgets that belong to it, from back to front.</summary>
    internal List<UIWidget> Widgets { get; } = [];

    /// <summary>A widget got another depth.</summary>
    internal bool IsUnsorted { get; set; }

    /// <summary>Place among all that was listed, counted down the tree.</summary>
    internal int Place { get; set; }

    /// <summary>This one or the next above that clips.</summary>
    internal Panel? Clipping { get; set; }

    /// <summary>The move that brings a rectangle of this panel's space inside the clip region, soft edges left out.</summary>
    public Vec2 OffsetIntoClip(Vec2 min, Vec2 max)
    {
        Vec4 range = drawRange;
        Vec2 middle = new(range.X, range.Y);
        Vec2 half = new(range.Z, range.W);
        if (clips)
            half = Vec2.Max(half - clipSoftness, Vec2.Zero);
        return new(Into(min.X, max.X, middle.X - half.X, middle.X + half.X), Into(min.Y, max.Y, middle.Y - half.Y, middle.Y + half.Y));
    }

    /// <summary>When the panel first joins a window, which moves it to its own depth.</summary>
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

    /// <summary>What is smaller than the window goes inside it, what is larger goes where it covers the window.</summary>
    private static float Into(float min, float max, float low, float high)
    {
        if (max - min > high - low)
            (low, high) = (high - (max - min), low + (max - min));
        return min < low ? low - min
            : max > high ? high - max
            : 0;
    }
}
