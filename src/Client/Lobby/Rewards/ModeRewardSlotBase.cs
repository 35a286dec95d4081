/*
 * SetInfo keeps the type and id while it fills the picture and labels, and OnClick opens the
 * tooltip from that stored pair.
 */
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward that the player can get, for example for a place in the ranking. A click explains it.</summary>
public class ModeRewardSlotBase : Component
{
    public RewardPicture? picture;
    public UILabel? Label_Name;
    public UILabel? Label_GoodsAmount;

    protected REWARD_TYPE type { get; private set; }

    protected int id { get; private set; }

    public virtual void SetInfo(REWARD_TYPE type, int rewardId, int amount)
    {
        (this.type, id) = (type, rewardId);
        picture.OrNone()?.Show(type, rewardId, amount);
        CommonReward.Info info = CommonReward.GetInfo(type, rewardId, amount);
        bool isCounted = type == REWARD_TYPE.ITEM;
        // For an ITEM, info.name holds the amount, so the name label gets an empty text.
        Label_Name.WriteOrHide(
            isCounted ? ""
            : info.name == "" ? info.type
            : info.name
        );
        // An ITEM with amount 5 shows 5 here; with amount 1 it falls back to info.amount, as other
        // types do.
        Label_GoodsAmount.WriteOrHide(isCounted && amount > 1 ? amount.ToCommaString() : info.amount);
    }

    [TrellisEventHandler]
    public virtual void OnClick()
    {
        if (type == REWARD_TYPE.NONE)
            return;
        PopupRewardTooltip.Open(Transform, type, id);
        picture.OrNone()?.Play();
    }
}
