namespace RuneClash.Tests.Lobby;

public sealed class BoxClaimTests : ServerTest
{
    [Fact]
    public void A_box_that_the_server_does_not_open_is_asked_for_once()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        // the player's own state says that it is full
        Player.PvpInfo!.rewardWins = 1;
        Notice_RankReward notice = NoticeManager.Instance.Add<Notice_RankReward>();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Until(notice.IsComplete);
        Steps(60);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }
}
