using Gantry;

namespace Trellis;

/// <summary>
/// Base class of panels and widgets: a rectangle with an alpha and four anchors. Panel and root are looked up when they are needed, not in
/// <see cref="HookCreated"/>, because the object can get another parent later.
/// </summary>
public abstract partial class UiRect : Component
{
    /// <summary>The <see cref="Engine.TreeVersion"/> for which the next three fields were looked up.</summary>
    private int seenTree = -1;
    private UiRect? above;
    private Panel? nearestPanel;
    private UiRoot? nearestRoot;

    public abstract float alpha { get; set; }

    /// <summary>Own alpha multiplied by that of all panels and widgets above.</summary>
    public float shownAlpha => Above is { } next ? alpha * next.shownAlpha : alpha;

    /// <summary>The nearest panel on this object or above.</summary>
    public Panel? panel
    {
        get
        {
            LookUpAncestors();
            return nearestPanel;
        }
    }

    public UiRoot? root
    {
        get
        {
            LookUpAncestors();
            return nearestRoot;
        }
    }

    /// <summary>Bottom left, top left, top right and bottom right corner in the space of this object.</summary>
    public abstract Vec3[] localCorners { get; }

    public Vec3[] worldCorners
    {
        get
        {
            Vec3[] corners = localCorners;
            for (int i = 0; i < corners.Length; i++)
                corners[i] = Transform.ToWorld(corners[i]);
            return corners;
        }
    }

    /// <summary>The nearest panel or widget above this one. A panel also counts as above the widgets on its own object.</summary>
    internal UiRect? Above
    {
        get
        {
            LookUpAncestors();
            return above;
        }
    }

    /// <summary>The value of <see cref="shownAlpha"/> in the current frame.</summary>
    internal float FrameAlpha { get; set; }

    /// <summary>Moves the rectangle and changes its anchors, so that they keep it at the new position.</summary>
    public void MoveBy(Vec3 difference)
    {
        Transform.LocalPosition += difference;
        Shift(leftAnchor, difference.X);
        Shift(rightAnchor, difference.X);
        Shift(bottomAnchor, difference.Y);
        Shift(topAnchor, difference.Y);
    }

    /// <summary>Sets position and size in the space of the parent.</summary>
    protected internal abstract void SetRect(float left, float bottom, float width, float height);

    protected override void HookEnabled() => AnchorOnEnable();

    /// <summary>
    /// Sets what <see cref="LookUpAncestors"/> would look up. <see cref="Stage"/> knows it already when it visits the tree.
    /// </summary>
    internal void SetAncestors(UiRect? next, Panel? panelAbove, UiRoot rootAbove)
    {
        above = next;
        nearestPanel = panelAbove;
        nearestRoot = rootAbove;
        seenTree = Engine.TreeVersion;
    }

    /// <summary>What counts as above the children of an object: its widget, or its panel if it has no widget.</summary>
    internal static UiRect? LowestOn(SceneObject obj) => (UiRect?)obj.Get<UIWidget>() ?? obj.Get<Panel>();

    private void LookUpAncestors()
    {
        if (seenTree == Engine.TreeVersion || !this.IsAlive())
            return;
        seenTree = Engine.TreeVersion;
        nearestPanel = Obj.Above<Panel>();
        nearestRoot = Obj.Above<UiRoot>();
        above = this is Panel ? null : Obj.Get<Panel>();
        for (Transform? at = Transform.Parent; at is not null && above == null; at = at.Parent)
            above = LowestOn(at.Obj);
    }

    private static void Shift(AnchorEdge? edge, float difference)
    {
        if (edge is not null)
            edge.absolute += difference;
    }
}
