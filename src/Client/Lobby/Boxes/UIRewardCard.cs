using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A card, and how many of it.</summary>
public sealed class UIRewardCard : UIRewardBoxBase
{
    public SceneObject? _card;

    private enumCardRarity rarity;

    public void SetInfo(CardProperty card, Reward reward, Action? end)
    {
        Show(card, reward.amount, reward.isNew, end);
        quantity.OrNone()?.Transform.Parent!.Obj.SetActive(!reward.IsOverlap() && card.CARD_RARITY != enumCardRarity.HERALD && reward.amount > 0);
    }

    /// <summary>A card that the player may find from now on.</summary>
    public void SetInfo(CardProperty card, bool isNew, Action? end)
    {
        Show(card, 0, isNew, end);
        quantity.OrNone()?.Transform.Parent!.Obj.SetActive(false);
    }

    protected override void PlaySound() => AudioManager.PlaySFX2D(
        rarity switch
        {
            enumCardRarity.MYTHIC or enumCardRarity.HERALD => "sound/UI/card_turn_mythic",
            enumCardRarity.RARE => "sound/UI/card_turn_rare",
            _ => "sound/UI/card_turn",
        },
        AudioManager.GetChannelIdx(Trellis.enumSoundChannel.Sfx));

    private void Show(CardProperty card, int count, bool isNew, Action? end)
    {
        rarity = card.CARD_RARITY;
        if (_card.IsAlive())
            CardPicture.Show(_card, card);
        newMarkObj.OrNone()?.SetActive(isNew);
        SetLabel(card.CARD_NAME_ID, count, end);
    }
}
