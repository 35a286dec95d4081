namespace RuneClash.Battle;

// Passes touches on to the hand, which handles them.
public partial class GameCard
{
    public override void OnPress(bool pressed)
    {
        if (CardManager is not { } hand)
            return;
        base.OnPress(pressed);
        if (!IsInPlay)
        {
            // The battle may have ended or been paused during the touch. The card is not held any more then.
            isHeld = false;
            return;
        }
        SetDragOut(false);
        if (pressed == isHeld)
        {
            if (CardMode_ != CardMode.Kickered)
                hand.CardPressEvent(this);
            return;
        }
        isHeld = pressed;
        if (pressed)
        {
            hand.OnDownCard(this);
            return;
        }
        hand.OnUpCard(this);
        OnKeyUp();
    }

    public override void OnDrag(Vec2 delta)
    {
        if (IsInPlay)
            CardManager!.CardDragEvent(null, UICamera.lastEventPosition, false);
    }

    /// <summary>
    /// A card whose object is deactivated during a touch may not be told when the touch ends. Without this reset it would not notice the
    /// next press.
    /// </summary>
    protected override void HookDisabled()
    {
        base.HookDisabled();
        isHeld = false;
    }

    protected override void OnDragDropRelease(SceneObject? surface)
    {
        if (!IsPressedLock())
            base.OnDragDropRelease(surface);
    }
}
