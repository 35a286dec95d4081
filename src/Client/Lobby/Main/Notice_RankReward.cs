namespace RuneClash.Lobby;

/// <summary>Opens the match reward boxes that the player has filled by winning ranked battles, one after the other.</summary>
public sealed class Notice_RankReward : NoticeBase
{
    private int opened;

    private static UserData User => MainSystem.userData;

    private static bool IsFull => User.GetMatchRewardStatus(User.GetCurrentMatchRewardID()) == UserData.MatchRewardStatus.Complete;

    public override enumNoticePriority GetPriority() => enumNoticePriority.RankReward;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_RankReward;

    public override void Begin()
    {
        opened = User.rewardOpens;
        // the box may have been opened already, before a battle interrupted this notice
        if (!IsFull || MainUI.Shown?.boosterSlot.OrNone() is not { } slot)
        {
            SetComplete(true);
            return;
        }
        slot.SetNoticeCallBack(Check);
        if (!slot.Request_MatchRewardGet())
            Complete(slot);
    }

    private void Check()
    {
        // if the server has not opened the box, don't ask again, because that would never end
        bool isProgress = User.rewardOpens != opened;
        if (isProgress && IsFull)
        {
            Begin();
            return;
        }
        if (User.IsMatchRewardGetMax() && User.GetRESETCOIN() > 0 && NoticeManager.Instance.Find<Notice_ResetRankReward>() == null)
            NoticeManager.Instance.Add<Notice_ResetRankReward>();
        Complete(MainUI.Shown?.boosterSlot.OrNone());
    }

    private void Complete(UIBoosterSlot? slot)
    {
        slot?.SetNoticeCallBack(null);
        SetComplete(true);
    }
}

/// <summary>Tells a player who has opened all match reward boxes that there are new ones, and pays for them with a reset coin.</summary>
public sealed class Notice_ResetRankReward : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_ResetRankReward;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_ResetRankReward;

    public override void Begin()
    {
        if (
            !MainSystem.userData.IsMatchRewardGetMax()
            || MainSystem.userData.GetRESETCOIN() < 1
            || MainUI.Shown?.boosterSlot.OrNone() is not { } slot
        )
        {
            SetComplete(true);
            return;
        }
        MainSystem.ShowPopupOk(
            StringTable.Get("TXT_MAINLOBBY_RANKREWARDIN_AUTOMATIC"),
            () =>
            {
                if (slot.IsAlive())
                    slot.Request_MatchRewardResetNotice(() => SetComplete(true));
                else
                    SetComplete(true);
            },
            StringTable.Get("TXT_NOTICE")
        );
    }
}
