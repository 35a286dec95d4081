using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRankRewardInformation() : PopupShell("ui/popup/PopupRankRewardInformation");

/// <summary>Lists all match reward boxes. The player fills them by winning ranked battles.</summary>
public sealed class PopupRankRewardInformation : GUIWindowBase
{
    public UIReuseScrollView? list;

    /// <summary>The number of opened boxes, and of all boxes.</summary>
    public UILabel? opened;

    private List<MatchRewardData> boxes = [];
    private Action? noticeCallBack;
    private bool isNew;

    /// <param name="end">Runs once, when the window closes.</param>
    public void RegistNoticeCallBack(Action? end) => noticeCallBack = end;

    /// <summary>Shows that the boxes have just been reset: each of them appears with an animation.</summary>
    public void UpdateUIRefesh()
    {
        isNew = true;
        Fill();
    }

    /// <summary>Also updates the list after a page has covered it, because the player may have bought the season pass there.</summary>
    public override void onEnable()
    {
        base.onEnable();
        isNew = false;
        Fill();
    }

    public override void onClose()
    {
        base.onClose();
        MainSystem.userData.matchRewardDirectList.Clear();
        Action? end = noticeCallBack;
        noticeCallBack = null;
        end?.Invoke();
    }

    private void Fill()
    {
        UserData player = MainSystem.userData;
        boxes = player.GetMatchRewardList(false);
        opened.Say("TXT_GAME_REWARD_COUNT", player.GetMatchRewardOpenCount(), player.matchRewardDataTable.Count);
        list.OrNone()
            ?.Init(
                boxes.Count,
                (item, index) =>
                {
                    if (item.GetContent<PopupRankRewardInformationSlot>() is not { } row || index >= boxes.Count)
                        return;
                    row.SetData(boxes[index], index);
                    if (isNew)
                        row.ResetRefresh();
                }
            );
    }
}

/// <summary>A box in the list. While the player fills it, it also shows his points.</summary>
public sealed class PopupRankRewardInformationSlot : cUIScrollListBase
{
    public UISprite? icon;
    public SceneObject? completeObj;
    public SceneObject? _idleFX;
    public SceneObject? _rightGauge;
    public SceneObject? _rightGaugeFill;
    public SceneObject? points;
    public SceneObject? _lumenPassObj;
    public SceneObject? _lumenPassNotBuyObj;
    public SceneObject? _lumenPassBuyObj;
    public SceneObject?[] _points = [];
    public SceneObject?[] places = [];
    public Grid? pointRow;
    public UILabel? boxName;

    private int slotIndex = -1;
    private MatchRewardData? box;

    private static UserData User => MainSystem.userData;

    public void SetData(MatchRewardData? data, int index)
    {
        (slotIndex, box) = (index, data);
        int id = data?.id ?? -1;
        bool isBonus = data?.isPassBonus == true;
        UserData.MatchRewardStatus status = User.GetMatchRewardStatus(id);
        bool isFilling = status == UserData.MatchRewardStatus.Playing && !isBonus;

        RandomBoxInfoProperty? row = DB_OutGame.Instance.FindRandomBoxInfoProperty(data?.boxGroupId ?? 0);
        icon.Show(row != null);
        if (row != null && icon.IsAlive())
        {
            icon.atlas = MainSystem.AtlasManager.GetAtlas(row.ATLAS);
            icon.spriteName = row.IMAGE;
        }
        boxName.Write(row == null ? "" : StringTable.GetFormat(row.NAME, User.rankID));

        bool isTaken = status == UserData.MatchRewardStatus.Get;
        completeObj.Show(isTaken);
        if (isTaken && User.matchRewardDirectList.Contains(id) && completeObj.IsAlive())
            Motion.Jump(completeObj, 1.6f);
        _idleFX.Show(isFilling);
        points.Show(isFilling);
        for (int i = 0; i < places.Length; i++)
            places[i].Show(i < (data?.range ?? 0));
        int filled = User.GetMatchRewardGauge(id, -1);
        for (int i = 0; i < _points.Length; i++)
            _points[i].Show(i < filled);
        pointRow.OrNone()?.Reposition();

        _rightGauge.Show(id != User.GetMatchRewardLastID() && !isBonus);
        _rightGaugeFill.Show(isTaken && User.GetMatchRewardStatus(User.GetMatchRewardNextID(id)) == UserData.MatchRewardStatus.Playing);
        _lumenPassObj.Show(isBonus);
        _lumenPassBuyObj.Show(User.CurrentLumenPass.is_lumen);
        _lumenPassNotBuyObj.Show(!User.CurrentLumenPass.is_lumen);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (DB_OutGame.Instance.FindRandomBoxInfoProperty(box?.boxGroupId ?? 0) != null)
            PopupRewardTooltip.Open(
                PopupRewardTooltip.CreateOpenParam(Transform, REWARD_TYPE.RANDOM_BOX, box!.boxGroupId) with
                {
                    rankId = User.rankID,
                    notUseDesc = box.isPassBonus && User.CurrentLumenPass.is_lumen,
                }
            );
    }

    /// <summary>Explains the player's points, the stars below the box that is being filled.</summary>
    [TrellisEventHandler]
    public void OnClick_Point() => PopupRewardTooltip.OpenOnlyText(points!.Transform, "", StringTable.Get("TXT_GAME_REWARD"));

    /// <summary>Animates the box after a reset.</summary>
    public void ResetRefresh()
    {
        if (icon.IsAlive())
            Motion.Jump(icon.Obj, 1.25f);
        if (slotIndex > 0)
            AudioManager.PlaySFXEtc(EnumSoundData.rank_reward_reset_2);
        else if (slotIndex == 0 && AudioManager.GetFilePath(EnumSoundData.rank_reward_reset_1) is { } first)
            // the other rows play their sound in the same frame, which would stop this one
            AudioManager.PlayWhole(first);
    }
}
