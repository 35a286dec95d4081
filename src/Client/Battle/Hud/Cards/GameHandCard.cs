namespace RuneClash.Battle;

/// <summary>Any card in the hand except the Herald's card and the extra card.</summary>
public class GameHandCard : GameCard
{
    /// <summary>
    /// Unlike the base class, doesn't reset the selection frame and the drawing order. The hand does this afterwards, with
    /// <see cref="GameCardManager.UnSelectCard"/>.
    /// </summary>
    public override void Init(GameCardManager manager)
    {
        InitPlace(manager);
        CollectTransformEffects();
    }

    public override bool isCanConsumeCost() => CanPay(this);

    /// <summary>
    /// Whether there is enough mana. The base class also sets the cost of an X-mana card to the mana that the card has taken in while the
    /// player held it. This method doesn't change the cost.
    /// </summary>
    internal static bool CanPay(GameCard card)
    {
        if (card.inGameCardData is { } data)
            return card.user is { } owner && !owner.IsNotEnoughCost(data.ActuallyCost);
        LogicMain.DebugLog_.LogErrorFormat("[{0}] CardProp is null", [card.slotUniqueId]);
        return false;
    }
}
