namespace RuneClash.Battle;

/// <summary>The extra card: a copied card that an ability puts beside the hand for a while.</summary>
public class GameExtraCard : GameCard
{
    public override void Init(GameCardManager manager)
    {
        // The last battle in this scene may have ended while the card was locked.
        SetCardLock(enumCardLockFlag.None);
        InitPlace(manager);
    }

    public override bool isCanConsumeCost() => GameHandCard.CanPay(this);

    public override void OnUseCard()
    {
        AddCardLock(enumCardLockFlag.OnUseCard);
        Show(false);
    }
}
