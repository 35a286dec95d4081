using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>What the last battle brought flies to its places in the lobby.</summary>
public sealed class Notice_LastReward : NoticeBase
{
    private static UserData User => MainSystem.userData;

    /// <summary>Something flies.</summary>
    public static bool IsDue =>
        User.lastReward_RankRewardPoint > 0 || User.lastReward_MatchRewardPoint > 0 || IsPassFilled || User.lastReward_HrMastetyPoint >= 1;

    /// <summary>Whoever has no season yet need not wonder what fills there.</summary>
    private static bool IsPassFilled =>
        User.lastReward_LumenPoint >= 1
        && User.CurrentLumenPass.GetPoint() > User.cachedLumenPassPoint
        && K.Utils.ContentLock.IsOpen(K.Logic.eContentLockType.LumenPass);

    /// <summary>Nothing of it is waiting any more.</summary>
    public static void Forget() =>
        User.lastReward_RankRewardPoint =
            User.lastReward_MatchRewardPoint =
            User.lastReward_LumenPoint =
            User.lastReward_HrMastetyPoint =
                0;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_LastReward;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_LastReward;

    public override void Begin()
    {
        if (MainUI.Shown == null)
        {
            // there is nowhere to fly to: the lobby tells it when the player is back
            SetComplete(true);
            return;
        }
        (int rankPoint, int wins, int sparks, int trust) = (
            User.lastReward_RankRewardPoint,
            User.lastReward_MatchRewardPoint,
            IsPassFilled ? User.lastReward_LumenPoint : 0,
            User.lastReward_HrMastetyPoint
        );
        (float before, float after, bool isLevelUP) = ReadRoad();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupLastReward>(window =>
        {
            if (window.GetUI<PopupLastReward>() is { } view)
                view.SetData(this, wins, sparks, rankPoint, before, after, isLevelUP, trust);
            else
                SetComplete(true);
        });
        Forget();
    }

    /// <summary>How full the gauge of ranks was and is, and whether it reached the next prize in between.</summary>
    private static (float Before, float After, bool IsLevelUp) ReadRoad()
    {
        if (User is not { PvpInfo: { } now, PvpInfo_Bef: { } former })
            return default;
        RankPointRewardManager road = MainSystem.RankPointRewardManager_;
        bool isPassed =
            road.getNextRankPointRewardData(now.lastRankPointReward) is { } next
            && now.seasonPoint > now.lastRankPointReward
            && now.seasonPoint > next.rankPoint;
        int? goal = road.getCurRankPointRewardData(now.seasonPoint)?.rankPoint;
        bool isLevelUp = goal != null && road.getCurRankPointRewardData(former.seasonPoint)?.rankPoint is { } earlier && earlier != goal;
        return isPassed ? (1, 1, isLevelUp) : (Share(former), Share(now), isLevelUp);

        float Share(PvpInfo info) =>
            road.getCurRankPointRewardData(info.seasonPoint) is { } step && road.getPrevRankPointRewardData(info.seasonPoint) is { } below
                ? (info.seasonPoint - below.rankPoint) / (float)(step.rankPoint - below.rankPoint)
                : 0;
    }
}
