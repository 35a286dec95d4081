using Gantry;

namespace Trellis;

public enum ScrollMovement
{
    Horizontal,
    Vertical,
    Unrestricted,
    Custom,
}

/// <summary>
/// Moves the content of a clipped panel, on whose object it stands, by finger, wheel, momentum and spring. Every motion but the
/// spring's goes through <see cref="MoveRelative"/>: the object moves and the clip region moves back, in one step.
/// Subclasses hang the upkeep of their rows there and in <see cref="OnUpdateBySpringPanel"/>.
/// </summary>
[Order(late: -10)]
public class ScrollView : Component
{
    /// <summary>Share of a pull that is followed beyond the ends.</summary>
    private const float Resistance = 0.5f;

    /// <summary>How soon momentum fades, and how soon beyond the ends.</summary>
    private const float Friction = 3;
    private const float EndFriction = 20;

    /// <summary>Units a second that count as standing still.</summary>
    private const float Still = 15;

    /// <summary>Units a second from which on a press only catches the content: nobody aims at a row that runs past.</summary>
    private const float Running = 200;

    private const float SpringBack = 13;
    private const float WheelStrength = 18;

    public ScrollMovement movement = ScrollMovement.Vertical;

    /// <summary>Direction for <see cref="ScrollMovement.Custom"/>.</summary>
    public Vec2 customMovement = Vec2.UnitX;

    /// <summary>Where the content begins.</summary>
    public UIWidget.Pivot contentPivot;

    /// <summary>How far a fling carries; 0 stops with the finger.</summary>
    public float momentumScale = 35;

    /// <summary>Springs back when the content leaves a gap.</summary>
    public bool restrictToPanel = true;

    /// <summary>Units for a step of the wheel.</summary>
    public float wheelStep = 120;

    public ScrollBar? horizontalBar;
    public ScrollBar? verticalBar;

    /// <summary>Takes over where the content comes to rest.</summary>
    public SnapToChild? snapper;

    /// <summary>The finger let go.</summary>
    public HandlerList onDragDone = new();

    /// <summary>Each move is halved.</summary>
    public bool slowDrag;

    /// <summary>A place that was noted before a move.</summary>
    public Vec3 prevLocalPos;

    private Panel? ownPanel;
    private Box measured;

    /// <summary>The stored bounds are up to date. Lists that work them out by themselves set it.</summary>
    protected bool hasMeasured;

    private bool isHeld;
    private Vec2 finger;
    private Vec2 wheelRest;
    private int draggedIn;

    /// <summary>How long the frame of the press was: what the finger did in it comes with the next one.</summary>
    private float behind;

    /// <summary>Units a second.</summary>
    public Vec2 momentum { get; set; }

    /// <summary>Worked out anew at each press; while off, presses and drags do nothing.</summary>
    public bool shouldMoveNow { get; set; } = true;

    public Panel? panel => ownPanel.IsAlive() ? ownPanel : ownPanel = Obj.Get<Panel>();

    public bool canMoveHorizontally =>
        movement is ScrollMovement.Horizontal or ScrollMovement.Unrestricted || movement == ScrollMovement.Custom && customMovement.X != 0;

    public bool canMoveVertically =>
        movement is ScrollMovement.Vertical or ScrollMovement.Unrestricted || movement == ScrollMovement.Custom && customMovement.Y != 0;

    /// <summary>Of the content, in this object's space. Measured once, until something invalidates it.</summary>
    public virtual Box bounds
    {
        get
        {
            if (!hasMeasured)
            {
                hasMeasured = true;
                measured = UiBounds.Of(Transform, Transform);
                if (Wrapped.IsAlive())
                    measured = Wrapped.Extend(measured);
            }
            return measured;
        }
    }

    public virtual bool shouldMoveHorizontally => canMoveHorizontally && bounds.Size.X > View.Width + 0.5f;

    public virtual bool shouldMoveVertically => canMoveVertically && bounds.Size.Y > View.Height + 0.5f;

    /// <summary>The content is larger than the panel shows.</summary>
    public virtual bool shouldMove => !restrictToPanel || shouldMoveHorizontally || shouldMoveVertically;

    /// <summary>The list whose few groups stand for all of the content.</summary>
    internal WrapList? Wrapped { get; set; }

    /// <summary>The part of the panel in which content stands unfaded, around the place of the clip region at offset 0.</summary>
    private Area View
    {
        get
        {
            if (this.panel is not { } panel)
                return default;
            Vec4 region = panel.clipRegion;
            Vec2 edge = panel.clipSoftness;
            return new(region.X, region.Y, region.Z - 2 * edge.X, region.W - 2 * edge.Y);
        }
    }

    public virtual void InvalidateBounds() => hasMeasured = false;

    public virtual void RefreshShouldMove() => shouldMoveNow = shouldMove;

    /// <summary>The current touch was put on the content or lifted from it.</summary>
    public void Press(bool pressed)
    {
        if (!IsLive)
            return;
        bool wasHeld = isHeld;
        isHeld = false;
        InvalidateBounds();
        RefreshShouldMove();
        if (pressed && shouldMoveNow)
        {
            isHeld = true;
            (finger, behind) = (Finger(), Clock.UnscaledDelta);
            if (momentum.Length() > Running)
                UICamera.activeTouch?.clicks = false;
            StopMoving();
        }
        else if (!pressed && wasHeld)
        {
            momentum *= momentumScale / 35;
            onDragDone.Run(this);
            if (momentum.Length() < Still)
                Settle();
        }
    }

    /// <summary>Follows the current touch.</summary>
    public void Drag()
    {
        if (!IsLive || !isHeld)
            return;
        Vec2 now = Finger();
        Vec2 move = Along(now - finger);
        finger = now;
        if (move == Vec2.Zero)
            return;
        draggedIn = Clock.Frame;
        // Smoothed over some frames: the last movement alone says little about a fling.
        momentum = Vec2.Lerp(momentum, move / MathF.Max(Clock.UnscaledDelta + behind, 0.001f), 0.5f);
        behind = 0;
        if (restrictToPanel && Gap() != Vec2.Zero)
            move *= Resistance;
        MoveWorld(new(move, 0));
        OnFinishedLateUpate();
    }

    /// <param name="steps">Of the wheel, away from the player positive.</param>
    public void Scroll(float steps)
    {
        if (!IsLive || steps == 0)
            return;
        InvalidateBounds();
        RefreshShouldMove();
        if (!shouldMoveNow)
            return;
        EndSpring();
        momentum = default;
        // Away from the player is towards the beginning.
        wheelRest += canMoveVertically ? new Vec2(0, -steps * wheelStep) : new Vec2(steps * wheelStep, 0);
    }

    /// <summary>To the beginning that the content's pivot gives.</summary>
    public void ResetPosition()
    {
        InvalidateBounds();
        StopMoving();
        Vec2 pivot = UIWidget.OffsetOf(contentPivot);
        SetDragAmount(pivot.X, 1 - pivot.Y, true);
    }

    /// <summary>Closes the gap between content and panel, if there is one.</summary>
    /// <param name="atOnce">false: springs there.</param>
    /// <returns>Whether there was one.</returns>
    public bool RestrictToView(bool atOnce)
    {
        Vec2 gap = Gap();
        if (gap == Vec2.Zero)
            return false;
        momentum = wheelRest = default;
        if (atOnce)
            MoveRelative(new(gap, 0));
        else
            SpringPanel.Begin(Obj, Transform.LocalPosition + new Vec3(gap, 0), SpringBack);
        return true;
    }

    /// <summary>By a displacement in the world.</summary>
    public void MoveWorld(Vec3 delta)
    {
        if (slowDrag)
            delta *= 0.5f;
        MoveRelative(Transform.Parent is { } parent ? parent.ToLocal(delta) - parent.ToLocal(Vec3.Zero) : delta);
    }

    public virtual void MoveRelative(Vec3 relative)
    {
        Transform.LocalPosition += relative;
        if (this.panel is { } panel)
            panel.clipOffset -= new Vec2(relative.X, relative.Y);
        UpdateScrollBars(false);
    }

    /// <summary>0 to 1 from left to right and from top to bottom.</summary>
    public virtual void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        EndSpring();
        if (this.panel is not { } panel || bounds.IsEmpty)
            return;
        Area view = View;
        Box content = bounds;
        Vec2 middle = new(
            float.Lerp(content.Min.X, content.Max.X - view.Width, x) + view.Width / 2,
            float.Lerp(content.Max.Y, content.Min.Y + view.Height, y) - view.Height / 2
        );
        Vec2 offset = panel.clipOffset;
        if (canMoveHorizontally)
            offset.X = middle.X - view.X;
        if (canMoveVertically)
            offset.Y = middle.Y - view.Y;
        Transform.LocalPosition -= new Vec3(offset - panel.clipOffset, 0);
        panel.clipOffset = offset;
        if (updateScrollbars)
            UpdateScrollBars(true);
    }

    public virtual void UpdateScrollBars(bool recompute)
    {
        if (horizontalBar == null && verticalBar == null || this.panel is not { } panel)
            return;
        if (recompute)
            InvalidateBounds();
        Box content = bounds;
        Area view = View;
        float left = view.X + panel.clipOffset.X - view.Width / 2;
        float top = view.Y + panel.clipOffset.Y + view.Height / 2;
        horizontalBar?.ShowPart(left - content.Min.X, view.Width, content.Size.X);
        verticalBar?.ShowPart(content.Max.Y - top, view.Height, content.Size.Y);
    }

    /// <summary>Widgets that count items in their own way override these two.</summary>
    public virtual void ScrollByItemCount(int itemCount) { }

    public virtual void ScrollByMoveOffset() { }

    /// <summary>The end of each frame's scrolling and of each drag step.</summary>
    protected internal virtual void OnFinishedLateUpate() { }

    /// <summary>The spring has moved the content, past <see cref="MoveRelative"/>.</summary>
    protected internal virtual void OnUpdateBySpringPanel() { }

    protected override void HookEnabled()
    {
        horizontalBar?.onChange.Add(FollowBars);
        verticalBar?.onChange.Add(FollowBars);
        UpdateScrollBars(true);
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // By now all rows are there.
        UpdateScrollBars(true);
        return null;
    }

    protected override void HookDisabled() => isHeld = false;

    protected override void HookLate()
    {
        float passed = Clock.UnscaledDelta;
        if (isHeld)
        {
            // Who holds still before he lets go flings nothing.
            if (draggedIn != Clock.Frame)
                momentum *= 1 - Springs.Share(EndFriction, passed);
        }
        else if (wheelRest != Vec2.Zero)
            Roll(passed);
        else if (momentum != Vec2.Zero)
            Glide(passed);
        OnFinishedLateUpate();
    }

    private void Glide(float passed)
    {
        MoveWorld(new(momentum * passed, 0));
        bool isBeyond = restrictToPanel && Gap() != Vec2.Zero;
        momentum *= 1 - Springs.Share(isBeyond ? EndFriction : Friction, passed);
        if (momentum.Length() < Still)
            Settle();
    }

    private void Roll(float passed)
    {
        Vec2 step = wheelRest.Length() < 0.5f ? wheelRest : wheelRest * Springs.Share(WheelStrength, passed);
        wheelRest -= step;
        MoveWorld(new(step, 0));
        if (snapper is { IsLive: true })
        {
            if (wheelRest == Vec2.Zero)
                snapper.Recenter();
        }
        else if (restrictToPanel)
        {
            // The wheel stops hard at the ends: there is no finger under which it could spring back.
            RestrictToView(true);
        }
    }

    private void Settle()
    {
        momentum = default;
        // The child in the middle may leave a gap on purpose.
        if (restrictToPanel && snapper is not { IsLive: true })
            RestrictToView(false);
    }

    private void StopMoving()
    {
        EndSpring();
        momentum = wheelRest = default;
    }

    private void EndSpring()
    {
        if (Obj.Get<SpringPanel>() is { } spring)
            spring.Enabled = false;
    }

    private void FollowBars()
    {
        StopMoving();
        SetDragAmount(horizontalBar?.value ?? 0, verticalBar?.value ?? 0, false);
    }

    private Vec2 Gap()
    {
        if (panel is not { clips: true } own)
            return default;
        Box content = bounds;
        Vec2 gap = own.OffsetIntoClip(new(content.Min.X, content.Min.Y), new(content.Max.X, content.Max.Y));
        if (!canMoveHorizontally || MathF.Abs(gap.X) < 0.1f)
            gap.X = 0;
        if (!canMoveVertically || MathF.Abs(gap.Y) < 0.1f)
            gap.Y = 0;
        return gap;
    }

    private Vec2 Along(Vec2 move) =>
        movement switch
        {
            ScrollMovement.Horizontal => new(move.X, 0),
            ScrollMovement.Vertical => new(0, move.Y),
            ScrollMovement.Custom when customMovement == Vec2.Zero => Vec2.Zero,
            ScrollMovement.Custom => Vec2.Dot(move, customMovement) / customMovement.LengthSquared() * customMovement,
            _ => move,
        };

    /// <summary>Where the touch is, in the world.</summary>
    private Vec2 Finger()
    {
        Vec3 place = UICamera.PointerInWorld(Obj.Layer);
        return new(place.X, place.Y);
    }
}
