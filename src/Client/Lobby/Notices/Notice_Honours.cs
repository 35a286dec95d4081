using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Shows a new title, and the player icon that comes with it.</summary>
public sealed class Notice_TitleRewardGet : NoticeBase
{
    private TierTitleProperty? title;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_TitleRewardGet;

    /// <summary>Asks the server for the title. If a battle interrupts the notice, it begins again with the same title.</summary>
    public override void Begin()
    {
        if (title != null)
            Show(title);
        else
            MainSystem.HttpClient?.send<TitleRewardGetResponse>(
                new TitleRewardGetRequest(),
                reply =>
                {
                    title = reply.pvp is { } pvp ? DB.Instance.FindTierTitleData(pvp.titleReward) : null;
                    if (title != null)
                        Show(title);
                    else
                        SetComplete(true);
                    return true;
                },
                _ => SetComplete(true)
            );
    }

    private void Show(TierTitleProperty won) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNewTitle>(window => window.GetUI<PopupNewTitle>()!.Refresh(won, this));
}

/// <summary>Tells that the player has reached a new mastery grade with his Herald in the last battles.</summary>
public sealed class Notice_HrMasteryGetTitle : NoticeBase
{
    private Card? prev = MainSystem.HrMasteryManager_.GetPrevHr();

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_HrMasteryGetTitle;

    /// <summary>
    /// The Herald with his former mastery. If he has a new grade now, the lobby shows the former one until the player has seen the notice.
    /// </summary>
    public Card? GetPrev() => prev;

    public void SetPrev(Card? card) => prev = card;

    public override void Begin()
    {
        Card? current = HrMasteryManager.GetCurHr();
        MainSystem.HrMasteryManager_.SetPrevHr(current);
        if (
            current != null
            && prev?.cardBaseId == current.cardBaseId
            && HrMasteryManager.GetCurGradeData(prev.masteryPoint) is { } before
            && HrMasteryManager.GetCurGradeData(current.masteryPoint) is { } now
            && before.GRADE < now.GRADE
        )
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMasteryGetTitle>(window =>
                window.GetUI<PopupMasteryGetTitle>()!.Refresh(this, current.cardBaseId, current.skinId, before, now)
            );
            return;
        }
        prev = null;
        SetComplete(true);
    }
}
