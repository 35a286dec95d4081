using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward with its picture, name and amount.</summary>
public class CommonRewardItem : Component
{
    public RewardPicture? picture;
    public UILabel? _typeLabel;
    public UILabel? _nameLabel;
    public UILabel? _amountLabel;
    public SceneObject? _newObj;

    /// <summary>Shows what the player got instead, if he could not keep all of the reward.</summary>
    public SceneObject? _overlapObj;

    public UISprite? _overlapIcon;
    public UILabel? _overlapAmount;
    public UILabel? _overlapExcess;

    /// <summary>Frame around the chosen reward. Always null, because no layout contains such a frame.</summary>
    public SceneObject? baseSelect;

    /// <summary>Marks a reward of which the player can't own more.</summary>
    public SceneObject? baseLock;

    private Reward? data;
    private Action<CommonRewardItem>? onClick;

    protected enumPrevUIType prevUi { get; private set; }

    private bool IsRate => prevUi is enumPrevUIType.lumenpass_reward_percent or enumPrevUIType.mode_reward_percent;

    public Reward? GetData() => data;

    public void SetOnClick(Action<CommonRewardItem>? action) => onClick = action;

    public void SetSelect(bool isSelected) => baseSelect.Show(isSelected);

    public void SetData(enumPrevUIType prevUi, Reward data)
    {
        (this.prevUi, this.data) = (prevUi, data);
        CommonReward.Info info = CommonReward.GetInfo(data.type, data.id, data.amount);
        picture.OrNone()?.Show(data.type, data.id, data.amount);
        CommonUI_Name(info);
        CommonUI_Amount(info);
        _newObj.Show(data.isNew);
        baseSelect.Show(false);
        baseLock.Show(MainSystem.userData.IsDuplicateSelected(data));
        ShowOverlap(data);
    }

    /// <summary>
    /// Plays an emoticon once more. For other rewards, opens a tooltip, except in lists of chances and where the player chooses a reward.
    /// Then runs the callback of <see cref="SetOnClick"/>.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick()
    {
        if (data == null)
            return;
        if (picture.OrNone()?.Play() != true && !IsRate && prevUi is not (enumPrevUIType.select or enumPrevUIType.selectConfirm))
            PopupRewardTooltip.Open(Transform, data.type, data.id);
        onClick?.Invoke(this);
    }

    protected virtual void CommonUI_Name(CommonReward.Info info)
    {
        _nameLabel.Write(info.name == "" ? info.type : info.name);
        _typeLabel.Write(
            info.name == "" ? ""
            : prevUi == enumPrevUIType.select && data!.type == REWARD_TYPE.CARD ? LevelOf(DB.Instance.FindCardProperty(data.id))
            : info.type
        );
    }

    protected virtual void CommonUI_Amount(CommonReward.Info info) => _amountLabel.Write(IsRate ? "" : info.amount);

    /// <summary>The player's own level of a card, or a text for cards that he doesn't own. Helps him to choose a card.</summary>
    private static string LevelOf(CardProperty? card) =>
        card == null ? ""
        : MainSystem.userData.GetHaveCard(card.CARD_BASE_ID) is { } own ? StringTable.GetFormat("TXT_LV", own.level)
        : StringTable.Get("TXT_SELECTION_NEW_CARD");

    private void ShowOverlap(Reward data)
    {
        bool isOverlap = data.IsOverlap();
        _overlapObj.Show(isOverlap);
        _typeLabel.Show(!isOverlap);
        if (!isOverlap)
            return;
        Pictures.ShowReward(_overlapIcon, null, data.addType, data.addId, data.addAmount);
        _overlapAmount.Write(data.addAmount < 0 ? "" : $"+{data.addAmount.ToCommaString()}");
        _overlapExcess.Write(CommonReward.GetOverlapText(data));
    }
}
