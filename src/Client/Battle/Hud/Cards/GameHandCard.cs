namespace RuneClash.Battle;

/// <summary>A place of the hand.</summary>
public class GameHandCard : GameCard
{
    /// <summary>The hand lets go of the card right after, which brings frames and depths in order.</summary>
    public override void Init(GameCardManager manager)
    {
        InitPlace(manager);
        CollectTransformEffects();
    }

    public override bool isCanConsumeCost() => CanPay(this);

    /// <summary>Without the mana that a held card would take.</summary>
    internal static bool CanPay(GameCard card)
    {
        if (card.inGameCardData is { } data)
            return card.user is { } owner && !owner.IsNotEnoughCost(data.ActuallyCost);
        LogicMain.DebugLog_.LogErrorFormat("[{0}] CardProp is null", [card.slotUniqueId]);
        return false;
    }
}
