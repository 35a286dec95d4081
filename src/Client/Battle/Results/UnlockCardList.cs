/*
 * Lets sorted cards appear one after another and runs an exit action on a later touch. SetData
 * comes before Refresh, which shows the stored cards and restarts the time in which OnExit ignores
 * touches; HookFrame counts that time.
 */
using RuneClash.Lobby;

namespace RuneClash.Battle;

/// <summary>Shows the cards that a new rank unlocks.</summary>
public sealed class UnlockCardList : Component
{
    public UIRewardCard? tempCard;
    public Grid? cardGride;

    /// <summary>Seconds between two cards.</summary>
    public float delayEachTime = 0.2f;

    /// <summary>Seconds after <see cref="Refresh"/> in which touches are ignored.</summary>
    public float touchDelayTime = 2;

    private Rows<UIRewardCard>? unlockCardList;
    private List<CardProperty> unlockCardPropList = [];
    private Action? onExit;
    private float touchDelayTick;

    public void SetData(List<CardProperty> cards, Action? exit)
    {
        unlockCardPropList = [.. cards];
        // Ascending by rarity, then cost, then id, so the cheaper of two equally rare cards comes
        // first.
        unlockCardPropList.Sort(static (a, b) => (a.CARD_RARITY, a.COST, a.CARD_ID).CompareTo((b.CARD_RARITY, b.COST, b.CARD_ID)));
        onExit = exit;
    }

    public void Refresh()
    {
        touchDelayTick = 0;
        unlockCardList ??= new(tempCard, cardGride);
        unlockCardList.Show(
            unlockCardPropList,
            (shown, card, i) =>
            {
                shown.SetInfo(card, true, null);
                // With the default delay of 0.2, the third card (i = 2) gets 0.4 seconds.
                shown.Play(i * delayEachTime);
            }
        );
    }

    /// <summary>Shows the remaining cards at once and calls the exit action.</summary>
    [TrellisEventHandler]
    public void OnExit()
    {
        if (touchDelayTick < touchDelayTime)
            return;
        for (int i = 0; i < unlockCardList?.Count; i++)
            unlockCardList[i].PlayLastFrame();
        Action? exit = onExit;
        // Cleared before the call, so another touch can't repeat the action.
        onExit = null;
        exit?.Invoke();
    }

    protected override void HookFrame()
    {
        if (touchDelayTick < touchDelayTime)
            touchDelayTick += Clock.Delta;
    }
}
