namespace RuneClash.Battle;

/// <summary>A copied card that comes and goes.</summary>
public class GameExtraCard : GameCard
{
    public override void Init(GameCardManager manager) => InitPlace(manager);

    public override bool isCanConsumeCost() => GameHandCard.CanPay(this);

    public override void OnUseCard()
    {
        AddCardLock(enumCardLockFlag.OnUseCard);
        Show(false);
    }
}
