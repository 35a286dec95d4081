using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A card that is turned over, for example a reward from a box.</summary>
public sealed class UIRewardCard : UIRewardBoxBase
{
    public SceneObject? _card;

    /// <summary>Light behind a new card, and behind mythic cards and Heralds.</summary>
    public SceneObject? shine;

    /// <summary>What the player gets instead of copies that he can't keep.</summary>
    public SceneObject? _overlapObj;

    public UISprite? _overlapIcon;
    public UILabel? _overlapAmount;
    public UILabel? _overlapExcess;

    private enumCardRarity rarity;
    private int id;

    public void SetInfo(CardProperty card, Reward reward, Action? end)
    {
        Show(card, reward.amount, reward.isNew, end);
        quantity
            .OrNone()
            ?.Transform.Parent!.Obj.SetActive(!reward.IsOverlap() && card.CARD_RARITY != enumCardRarity.HERALD && reward.amount > 0);
        if (!reward.IsOverlap())
            return;
        _overlapObj.Show(true);
        Pictures.ShowReward(_overlapIcon, null, reward.addType, reward.addId, reward.addAmount);
        _overlapAmount.Write($"+{reward.addAmount.ToCommaString()}");
        _overlapExcess.Write(CommonReward.GetOverlapText(reward));
    }

    /// <summary>Shows a card without a number of copies, for example from the deck of a new Herald.</summary>
    public void SetInfo(CardProperty card, bool isNew, Action? end)
    {
        Show(card, 0, isNew, end);
        quantity.OrNone()?.Transform.Parent!.Obj.SetActive(false);
    }

    /// <summary>
    /// Explains the card. While the box still turns rewards over, a click on the card does the same as a click on the box.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick()
    {
        if (Obj.Above<PopupRewardBox>() is { m_state: PopupRewardBox.State.Play or PopupRewardBox.State.Skip_AllPlay } box)
            box.OnClick_Back();
        else if (IsFront())
            PopupRewardTooltip.Open(Transform, REWARD_TYPE.CARD, id);
    }

    protected override string Sound =>
        rarity switch
        {
            enumCardRarity.MYTHIC or enumCardRarity.HERALD => "sound/UI/card_turn_mythic",
            enumCardRarity.RARE => "sound/UI/card_turn_rare",
            _ => "sound/UI/card_turn",
        };

    private void Show(CardProperty card, int count, bool isNew, Action? end)
    {
        (id, rarity) = (card.CARD_ID, card.CARD_RARITY);
        if (_card.IsAlive())
            CardPicture.Show(_card, card);
        newMarkObj.Show(isNew);
        shine.Show(isNew || rarity is enumCardRarity.MYTHIC or enumCardRarity.HERALD);
        _overlapObj.Show(false);
        SetLabel(card.CARD_NAME_ID, count, end);
    }
}
