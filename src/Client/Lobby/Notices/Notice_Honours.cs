using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A new title, and the face that comes with it.</summary>
public sealed class Notice_TitleRewardGet : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_TitleRewardGet;

    public override void Begin() => MainSystem.HttpClient?.send<TitleRewardGetResponse>(new TitleRewardGetRequest(), reply =>
    {
        if (reply.pvp is { } pvp && DB.Instance.FindTierTitleData(pvp.titleReward) is { } title)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNewTitle>(window => window.GetUI<PopupNewTitle>()!.Refresh(title, this));
        else
            SetComplete(true);
        return true;
    }, _ => SetComplete(true));
}

/// <summary>The last battles have brought the player closer to his Herald.</summary>
public sealed class Notice_HrMasteryGetTitle : NoticeBase
{
    private Card? prev = MainSystem.HrMasteryManager_.GetPrevHr();

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_HrMasteryGetTitle;

    /// <summary>The Herald as he was before; the lobby shows him so until the player has seen the news.</summary>
    public Card? GetPrev() => prev;

    public void SetPrev(Card? card) => prev = card;

    public override void Begin()
    {
        Card? current = HrMasteryManager.GetCurHr();
        MainSystem.HrMasteryManager_.SetPrevHr(current);
        if (current != null && prev?.cardBaseId == current.cardBaseId
            && HrMasteryManager.GetCurGradeData(prev.masteryPoint) is { } before && HrMasteryManager.GetCurGradeData(current.masteryPoint) is { } now && before.GRADE < now.GRADE)
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMasteryGetTitle>(window => window.GetUI<PopupMasteryGetTitle>()!.Refresh(this, current.cardBaseId, current.skinId, before, now));
            return;
        }
        prev = null;
        SetComplete(true);
    }
}
