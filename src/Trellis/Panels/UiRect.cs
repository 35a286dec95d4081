using Gantry;

namespace Trellis;

/// <summary>
/// Base of panels and widgets: a rectangle with an alpha and four anchors. Panel and root are looked up when asked for,
/// never in the created hook: a layout is often built before it hangs below its window.
/// </summary>
public abstract partial class UiRect : Component
{
    private int seenTree = -1;
    private UiRect? above;
    private Panel? nearestPanel;
    private UiRoot? nearestRoot;

    public abstract float alpha { get; set; }

    /// <summary>Own alpha × that of all rectangles above.</summary>
    public float shownAlpha => Above is { } next ? alpha * next.shownAlpha : alpha;

    /// <summary>The nearest on this object or above.</summary>
    public Panel? panel
    {
        get
        {
            Look();
            return nearestPanel;
        }
    }

    public UiRoot? root
    {
        get
        {
            Look();
            return nearestRoot;
        }
    }

    /// <summary>Bottom left, top left, top right, bottom right, in this object's space.</summary>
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

    /// <summary>The next rectangle up: a panel on the same object lies above its widgets.</summary>
    internal UiRect? Above
    {
        get
        {
            Look();
            return above;
        }
    }

    /// <summary><see cref="shownAlpha"/> as the current frame draws it.</summary>
    internal float FrameAlpha { get; set; }

    /// <summary>Moves it and keeps its anchors, which then hold the new place.</summary>
    public void MoveBy(Vec3 difference)
    {
        Transform.LocalPosition += difference;
        Shift(leftAnchor, difference.X);
        Shift(rightAnchor, difference.X);
        Shift(bottomAnchor, difference.Y);
        Shift(topAnchor, difference.Y);
    }

    /// <summary>Puts the rectangle there, in the parent's space.</summary>
    protected internal abstract void SetRect(float left, float bottom, float width, float height);

    protected override void HookEnabled() => AnchorOnEnable();

    /// <summary>What a walk down the tree has found out already.</summary>
    internal void Know(UiRect? next, Panel? panelAbove, UiRoot rootAbove)
    {
        (above, nearestPanel, nearestRoot) = (next, panelAbove, rootAbove);
        seenTree = Engine.TreeVersion;
    }

    /// <summary>The rectangle of an object that lies below whatever hangs under it.</summary>
    internal static UiRect? LowestOn(SceneObject obj) => (UiRect?)obj.Get<UIWidget>() ?? obj.Get<Panel>();

    private void Look()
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
