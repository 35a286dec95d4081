using Gantry;
using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Tests.Lobby;

public sealed class TeamTableTests : ServerTest
{
    [Fact]
    public void Whoever_puts_the_game_away_waits_at_no_table_any_more_and_meets_no_error_when_he_is_back()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null && TalkSystem.Instance.IsConnected());
        GUITeam.Open(UITeamMainStatus.FriendlyMatch);
        Until(static () => GUITeam.Shown != null);
        GUITeam.Shown!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest();
        Until(IsOffered);

        Feed.Pause(true);
        Steps(2);
        Feed.Pause(false);
        Until(static () => TalkSystem.Instance.IsConnected() && !IsOffered());
        Assert.Equal((false, false), (TeamHelper.isMatching, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()));
    }

    private static bool IsOffered() => TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId);
}
