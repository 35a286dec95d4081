using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardOne() : PopupShell("ui/popup/PopupRewardOne")
{
    public override bool Stackable_ => true;
}

/// <summary>Shows a single reward, larger than in a list.</summary>
public sealed class PopupRewardOne : PopupRewardBase
{
    public PopupRewardListSlot? _item;

    public void OnShow(CommonReward.PopupInfo info, Reward reward, Action? closeFunc)
    {
        Set(info, [reward], closeFunc);
        _item.OrNone()?.SetData(enumPrevUIType.reward, reward);
        _item.OrNone()?.PlayTween();
        // there is room to name the Heralds whose decks can contain the card
        if (
            reward.type == REWARD_TYPE.CARD
            && DB.Instance.FindCardProperty(reward.id) is { } card
            && CardInfoPage.LeadersOf(card) is { Length: > 0 } leaders
        )
            _item.OrNone()?._item.OrNone()?._typeLabel.Write(leaders);
    }
}
