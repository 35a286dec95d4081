using RuneClash.Lobby;

namespace RuneClash.Battle;

/// <summary>Deals out the cards that a new rank opens.</summary>
public sealed class UnlockCardList : Component
{
    public Blueprint? tempCard;
    public Grid? cardGride;

    /// <summary>Seconds between two cards, and before a touch counts.</summary>
    public float delayEachTime = 0.2f, touchDelayTime = 2;

    private readonly List<UIRewardCard> unlockCardList = [];
    private List<CardProperty> unlockCardPropList = [];
    private Action? onExit;
    private float touchDelayTick;

    public void SetData(List<CardProperty> cards, Action? exit)
    {
        unlockCardPropList = [.. cards];
        unlockCardPropList.Sort(static (a, b) => (a.CARD_RARITY, a.COST, a.CARD_ID).CompareTo((b.CARD_RARITY, b.COST, b.CARD_ID)));
        onExit = exit;
    }

    public void Refresh()
    {
        foreach (UIRewardCard former in unlockCardList)
            Engine.DestroyNow(former.OrNone()?.Obj);
        unlockCardList.Clear();
        touchDelayTick = 0;
        if (tempCard == null || !cardGride.IsAlive())
            return;
        foreach (CardProperty card in unlockCardPropList)
        {
            if (UiTree.Add(cardGride.Transform, tempCard).Get<UIRewardCard>() is not { } shown)
                continue;
            shown.SetInfo(card, true, null);
            shown.Play(unlockCardList.Count * delayEachTime);
            unlockCardList.Add(shown);
        }
        cardGride.Reposition();
    }

    /// <summary>Cards that are still on their way turn over at once.</summary>
    [TrellisEventHandler]
    public void OnExit()
    {
        if (touchDelayTick < touchDelayTime)
            return;
        foreach (UIRewardCard card in unlockCardList)
            card.OrNone()?.PlayLastFrame();
        Action? exit = onExit;
        onExit = null;
        exit?.Invoke();
    }

    protected override void HookFrame()
    {
        if (touchDelayTick < touchDelayTime)
            touchDelayTick += Clock.Delta;
    }
}
