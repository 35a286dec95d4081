/*
 * Compares the ranks stored in the user data before and after the change and lets the window play
 * a rise or a fall, or close at once if the rank index is the same.
 */
namespace RuneClash.Lobby;

/// <summary>Shows that the player's rank has changed in the last battle.</summary>
public sealed class Notice_RankChange : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_RankChange;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_RankChange;

    public override void Begin()
    {
        UserData player = MainSystem.userData;
        (TierRankProperty? before, TierRankProperty? after, int topBefore, int topAfter) = (
            player.prevTierRank,
            player.nextTierRank,
            player.prevTopRank,
            player.nextTopRank
        );
        MainSystem.GUIMgr.ShowUI<GUIWindow_InGameRankChange>(window =>
        {
            if (window.GetUI<InGameRankChange>() is not { } view)
            {
                SetComplete(true);
                return;
            }
            view.OnInit(this);
            // A missing rank counts as index 0. From index 4 to 5 the step is 1, a rise; from none
            // to 0 it is 0, so the view exits without an animation.
            int step = (after?.INDEX ?? 0) - (before?.INDEX ?? 0);
            if (step < 0)
                view.OnRankDown(before, after, topBefore, topAfter, null);
            else if (step > 0)
                view.OnRankUp(before, after, topBefore, topAfter, null);
            else
                view.OnExit();
        });
    }
}
