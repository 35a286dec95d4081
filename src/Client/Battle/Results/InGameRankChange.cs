namespace RuneClash.Battle;

/// <summary>Shows a change of the player's rank, and then the cards that the new rank unlocks.</summary>
public sealed class InGameRankChange : GUIWindowBase
{
    public InGameRankChange_Slot? rankUP_Obj;
    public InGameRankChange_Slot? rankDOWN_Obj;
    public UnlockCardList? unlockCardPage;

    private Action? rankChangeEndAct;
    private NoticeBase? notice;
    private int curTopRank;
    private int nextTopRank;

    /// <param name="opener">The notice that opens this window. It is completed when the window closes.</param>
    public void OnInit(NoticeBase? opener)
    {
        notice = opener;
        HidePages();
    }

    public void OnRankUp(TierRankProperty? before, TierRankProperty? after, int topBefore, int topAfter, Action? end) =>
        Open(rankUP_Obj, before, after, topBefore, topAfter, end);

    public void OnRankDown(TierRankProperty? before, TierRankProperty? after, int topBefore, int topAfter, Action? end) =>
        Open(rankDOWN_Obj, before, after, topBefore, topAfter, end);

    /// <summary>
    /// Shows the cards that the new rank unlocks, if there are any and they were not shown yet. Otherwise closes the window.
    /// </summary>
    [TrellisEventHandler]
    public void TapToSkip()
    {
        bool isClimb = curTopRank != nextTopRank;
        curTopRank = nextTopRank;
        List<CardProperty> opened = isClimb ? DB.Instance.FindCardPropertyListWithUnlockRank(nextTopRank) : [];
        if (opened.Count == 0 || !unlockCardPage.IsAlive())
        {
            OnExit();
            return;
        }
        HidePages();
        unlockCardPage.Obj.SetActive(true);
        unlockCardPage.SetData(opened, TapToSkip);
        unlockCardPage.Refresh();
    }

    public void OnExit()
    {
        HidePages();
        Action? end = rankChangeEndAct;
        rankChangeEndAct = null;
        end?.Invoke();
        CloseWindow(true);
    }

    public override void onClose()
    {
        NoticeBase? over = notice;
        notice = null;
        base.onClose();
        over?.SetComplete(true);
    }

    public override bool onBack()
    {
        TapToSkip();
        return false;
    }

    private void Open(
        InGameRankChange_Slot? page,
        TierRankProperty? before,
        TierRankProperty? after,
        int topBefore,
        int topAfter,
        Action? end
    )
    {
        curTopRank = topBefore;
        nextTopRank = topAfter;
        rankChangeEndAct = end;
        if (!page.IsAlive())
            return;
        page.Obj.SetActive(true);
        page.SetData(before, after, topBefore, topAfter);
    }

    private void HidePages()
    {
        rankUP_Obj.Show(false);
        rankDOWN_Obj.Show(false);
        unlockCardPage.Show(false);
    }
}
