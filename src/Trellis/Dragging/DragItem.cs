using Gantry;

namespace Trellis;

/// <summary>
/// A thing that the player picks up and drops on another: itself, or a copy that takes over the touch. Subclasses decide when a
/// drag begins (<see cref="OnDragStart"/>) and what a drop does (<see cref="OnDragDropRelease"/>); the item may be destroyed there.
/// </summary>
public class DragItem : Component, IOnPress, IOnDragStart, IOnDrag, IOnDragEnd
{
    public enum Restriction
    {
        None,

        /// <summary>Starts sideways only: up and down scrolls the list.</summary>
        Horizontal,

        /// <summary>Starts up and down only.</summary>
        Vertical,

        /// <summary>Starts no drag.</summary>
        PressAndHold,
    }

    /// <summary>Least angle between a movement and the direction in which the list scrolls.</summary>
    private const float ScrollAngle = 30;

    private const float FlightHome = 0.2f;

    /// <summary>All that are under way.</summary>
    public static List<DragItem> draggedItems { get; } = [];

    public Restriction restriction;

    /// <summary>A copy travels, the item stays.</summary>
    public bool cloneOnDrag;

    public bool interactable = true;

    /// <summary>Parent while under way; none = it stays below its own.</summary>
    public Transform? dragRoot;

    /// <summary>The touch that presses the item.</summary>
    protected UiTouch? touch;
    protected bool isPressed;
    protected bool isDragging;
    protected UIButton? button;
    protected BoxArea? collider2D;
    protected DragScroll? dragScroll;

    // Noted at the lift.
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

    /// <summary>The finger began to move: starts the drag when the item may go that way.</summary>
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

    public virtual void OnDragEnd()
    {
        if (isDragging && touch == UICamera.activeTouch)
            StopDragging(Beneath());
    }

    /// <summary>Sends the item on its way, or a copy of it.</summary>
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

    /// <summary>Ends the drag over that object, or over none.</summary>
    public void StopDragging(SceneObject? surface)
    {
        if (!isDragging)
            return;
        isDragging = false;
        OnDragDropRelease(surface);
    }

    /// <summary>The lift: out of its list, and out of the pointer's way.</summary>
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

    /// <summary>Dropped: on a target that takes it, else back where it came from.</summary>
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
        // The others close up where it was.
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

    /// <summary>Below its parent again, which is laid out anew; without a layout it flies to its place.</summary>
    protected virtual void OnDragDropEnd()
    {
        draggedItems.Remove(this);
        Block(false);
        if (!parent.IsAlive())
        {
            // nobody waits for it any more
            Engine.Destroy(Obj);
            return;
        }
        Transform.SetParent(parent, keepPlace: true);
        Transform.Order = order;
        if (grid == null && table == null)
            PositionTween.Begin(Obj, FlightHome, home).ease = TweenEase.Out;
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

    /// <summary>Hidden in mid-drag, it is dropped over nothing.</summary>
    protected override void HookDisabled() => StopDragging(null);

    protected override void HookDestroyed() => draggedItems.Remove(this);

    /// <summary>The area in front, under the finger.</summary>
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

    /// <summary>Whatever is dragged, the pointer must see through it, and the list must stand still.</summary>
    private void Block(bool on)
    {
        if (dragScroll.IsAlive())
            dragScroll.Enabled = !on;
        // The area alone: a button that is switched off would turn grey in the player's hand.
        if (collider2D.IsAlive())
            collider2D.Enabled = !on;
    }
}
