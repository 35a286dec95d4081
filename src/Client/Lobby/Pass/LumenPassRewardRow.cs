using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// A step of the season pass: the points that it needs, and its rewards. Normal steps can have a free reward and one for buyers of the pass
/// (LUMEN), bonus steps have one reward.
/// </summary>
public sealed class LumenPassRewardRow : cUIScrollListBase
{
    public UILabel? pointLabel;
    public UISprite? pointSprite;

    /// <summary>Progress bar from the previous step of the pass to this one.</summary>
    public UIWidget? way;

    public int wayLength = 180;

    public LumenPassReward? rewardFree;
    public LumenPassReward? rewardLumen;
    public LumenPassReward? rewardBonus;

    private PassRewardProperty? data;

    /// <summary>
    /// Opens the tooltip of the free reward or of the one for buyers, if it has this type and id. Call this only for normal steps.
    /// </summary>
    internal void Explain(REWARD_TYPE type, int id) =>
        _ = rewardFree.OrNone()?.Explain(type, id) == true || rewardLumen.OrNone()?.Explain(type, id) == true;

    internal void Refresh(PassTrack track, int index)
    {
        bool isOther = data != track[index];
        data = track[index];
        bool isBonus = PassTrack.IsBonus(data);
        pointLabel.Write(data.POINT.ToCommaString());
        way.Show(track.ShareOf(index) > 0);
        way.OrNone()?.width = (int)(wayLength * track.ShareOf(index));
        pointSprite.OrNone()?.color = track.Point >= data.POINT ? Color.White : new Color(0.55f, 0.5f, 0.48f, 1);
        rewardFree.Show(!isBonus);
        rewardLumen.Show(!isBonus);
        rewardBonus.Show(isBonus);
        ReadOnlySpan<LumenPassReward?> cells = isBonus ? [rewardBonus] : [rewardFree, rewardLumen];
        foreach (LumenPassReward? cell in cells)
            cell.OrNone()?.Refresh(data, track.StateOf(data, cell!.selfType), isOther);
    }
}

/// <summary>The reward of a step of the pass, on one of the tracks FREE, LUMEN and BONUS. A click takes it or opens its tooltip.</summary>
public sealed class LumenPassReward : Component
{
    private const string Paper = "row_paper";
    private const string Reached = "row_own";
    private const string Closed = "row_wood";

    public LumenPassRewardEnum selfType = LumenPassRewardEnum.FREE;
    public UISprite? rewardSprite;

    /// <summary>Shows a reward that is a card. It has the layout <c>ui/common/card</c>.</summary>
    public SceneObject? rewardCard;

    public UILabel? infoCountLabel;
    public SceneObject? disableToggle;
    public SceneObject? getToggle;
    public SceneObject? completeToggle;
    public SceneObject? highlightToggle;

    private readonly ShownEmoticon emoticon = new();
    private LumenPassRewardStateEnum stateType = LumenPassRewardStateEnum.NONE;
    private Reward? data;

    public LumenPassRewardStateEnum GetState() => stateType;

    /// <param name="isOther">false if the cell already shows this step. Only then is a change of the state animated.</param>
    public void Refresh(PassRewardProperty row, LumenPassRewardStateEnum state, bool isOther)
    {
        if (isOther)
            Draw(row);
        else if (state == stateType)
            return;
        bool isTaken = state == LumenPassRewardStateEnum.COMPLETE;
        bool isOpened = stateType == LumenPassRewardStateEnum.DISABLE;
        Obj.Get<UIButton>()?.normalSprite = state switch
        {
            LumenPassRewardStateEnum.GET or LumenPassRewardStateEnum.AVAILABLE => Reached,
            LumenPassRewardStateEnum.COMPLETE => Closed,
            _ => Paper,
        };
        disableToggle.Show(state == LumenPassRewardStateEnum.DISABLE);
        getToggle.Show(state == LumenPassRewardStateEnum.GET);
        completeToggle.Show(isTaken);
        infoCountLabel.InkFor(isTaken);
        stateType = state;
        if (isOther)
            return;
        if (isTaken && completeToggle.IsAlive())
        {
            Motion.Jump(completeToggle, 1.6f);
            AudioManager.PlaySFXEtc(EnumSoundData.reward_stamp);
        }
        else if (isOpened)
            Motion.Jump(Obj);
    }

    /// <returns>false if the cell does not show this reward.</returns>
    internal bool Explain(REWARD_TYPE type, int id)
    {
        bool isWanted = data != null && (data.type, data.id) == (type, id);
        if (isWanted)
            PopupRewardTooltip.Open(Transform, type, id);
        return isWanted;
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (data == null || Obj.Above<LumenPassWindow>() is not { IsBlocking: false } window)
            return;
        if (stateType == LumenPassRewardStateEnum.GET)
            window.TakeReward(selfType, data);
        else if (stateType != LumenPassRewardStateEnum.EMPTY)
            PopupRewardTooltip.Open(Transform, data.type, data.id);
    }

    private void Draw(PassRewardProperty row)
    {
        emoticon.Clear();
        data = row.IsRewardExist(selfType) ? PassTrack.RewardOf(row, selfType) : null;
        highlightToggle.Show(PassTrack.IsHighlight(row, selfType));
        rewardSprite.Show(data != null);
        rewardCard.Show(false);
        infoCountLabel.Write(data is { amount: > 1 } ? data.amount.ToCommaString() : "");
        if (data == null)
            return;
        Pictures.ShowReward(rewardSprite, rewardCard, data.type, data.id, data.amount);
        if (data.type == REWARD_TYPE.EMOTICON && DB.Instance.FindEmoticonProperty(data.id) is { } said)
            emoticon.Show(said, Obj, rewardSprite);
    }
}
