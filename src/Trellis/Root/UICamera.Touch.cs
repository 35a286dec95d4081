using Gantry;

namespace Trellis;

// Turns the pointer into touch events. After each event the pressed and the dragged object are read from `UiTouch` again, because handlers
// may clear or replace them.
public partial class UICamera
{
    /// <summary>The object that still has to get OnPress(false), even if a handler clears <see cref="UiTouch.pressed"/>.</summary>
    private static SceneObject? holder;

    private static SceneObject? hovered;
    private static bool isDragging;

    private static bool isRefilling;

    /// <summary>
    /// Runs <paramref name="fill"/>, which changes the content of places such as list rows. If the place that the player holds pressed or
    /// has just clicked gets another content, the press doesn't become a click and a second click is ignored, because the player didn't
    /// mean the new content.
    /// </summary>
    /// <param name="room">Parent of the places, or a single place.</param>
    public static void Refill(Transform room, Action fill)
    {
        SceneObject? meant =
            Mouse is { isDown: true, clicks: true } ? Mouse.pressed.OrNone()
            : !Mouse.isDown && IsSoon ? clicked.OrNone()
            : null;
        if (isRefilling || meant == null || (meant.Transform != room && !meant.Transform.IsBelow(room)))
        {
            fill();
            return;
        }
        Transform place = meant.Transform;
        while (place != room && place.Parent != room)
            place = place.Parent!;
        string before = LookOf(place.Obj);
        isRefilling = true;
        try
        {
            fill();
        }
        finally
        {
            isRefilling = false;
            if (!place.Obj.IsAlive() || LookOf(place.Obj) != before)
            {
                Mouse.clicks = false;
                ExpectDoubleClick();
            }
        }
    }

    /// <summary>The texts and names of the pictures in a place, to find out whether it has changed.</summary>
    private static string LookOf(SceneObject place) =>
        string.Join(
            '\n',
            place
                .All<UIWidget>()
                .Select(static widget =>
                    widget switch
                    {
                        UILabel label => label.text,
                        UISprite sprite => sprite.spriteName,
                        UITexture picture => picture.mainTexture?.Name,
                        _ => "",
                    }
                )
        );

    private void Step()
    {
        UiTouch touch = Mouse;
        touch.position = lastEventPosition = Pointer.Position;
        touch.moved = Pointer.Moved;
        activeTouch = touch;
        currentCamera = this;
        AwaitDoubleClick();
        try
        {
            if (eventsOff || Pointer.Cancelled)
                Cancel(touch);
            else if (Pointer.WentDown)
                Press(touch);
            else if (touch.isDown)
                Move(touch);
            else
                Hover(touch);
            if (Pointer.WentUp && touch.isDown)
                Release(touch, true);
            if (Pointer.Wheel != 0 && !eventsOff)
            {
                onScroll.Run(static listener => listener());
                Deliver(touch.current, "OnScroll", Pointer.Wheel);
            }
        }
        finally
        {
            activeTouch = null;
            currentCamera = null;
        }
    }

    private void Press(UiTouch touch)
    {
        Hover(touch);
        if (IsSecondClick(touch))
            return;
        touch.isDown = true;
        touch.startPosition = touch.position;
        touch.moved = touch.totalMoved = default;
        touch.held = 0;
        touch.clicks = true;
        isDragging = false;
        touch.pressed = touch.current;
        touch.dragged = null;

        onPress.Run(listener => listener(touch.pressed.OrNone(), true));
        holder = touch.pressed.OrNone();
        // Set `holder` before the event, because handlers may end the touch. If the press was blocked, the object needs no release.
        if (!Deliver(touch.pressed, "OnPress", true))
            holder = null;
        ReleaseFormerHolder(touch);
        selected = touch.pressed.OrNone();
        ReleaseFormerHolder(touch);
    }

    private void Move(UiTouch touch)
    {
        touch.held += Clock.UnscaledDelta;
        if (touch.moved == Vec2.Zero)
            return;
        touch.totalMoved += touch.moved;
        Vec2 moved = touch.moved;
        if (!isDragging)
        {
            if (ToUnits(touch.totalMoved) <= dragThreshold)
                return;
            isDragging = true;
            touch.clicks &= IsSlip(touch.pressed.OrNone());
            // The drag includes the movement so far.
            moved = touch.totalMoved;
            onDragStart.Run(listener => listener(touch.pressed.OrNone()));
            ReleaseFormerHolder(touch);
            touch.dragged = touch.pressed.OrNone();
            Deliver(touch.dragged, "OnDragStart");
            ReleaseFormerHolder(touch);
        }

        SceneObject? under = Pick(touch.position);
        if (under != touch.current)
        {
            touch.clicks = false;
            touch.last = touch.current.OrNone();
            touch.current = under;
            Deliver(touch.last, "OnDragOut", touch.dragged.OrNone());
            Deliver(under, "OnDragOver", touch.dragged.OrNone());
        }
        onDrag.Run(listener => listener(touch.dragged.OrNone(), moved));
        ReleaseFormerHolder(touch);
        Deliver(touch.dragged, "OnDrag", moved);
        ReleaseFormerHolder(touch);
    }

    /// <summary>
    /// Whether a moving press on this object still counts as a click. Buttons and tabs can't be dragged, so the player is only in a hurry.
    /// In a list he wants to scroll.
    /// </summary>
    private static bool IsSlip(SceneObject? pressed) =>
        pressed?.Get<UIWidgetContainer>() != null
        && pressed.Above<ScrollView>() == null
        && !pressed.Components.Any(static part => part is IOnDrag);

    private static void Release(UiTouch touch, bool mayClick)
    {
        touch.isDown = false;
        if (!isDragging)
            touch.current = Pick(touch.position);
        onPress.Run(listener => listener(touch.pressed.OrNone(), false));
        ReleaseFormerHolder(touch);
        bool isOwed = holder is not null;
        holder = null;
        Deliver(touch.pressed, "OnPress", false, isOwed);
        if (isDragging)
        {
            isDragging = false;
            Deliver(touch.current, "OnDragOut", touch.dragged.OrNone());
            Deliver(touch.dragged, "OnDragEnd");
            // Something may have opened under the pointer while it didn't move.
            touch.current = Pick(touch.position);
            // If the drag ended elsewhere or was cancelled, the pointer has left the object on which it began.
            if (hovered != touch.current || !mayClick)
                Over(null);
            // The object has got OnDragOut, but the pointer is still on it. So `Hover` has to send OnOver again.
            hovered = null;
        }
        if (mayClick && touch.clicks)
        {
            bool isClick = touch.pressed.OrNone() == touch.current;
            if (isClick)
                onClick.Run(listener => listener(touch.pressed.OrNone()));
            NoteClick(touch.pressed.OrNone(), touch.position);
            if (isClick)
                Deliver(touch.pressed, "OnClick");
        }
        touch.pressed = touch.dragged = null;
    }

    /// <summary>Ends the touch without a click, for example because the window has lost the focus.</summary>
    private static void Cancel(UiTouch touch)
    {
        if (touch.isDown)
            Release(touch, false);
        Over(null);
        touch.current = null;
    }

    private static void Hover(UiTouch touch)
    {
        if (!touch.isDown)
        {
            SceneObject? under = Pick(touch.position);
            if (under != touch.current)
                touch.last = touch.current.OrNone();
            touch.current = under;
        }
        Over(touch.current);
    }

    private static void Over(SceneObject? under)
    {
        if (hovered == under)
            return;
        SceneObject? former = hovered;
        hovered = under;
        Deliver(former, "OnOver", false);
        Deliver(under, "OnOver", true);
    }

    /// <summary>
    /// Called after an event. If its handler has cleared the pressed object, that object gets its release now. If the handler has replaced
    /// it, the new object gets the release later.
    /// </summary>
    private static void ReleaseFormerHolder(UiTouch touch)
    {
        if (holder is not { } owed || touch.pressed == owed)
            return;
        holder = touch.pressed.OrNone();
        if (holder == null)
            Deliver(owed, "OnPress", false, true);
    }
}
