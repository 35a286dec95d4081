namespace RuneClash.Battle;

/// <summary>A card at one of the usual places of the hand.</summary>
public class GameHandCard : GameCard
{
    /// <summary>
    /// Doesn't reset frames and depths as the base class does. `UnSelectCard` does it, which the hand calls right after this.
    /// </summary>
    public override void Init(GameCardManager manager)
    {
        InitPlace(manager);
        CollectTransformEffects();
    }

    public override bool isCanConsumeCost() => CanPay(this);

    /// <summary>
    /// Whether there is enough mana. Unlike the base class, it doesn't change the cost of an X-mana card to the mana that was taken in.
    /// </summary>
    internal static bool CanPay(GameCard card)
    {
        if (card.inGameCardData is { } data)
            return card.user is { } owner && !owner.IsNotEnoughCost(data.ActuallyCost);
        LogicMain.DebugLog_.LogErrorFormat("[{0}] CardProp is null", [card.slotUniqueId]);
        return false;
    }
}
