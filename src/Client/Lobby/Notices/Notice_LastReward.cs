using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Shows the points from the last battle flying to their places in the lobby.</summary>
public sealed class Notice_LastReward : NoticeBase
{
    private static UserData User => MainSystem.userData;

    /// <summary>Whether there are points to show.</summary>
    public static bool IsDue => User.lastReward_RankRewardPoint > 0 || Wins > 0 || IsPassFilled || User.lastReward_HrMastetyPoint >= 1;

    /// <summary>Victories that bring the player closer to a reward box. Always 0 while all boxes are opened.</summary>
    private static int Wins => User.IsMatchRewardGetMax() ? 0 : User.lastReward_MatchRewardPoint;

    /// <summary>Whether the pass got new points. Always false while the pass is locked for the player.</summary>
    private static bool IsPassFilled => User.lastReward_LumenPoint >= 1 && K.Utils.ContentLock.IsOpen(K.Logic.eContentLockType.LumenPass);

    /// <summary>Discards the points that were not shown yet.</summary>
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
            // the lobby is covered; it adds this notice again when the player is back
            SetComplete(true);
            return;
        }
        (int rankPoint, int wins, int sparks, int trust) = (
            User.lastReward_RankRewardPoint,
            Wins,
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

    /// <summary>
    /// Returns the progress to the next rank reward before and after the battle, from 0 to 1. `IsLevelUp` is true if another reward comes
    /// next than before the battle. Both numbers are 1 if the player could already take a reward before the battle, and after he has taken
    /// the last one.
    /// </summary>
    private static (float Before, float After, bool IsLevelUp) ReadRoad()
    {
        if (User is not { PvpInfo: { } now, PvpInfo_Bef: { } former })
            return default;
        RankPointRewardManager road = MainSystem.RankPointRewardManager_;
        bool wasFull = road.getNextRankPointRewardData(now.lastRankPointReward) is { } next && former.seasonPoint >= next.rankPoint;
        bool isOver = road.getRankPointRewardData(road.getLastTierIndex()) is { } last && now.lastRankPointReward >= last.rankPoint;
        int? goal = road.getCurRankPointRewardData(now.seasonPoint)?.rankPoint;
        bool isLevelUp = goal != null && road.getCurRankPointRewardData(former.seasonPoint)?.rankPoint is { } earlier && earlier != goal;
        return wasFull || isOver ? (1, 1, isLevelUp) : (Share(former), Share(now), isLevelUp);

        float Share(PvpInfo info) =>
            road.getCurRankPointRewardData(info.seasonPoint) is { } step && road.getPrevRankPointRewardData(info.seasonPoint) is { } below
                ? (info.seasonPoint - below.rankPoint) / (float)(step.rankPoint - below.rankPoint)
                : 0;
    }
}
