using K.HTTP;
using K.Utils;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>One reward wherever rewards stand side by side: a card as a card, all else as a picture, with name and number. A touch explains it.</summary>
public sealed class CommonRewardItem : Component
{
    public UILabel? _typeLabel, _nameLabel, _amountLabel;
    public UISprite? _icon;

    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? _card;

    /// <summary>Where an emoticon stands and moves.</summary>
    public SceneObject? _emoticonPosObj;

    public SceneObject? _newObj;

    /// <summary>What came in place of copies that the player can't keep.</summary>
    public SceneObject? _overlapObj;

    public UISprite? _overlapIcon;
    public UILabel? _overlapAmount, _overlapExcess;

    /// <summary>Over what can't be chosen, because nothing more could come of it.</summary>
    public SceneObject? baseLock;

    private readonly ShownEmoticon shownEmoticon = new();
    private EmoticonProperty? emoticon;
    private enumPrevUIType prevUi;
    private Reward? data;
    private Action<CommonRewardItem>? onClick;

    public Reward? GetData() => data;

    public void SetOnClick(Action<CommonRewardItem>? action) => onClick = action;

    public void SetData(enumPrevUIType prevUi, Reward data)
    {
        (this.prevUi, this.data) = (prevUi, data);
        CommonReward.Info info = CommonReward.GetInfo(data.type, data.id, data.amount);
        CardProperty? card = CommonReward.FindCard(data.type, data.id);
        Pictures.ShowReward(_icon, _card, data.type, data.id, data.amount);
        ShowEmoticon();
        Pictures.Write(_nameLabel, info.name == "" ? info.type : info.name);
        Pictures.Write(_typeLabel, info.name == "" ? "" : prevUi == enumPrevUIType.select ? LevelOf(card) : info.type);
        Pictures.Write(_amountLabel, info.amount);
        _newObj.OrNone()?.SetActive(data.isNew);
        baseLock.OrNone()?.SetActive(MainSystem.userData.IsDuplicateSelected(data));
        ShowOverlap();
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (data == null)
            return;
        if (emoticon != null)
            shownEmoticon.Play(emoticon, false);
        else if (prevUi is not (enumPrevUIType.select or enumPrevUIType.selectConfirm))
            PopupRewardTooltip.Open(Transform, data.type, data.id);
        onClick?.Invoke(this);
    }

    /// <summary>Whoever chooses wants to know how far he is with each card.</summary>
    private static string LevelOf(CardProperty? card) => card == null ? ""
        : MainSystem.userData.GetHaveCard(card.CARD_BASE_ID) is { } own ? StringTable.GetFormat("TXT_LV", own.level) : StringTable.Get("TXT_SELECTION_NEW_CARD");

    private void ShowEmoticon()
    {
        shownEmoticon.Clear();
        emoticon = data!.type == REWARD_TYPE.EMOTICON ? DB.Instance.FindEmoticonProperty(data.id) : null;
        if (emoticon == null)
            return;
        shownEmoticon.Show(emoticon, _emoticonPosObj, _icon);
        shownEmoticon.Play(emoticon, true);
    }

    private void ShowOverlap()
    {
        bool isOverlap = data!.IsOverlap();
        _overlapObj.OrNone()?.SetActive(isOverlap);
        _typeLabel.OrNone()?.Obj.SetActive(!isOverlap);
        if (!isOverlap)
            return;
        Pictures.ShowReward(_overlapIcon, null, data.addType, data.addId, data.addAmount);
        Pictures.Write(_overlapAmount, data.addAmount < 0 ? "" : $"+{data.addAmount.ToCommaString()}");
        Pictures.Write(_overlapExcess, data.type == REWARD_TYPE.CARD ? StringTable.GetFormat("TXT_OVERLAP_CARD", data.amount - data.receive) : StringTable.Get("TXT_OVERLAP_ETC"));
    }
}
