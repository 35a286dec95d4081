using Gantry;

namespace Trellis;

/// <summary>When the anchors of a panel or widget are applied.</summary>
public enum AnchorMode
{
    /// <summary>
    /// When the object is activated or gets a new parent, and when <see cref="UiRect.AnchorAll"/> is called, for example after the size of
    /// the screen has changed.
    /// </summary>
    OnEnable,

    EachFrame,

    /// <summary>Only when <see cref="UiRect.UpdateAnchors"/> is called.</summary>
    ByHand,
}

/// <summary>Ties one edge of a rectangle to a position between two opposite edges of a target.</summary>
[Authored]
public sealed class AnchorEdge
{
    /// <summary>Any object. One without panel or widget counts as a point. null = the screen.</summary>
    public SceneObject? target;

    /// <summary>0 = the target's left or bottom edge, 1 = its right or top edge.</summary>
    public float relative;

    /// <summary>Layout units that are added to that position.</summary>
    public float absolute;

    /// <summary>The panel or widget of the target, looked up at the first use. A target without one counts as a point.</summary>
    internal UiRect? Rect;

    internal bool HasLooked;
}

public abstract partial class UiRect
{
    /// <summary>The anchors of the four edges. null = the edge is not anchored.</summary>
    public AnchorEdge? leftAnchor;
    public AnchorEdge? rightAnchor;
    public AnchorEdge? bottomAnchor;
    public AnchorEdge? topAnchor;

    public AnchorMode anchorMode;

    /// <summary>The parent for which the anchors were applied last.</summary>
    private Transform? anchoredBelow;

    /// <summary>
    /// Set if some anchors could not be applied because their parent has scale 0. <see cref="Stage"/> tries again in each frame.
    /// </summary>
    internal static bool SomeWait { get; set; }

    public bool hasAnchors => leftAnchor is not null || rightAnchor is not null || bottomAnchor is not null || topAnchor is not null;

    // The relative positions of the anchors. Unless `SafeAreaOffset` is null, they are kept within the safe area, the part of the screen
    // without cut-outs.
    public float left_Anchor_relative => Safe(leftAnchor, Display.SafeArea.X, Display.SafeArea.Width, 0, Display.Width);

    public float right_Anchor_relative => Safe(rightAnchor, Display.SafeArea.X, Display.SafeArea.Width, 0, Display.Width);

    public float bottom_Anchor_relative =>
        Safe(bottomAnchor, Display.SafeArea.Y, Display.SafeArea.Height, SafeAreaOffset ?? 0, Display.Height);

    public float top_Anchor_relative => Safe(topAnchor, Display.SafeArea.Y, Display.SafeArea.Height, 0, Display.Height);

    /// <summary>Pixels that are added to the bottom edge of the safe area. null = the anchors may use the whole screen.</summary>
    protected abstract float? SafeAreaOffset { get; }

    /// <summary>Applies the anchors now. If only one of two opposite edges is anchored, the size stays the same.</summary>
    public void UpdateAnchors()
    {
        if (!hasAnchors)
            return;
        // With a parent of scale 0 all positions are the same, so there is nothing to calculate. `Stage` tries again in each frame.
        if (Transform.Parent is { WorldScale: { X: 0 } or { Y: 0 } })
        {
            (anchoredBelow, SomeWait) = (null, true);
            return;
        }
        anchoredBelow = Transform.Parent;
        Vec4 now = RectInParent;
        (float left, float right) = Ends(now.X, now.X + now.Z, leftAnchor, left_Anchor_relative, rightAnchor, right_Anchor_relative, false);
        (float bottom, float top) = Ends(now.Y, now.Y + now.W, bottomAnchor, bottom_Anchor_relative, topAnchor, top_Anchor_relative, true);
        SetRect(left, bottom, right - left, top - bottom);
    }

    /// <summary>
    /// Applies the anchors of all live panels and widgets on and below an object, except those with <see cref="AnchorMode.ByHand"/>.
    /// Parents come before their children. Call it when the size of the screen or of an anchor target has changed.
    /// </summary>
    public static void AnchorAll(Transform from)
    {
        foreach (Component component in from.Obj.Components)
            if (component is UiRect { hasAnchors: true, IsLive: true } rect && rect.anchorMode != AnchorMode.ByHand)
                rect.UpdateAnchors();
        for (int i = 0; i < from.Count; i++)
            if (from[i].Obj.Active)
                AnchorAll(from[i]);
    }

    /// <summary>
    /// Called before the panels are drawn. Applies the anchors in <see cref="AnchorMode.EachFrame"/>, and those in
    /// <see cref="AnchorMode.OnEnable"/> that were not yet applied below the current parent.
    /// </summary>
    internal void FollowAnchors()
    {
        if (hasAnchors && (anchorMode == AnchorMode.EachFrame || anchorMode == AnchorMode.OnEnable && Transform.Parent != anchoredBelow))
            UpdateAnchors();
    }

    private void AnchorOnEnable()
    {
        if (hasAnchors && anchorMode != AnchorMode.ByHand)
            UpdateAnchors();
    }

    /// <summary>Left, bottom, width and height in the space of the parent.</summary>
    private Vec4 RectInParent
    {
        get
        {
            Vec3[] corners = localCorners;
            Vec3 place = Transform.LocalPosition;
            Vec3 scale = Transform.LocalScale;
            Vec3 low = corners[0] * scale + place;
            Vec3 high = corners[2] * scale + place;
            return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }

    private float Safe(AnchorEdge? edge, float start, float length, float offset, float screen)
    {
        float share = edge?.relative ?? 0;
        float low = (start + offset) / screen;
        float high = (start + length) / screen;
        return SafeAreaOffset == null || low > high ? share : float.Clamp(share, low, high);
    }

    private (float, float) Ends(
        float low,
        float high,
        AnchorEdge? lowEdge,
        float lowShare,
        AnchorEdge? highEdge,
        float highShare,
        bool isUpright
    )
    {
        float size = high - low;
        float? first = Place(lowEdge, lowShare, isUpright);
        float? last = Place(highEdge, highShare, isUpright);
        return (first, last) switch
        {
            (null, null) => (low, high),
            ({ } only, null) => (only, only + size),
            (null, { } only) => (only - size, only),
            ({ } from, { } to) => (from, to),
        };
    }

    /// <summary>
    /// Position of an edge along one axis in the space of the parent. null = the edge is not anchored, its target was destroyed, or it is
    /// anchored to the screen and there is no <see cref="UiRoot"/> above.
    /// </summary>
    private float? Place(AnchorEdge? edge, float share, bool isUpright)
    {
        if (edge == null)
            return null;
        Vec3 low;
        Vec3 high;
        if (edge.target == null)
        {
            if (root is not { } screen)
                return null;
            Vec3 half = new(screen.activeWidth / 2, screen.activeHeight / 2, 0);
            (low, high) = (screen.Transform.Position - half, screen.Transform.Position + half);
        }
        else if (!edge.target.IsAlive())
        {
            return null;
        }
        else if (RectOf(edge) is { } rect)
        {
            Vec3[] corners = rect.worldCorners;
            (low, high) = (corners[0], corners[2]);
        }
        else
        {
            low = high = edge.target.Transform.Position;
        }
        if (Transform.Parent is { } parent)
            (low, high) = (parent.ToLocal(low), parent.ToLocal(high));
        return edge.absolute + (isUpright ? float.Lerp(low.Y, high.Y, share) : float.Lerp(low.X, high.X, share));
    }

    private static UiRect? RectOf(AnchorEdge edge)
    {
        if (!edge.HasLooked)
        {
            edge.HasLooked = true;
            edge.Rect = edge.target?.Get<UiRect>();
        }
        return edge.Rect.OrNone();
    }
}
