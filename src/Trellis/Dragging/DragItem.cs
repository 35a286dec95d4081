using Gantry;

namespace Trellis;

/// <summary>
/// An object that the player can drag to a <see cref="DropTarget"/>. The item itself moves, or a copy of it. Subclasses can change when a
/// drag begins and what a drop does (<see cref="OnDragDropRelease"/>). A drop may destroy the item.
/// </summary>
public class DragItem : Component, IOnPress, IOnDragStart, IOnDrag, IOnDragEnd
{
    public enum Restriction
    {
        None,

        /// <summary>Only a movement to the side starts a drag. A vertical one scrolls the list.</summary>
        Horizontal,

        /// <summary>Only a movement up or down starts a drag. A horizontal one scrolls the list.</summary>
        Vertical,

        /// <summary>Movements start no drag. Only a call of <see cref="StartDragging"/> does.</summary>
        PressAndHold,
    }

    /// <summary>Degrees by which a movement must differ from the scroll direction of the list to start a drag.</summary>
    private const float ScrollAngle = 30;

    /// <summary>Seconds in which a dropped item moves to its place.</summary>
    private const float ReturnTime = 0.2f;

    /// <summary>All items that are being dragged.</summary>
    public static List<DragItem> draggedItems { get; } = [];

    public Restriction restriction;

    /// <summary>Drags a copy and leaves the item where it is.</summary>
    public bool cloneOnDrag;

    public bool interactable = true;

    /// <summary>Parent of the item during a drag. null = the item keeps its parent.</summary>
    public Transform? dragRoot;

    /// <summary>The touch that has pressed the item.</summary>
    protected UiTouch? touch;
    protected bool isPressed;
    protected bool isDragging;
    protected UIButton? button;
    protected BoxArea? collider2D;
    protected DragScroll? dragScroll;

    // `parent`, `grid`, `table`, `home` and `order` describe the place to which the item moves when the drag ends. This is its former
    // place, or its new place in the drop target that has taken it.
    protected Transform? parent;
    protected UiRoot? root;
    protected Grid? grid;
    protected Table? table;
    private Vec3 home;
    private int order;
    private bool isCopy;

    public virtual void OnPress(bool pressed)
    {
        isPressed = pressed;
        if (pressed)
            touch = UICamera.activeTouch;
    }

    /// <summary>The pointer has begun to move. Starts the drag if <see cref="restriction"/> allows this direction.</summary>
    public virtual void OnDragStart()
    {
        if (!interactable || !IsLive || touch == null || touch != UICamera.activeTouch || restriction == Restriction.PressAndHold)
            return;
        if (restriction != Restriction.None)
        {
            Vec2 moved = Vec2.Abs(touch.totalMoved);
            float along = restriction == Restriction.Horizontal ? moved.Y : moved.X;
            float across = restriction == Restriction.Horizontal ? moved.X : moved.Y;
            if (MathF.Atan2(across, along) * 180 / MathF.PI < ScrollAngle)
                return;
        }
        StartDragging();
    }

    public virtual void OnDrag(Vec2 delta)
    {
        if (isDragging && touch == UICamera.activeTouch)
            OnDragDropMove(delta);
    }

    /// <summary>Drops the item on the object under the pointer, or on nothing if the touch was cancelled.</summary>
    public virtual void OnDragEnd()
    {
        if (isDragging && touch == UICamera.activeTouch)
            StopDragging(Pointer.Cancelled ? null : Beneath());
    }

    /// <summary>Starts to drag the item, or a copy of it if <see cref="cloneOnDrag"/> is set.</summary>
    public virtual void StartDragging()
    {
        if (!interactable || isDragging)
            return;
        DragItem dragged = this;
        if (cloneOnDrag)
        {
            dragged = Engine.Copy(this, Transform.Parent);
            dragged.cloneOnDrag = false;
            dragged.isCopy = true;
            dragged.TakeOver(touch);
            isPressed = false;
            touch = null;
            UICamera.Deliver(Obj, "OnPress", false);
        }
        dragged.isDragging = true;
        dragged.OnDragDropStart();
    }

    /// <summary>Ends the drag and drops the item on <paramref name="surface"/>. null = on nothing.</summary>
    public void StopDragging(SceneObject? surface)
    {
        if (!isDragging)
            return;
        isDragging = false;
        OnDragDropRelease(surface);
    }

    /// <summary>
    /// Called when the drag begins. Stores the place of the item, and makes <see cref="dragRoot"/> its parent if that is set.
    /// </summary>
    protected virtual void OnDragDropStart()
    {
        if (!draggedItems.Contains(this))
            draggedItems.Add(this);
        dragScroll ??= Obj.Get<DragScroll>();
        Block(true);
        parent = Transform.Parent;
        home = Transform.LocalPosition;
        order = Transform.Order;
        root = Obj.Above<UiRoot>();
        grid = parent?.Obj.Get<Grid>();
        table = parent?.Obj.Get<Table>();

        if (dragRoot.IsAlive())
            Transform.SetParent(dragRoot, keepPlace: true);
        Vec3 place = Transform.LocalPosition;
        Transform.LocalPosition = new(place.X, place.Y, 0);
        Transform.LocalRotation = Quat.Identity;
        if (Obj.Get<PositionTween>() is { } tween)
            tween.Enabled = false;
        if (Obj.Get<SpringPanel>() is { } spring)
            spring.Enabled = false;
        table?.Reposition();
    }

    protected virtual void OnDragDropMove(Vec2 delta)
    {
        float unitsPerPixel = root?.pixelSizeFactor ?? 1;
        Transform.Position += new Vec3(delta * unitsPerPixel, 0);
    }

    /// <summary>
    /// Called when the item is dropped. Hands it to the target. If there is no target that takes it, the item moves back, and a copy is
    /// destroyed.
    /// </summary>
    protected virtual void OnDragDropRelease(SceneObject? surface)
    {
        DropTarget? target = surface.IsAlive() ? surface.Above<DropTarget>() : null;
        if (target == null || !target.Takes(this))
        {
            if (isCopy)
                Engine.Destroy(Obj);
            OnDragDropEnd();
            if (target is not null && target.Container != parent)
                Motion.Refuse(target.Obj);
            return;
        }
        // Close the gap that the item has left.
        grid?.Reposition();
        table?.Reposition();
        isCopy = false;
        parent = target.Container;
        grid = parent.Obj.Get<Grid>();
        table = parent.Obj.Get<Table>();
        order = int.MaxValue;
        home = Vec3.Zero;
        OnDragDropEnd();
        target.Receive(this);
    }

    /// <summary>
    /// Makes <see cref="parent"/> the parent of the item and updates the layout there. Without a layout the item glides to its position.
    /// </summary>
    protected virtual void OnDragDropEnd()
    {
        draggedItems.Remove(this);
        Block(false);
        if (!parent.IsAlive())
        {
            // The parent was destroyed during the drag.
            Engine.Destroy(Obj);
            return;
        }
        Transform.SetParent(parent, keepPlace: true);
        Transform.Order = order;
        if (grid == null && table == null)
            PositionTween.Begin(Obj, ReturnTime, home).ease = TweenEase.Out;
        grid?.Reposition();
        table?.Reposition();
    }

    protected override void HookCreated()
    {
        button = Obj.Get<UIButton>();
        collider2D = Obj.Get<BoxArea>();
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        dragScroll ??= Obj.Get<DragScroll>();
        return null;
    }

    /// <summary>An item that is hidden during a drag is dropped as if there were no target.</summary>
    protected override void HookDisabled() => StopDragging(null);

    protected override void HookDestroyed() => draggedItems.Remove(this);

    /// <summary>The object under the pointer, or null.</summary>
    private SceneObject? Beneath()
    {
        List<BoxArea> areas = UICamera.AllAreasAt(UICamera.PointerInWorld(Obj.Layer));
        return areas.Count > 0 ? areas[0].Obj : null;
    }

    private void TakeOver(UiTouch? running)
    {
        touch = running;
        isPressed = true;
        if (running is not null)
            running.current = running.pressed = running.dragged = running.last = Obj;
    }

    /// <summary>
    /// During a drag the item must not receive touches, so that the pointer finds the target beneath it, and its list must not scroll.
    /// </summary>
    private void Block(bool on)
    {
        if (dragScroll.IsAlive())
            dragScroll.Enabled = !on;
        // Disable only the touch area. A disabled button would turn grey while it is dragged.
        if (collider2D.IsAlive())
            collider2D.Enabled = !on;
    }
}
