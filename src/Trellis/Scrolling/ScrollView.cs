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
/// Scrolls the content of the clipping panel on its object by drags, wheel, momentum and springs. To scroll, it moves the object and moves
/// the clip region back by the same distance. Subclasses can update their rows in <see cref="MoveRelative"/>, in
/// <see cref="SetDragAmount"/> and, for springs, in <see cref="OnUpdateBySpringPanel"/>.
/// </summary>
[Order(late: -10)]
public class ScrollView : Component
{
    /// <summary>Beyond the ends, the content follows a drag only by this share of the pointer's movement.</summary>
    private const float Resistance = 0.5f;

    /// <summary>How strongly momentum is slowed down; see <see cref="Springs"/>.</summary>
    private const float Friction = 3;

    /// <summary>
    /// How strongly momentum is slowed down beyond the ends of the content, and while the player holds the content without moving it.
    /// </summary>
    private const float EndFriction = 20;

    /// <summary>Speed in units per second below which momentum ends.</summary>
    private const float Still = 15;

    /// <summary>
    /// Momentum in units per second above which a press stops the content and clicks nothing, because nobody aims at a row that moves so
    /// fast.
    /// </summary>
    private const float Running = 200;

    /// <summary>Strength of the spring that closes a gap at the ends; see <see cref="Springs"/>.</summary>
    private const float SpringBack = 13;

    /// <summary>Strength of the spring that makes the steps of the wheel smooth.</summary>
    private const float WheelStrength = 18;

    private const float NormalMomentum = 35;

    public ScrollMovement movement = ScrollMovement.Vertical;

    /// <summary>Direction in which drags move the content with <see cref="ScrollMovement.Custom"/>.</summary>
    public Vec2 customMovement = Vec2.UnitX;

    /// <summary>Where <see cref="ResetPosition"/> scrolls to: a corner, an edge or the middle of the content.</summary>
    public UIWidget.Pivot contentPivot;

    /// <summary>How far the content moves on after the release: 35 = normally, 0 = not at all.</summary>
    public float momentumScale = NormalMomentum;

    /// <summary>
    /// Whether the content moves back when it leaves a gap at an edge of the panel, unless there is a <see cref="snapper"/>.
    /// </summary>
    public bool restrictToPanel = true;

    /// <summary>Layout units per step of the wheel.</summary>
    public float wheelStep = 120;

    public ScrollBar? horizontalBar;
    public ScrollBar? verticalBar;

    /// <summary>If set, it decides where the content comes to rest.</summary>
    public SnapToChild? snapper;

    /// <summary>Runs when the player releases the content.</summary>
    public HandlerList onDragDone = new();

    /// <summary>Whether drags, the wheel and momentum move the content only half as far.</summary>
    public bool slowDrag;

    /// <summary>Not used. `src/README.md` explains why unused names stay.</summary>
    public Vec3 prevLocalPos;

    private Panel? ownPanel;
    private Box measured;

    /// <summary>Whether the bounds were measured after the last <see cref="InvalidateBounds"/>.</summary>
    protected bool hasMeasured;

    private bool isHeld;

    /// <summary>The view that the scroll bars show.</summary>
    private Area shownView;

    /// <summary>Last position of the touch in world space.</summary>
    private Vec2 finger;

    /// <summary>Distance that the wheel still has to move the content.</summary>
    private Vec2 wheelRest;

    /// <summary>The last frame in which a drag has moved the content.</summary>
    private int draggedIn;

    /// <summary>
    /// Duration of the frame in which the press came, 0 after the first drag. Added to the time of the first drag, which can include
    /// movement from that frame, see <see cref="Feed"/>.
    /// </summary>
    private float behind;

    /// <summary>In units per second.</summary>
    public Vec2 momentum { get; set; }

    /// <summary>
    /// Whether drags and the wheel can move the content. Taken from <see cref="shouldMove"/> at each press, release and turn of the wheel.
    /// </summary>
    public bool shouldMoveNow { get; set; } = true;

    public Panel? panel => ownPanel.IsAlive() ? ownPanel : ownPanel = Obj.Get<Panel>();

    public bool canMoveHorizontally =>
        movement is ScrollMovement.Horizontal or ScrollMovement.Unrestricted || movement == ScrollMovement.Custom && customMovement.X != 0;

    public bool canMoveVertically =>
        movement is ScrollMovement.Vertical or ScrollMovement.Unrestricted || movement == ScrollMovement.Custom && customMovement.Y != 0;

    /// <summary>
    /// Bounds of the content in the space of this object. Measured only once until <see cref="InvalidateBounds"/> is called.
    /// </summary>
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

    /// <summary>Whether there is anything to scroll. Always true without <see cref="restrictToPanel"/>.</summary>
    public virtual bool shouldMove => !restrictToPanel || shouldMoveHorizontally || shouldMoveVertically;

    /// <summary>
    /// A <see cref="WrapList"/> below this object. null = there is none. It shows a long list with a few groups of widgets, so
    /// <see cref="bounds"/> asks it for the size of the whole list.
    /// </summary>
    internal WrapList? Wrapped { get; set; }

    /// <summary>The clip region without its soft edges, for a clip offset of 0.</summary>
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

    /// <summary>Called when the content is pressed or released.</summary>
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
            momentum *= momentumScale / NormalMomentum;
            onDragDone.Run(this);
            if (momentum.Length() < Still)
                Settle();
        }
    }

    /// <summary>Moves the content with the active touch.</summary>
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
        // Take the average of some frames, because the speed of a single one varies too much.
        momentum = Vec2.Lerp(momentum, move / MathF.Max(Clock.UnscaledDelta + behind, 0.001f), 0.5f);
        behind = 0;
        if (restrictToPanel && Gap() != Vec2.Zero)
            move *= Resistance;
        MoveWorld(new(move, 0));
        OnFinishedLateUpate();
    }

    /// <param name="steps">Steps of the mouse wheel. Positive = away from the player.</param>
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
        // Away from the player shows what is above or on the left.
        wheelRest += canMoveVertically ? new Vec2(0, -steps * wheelStep) : new Vec2(steps * wheelStep, 0);
    }

    /// <summary>Scrolls to <see cref="contentPivot"/>.</summary>
    public void ResetPosition()
    {
        InvalidateBounds();
        StopMoving();
        Vec2 pivot = UIWidget.OffsetOf(contentPivot);
        SetDragAmount(pivot.X, 1 - pivot.Y, true);
    }

    /// <summary>Closes a gap between the content and an edge of the panel.</summary>
    /// <param name="atOnce">false: a spring moves the content.</param>
    /// <returns>Whether there was a gap.</returns>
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

    /// <summary>Moves the content by a distance in world space, or by half of it with <see cref="slowDrag"/>.</summary>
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

    /// <summary>Scrolls to a position between 0 and 1, from left to right and from top to bottom.</summary>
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
        Area view = shownView = View;
        float left = view.X + panel.clipOffset.X - view.Width / 2;
        float top = view.Y + panel.clipOffset.Y + view.Height / 2;
        horizontalBar?.ShowPart(left - content.Min.X, view.Width, content.Size.X);
        verticalBar?.ShowPart(content.Max.Y - top, view.Height, content.Size.Y);
    }

    /// <summary>This method and the next one do nothing here. Lists that count their items can override them.</summary>
    public virtual void ScrollByItemCount(int itemCount) { }

    public virtual void ScrollByMoveOffset() { }

    /// <summary>Called after the scrolling of each frame and after each drag.</summary>
    protected internal virtual void OnFinishedLateUpate() { }

    /// <summary>
    /// Called after each step of a <see cref="SpringPanel"/>, which moves the content without <see cref="MoveRelative"/>.
    /// </summary>
    protected internal virtual void OnUpdateBySpringPanel() { }

    protected override void HookEnabled()
    {
        horizontalBar?.onChange.Add(FollowBars);
        horizontalBar?.view = this;
        verticalBar?.onChange.Add(FollowBars);
        verticalBar?.view = this;
        UpdateScrollBars(true);
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Rows may have been added since HookEnabled.
        UpdateScrollBars(true);
        return null;
    }

    protected override void HookDisabled() => isHeld = false;

    protected override void HookLate()
    {
        float passed = Clock.UnscaledDelta;
        if (wheelRest != Vec2.Zero)
            Roll(passed);
        else if (isHeld)
        {
            // If the player stops before the release, the content moves on less, or not at all.
            if (draggedIn != Clock.Frame)
                momentum *= 1 - Springs.Share(EndFriction, passed);
        }
        else if (momentum != Vec2.Zero)
            Glide(passed);
        if (shownView != View)
            UpdateScrollBars(false);
        OnFinishedLateUpate();
    }

    private void Glide(float passed)
    {
        // The content also gets slower within the frame. Otherwise it would move much too far in a slow one.
        MoveWorld(new(momentum * (Springs.Share(Friction, passed) / Friction), 0));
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
            // Unlike a drag, the wheel doesn't move the content beyond the ends.
            RestrictToView(true);
        }
    }

    private void Settle()
    {
        momentum = default;
        // A snapper may leave a gap on purpose, to keep a child in the middle.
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

    /// <summary>The movement that closes the gap between the content and the edges of the panel. Zero = nothing has to move.</summary>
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

    /// <summary>The part of a movement that the list can follow.</summary>
    private Vec2 Along(Vec2 move) =>
        movement switch
        {
            ScrollMovement.Horizontal => new(move.X, 0),
            ScrollMovement.Vertical => new(0, move.Y),
            ScrollMovement.Custom when customMovement == Vec2.Zero => Vec2.Zero,
            ScrollMovement.Custom => Vec2.Dot(move, customMovement) / customMovement.LengthSquared() * customMovement,
            _ => move,
        };

    /// <summary>Position of the active touch in world space.</summary>
    private Vec2 Finger()
    {
        Vec3 place = UICamera.PointerInWorld(Obj.Layer);
        return new(place.X, place.Y);
    }
}
