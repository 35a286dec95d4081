namespace RuneClash.Battle;

// Touches go to the hand, which knows what they mean.
public partial class GameCard
{
    public override void OnPress(bool pressed)
    {
        if (CardManager is not { } hand)
            return;
        base.OnPress(pressed);
        if (!IsInPlay)
        {
            // The battle ended in the middle of the touch: the card must not stay in the player's hand.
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

    /// <summary>What is put away in the middle of a touch never hears of its end, and would take the next touch for it.</summary>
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
