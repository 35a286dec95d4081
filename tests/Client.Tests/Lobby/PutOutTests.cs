using Gantry;
using K.HTTP;
using K.MatchPackets;
using K.NetworkPackets;
using RuneClash.Net;
using RuneClash.Tests.Live;
using RuneClash.Tutorial;

namespace RuneClash.Tests.Lobby;

/// <summary>The master of a team can remove a player at any moment.</summary>
public sealed class PutOutTests : ServerTest
{
    private const int SwapLesson = 8;

    private protected override void Prepare(HomeSettings settings) => settings.opponentWait = 60;

    private sealed class News : NoticeBase
    {
        public override enumNoticePriority GetPriority() => enumNoticePriority.Review;

        public override void Begin() => MainSystem.ShowPopupOk("How do you like it?", () => SetComplete(true));
    }

    /// <param name="isGuest">
    /// true: after the battle the game opens the team window, as after a friendly match. false: it opens the main window of the lobby.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_in_a_battle_is_told_once_when_he_is_back(bool isGuest)
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Join("Lanterns");
        MainSystem.trainingAI.PlayTraining(1, 1201, K.Logic.enumDifficulty.BEGINNER);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        PutOut();
        Steps(10);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());

        if (isGuest)
            SceneGame.GoTeam(UITeamMainStatus.Chat);
        else
            SceneGame.Instance!.EndToExit();
        ReadOf("Lanterns");
        Steps(60);
        SceneLobby.ShowShopUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        BackToLobby();
        Steps(60);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
    }

    /// <summary>During a search no news may cover the button that cancels it. An invitation to a match is still shown.</summary>
    [Fact]
    public void A_player_who_searches_is_told_when_he_cancels()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Join("Lanterns");
        MainUI.Shown!.OnClick_Battle();
        Until(static () => MainSystem.NetClientForMatch_.IsConnected);
        PutOut();
        NoticeManager.Instance.Add<News>();
        FriendlyMatchManager.Instance.RecvData(new(ChatMsgCommander.Cmd.friendlyMatch_private, "Wren", 77));
        Until(static () => MainSystem.Instance!.toast!.friendlyMatchToast is { IsShowing: true });
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());

        MainUI.Shown.OnClick_MatchCancel();
        MainSystem.Instance!.toast!.friendlyMatchToast!.OnRejectResponse();
        ReadOf("Lanterns");
        ReadOf("How do you like it?");
    }

    /// <summary>The battle would close the message.</summary>
    [Fact]
    public void A_player_who_has_just_found_an_opponent_is_told_later()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Join("Lanterns");
        Player.SetGameRoomInfo(new MatchMade { gameId = 7, modeId = GAME_TYPE.pvp });
        PutOut();
        Steps(10);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());

        Player.ClearGameRoomInfo();
        SceneLobby.ShowShopUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        GoBack();
        ReadOf("Lanterns");
    }

    /// <summary>
    /// A minimised game has no connection to the chat. So it hears only later that the player was removed from his team, and that a friend
    /// has ended the friendship. By then he has to wait only ten more minutes before he can join another team.
    /// </summary>
    [Fact]
    public void A_player_with_a_minimised_game_is_told_when_he_returns_to_it()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Join("Lanterns");
        ServerWorld.Befriend(Player.userId);
        Until(static () => Player.friendTable.Count == 1);
        long friend = Player.GetFriendUids()[0];

        Feed.Pause(true);
        ServerWorld.PutOut(Player.userId);
        ServerWorld.Unfriend(Player.userId);
        ServerWorld.SetClock(MainSystem.configByServer!.team_rejoin_cooldown_time - 630);
        Feed.Pause(false);
        Assert.Contains(StringTable.GetFormat("TXT_TIME_MINUTE", 10), ReadOf("Lanterns"), StringComparison.Ordinal);
        Assert.Null(Player.PlayerTeam);
        Until(static () => Player.friendTable.Count == 0);
        Assert.Null(TcpUserInfoManager.Instance.FindUserInfo(friend));
    }

    [Fact]
    public void No_open_window_leads_to_the_former_team()
    {
        Begin();
        GoToLobby();
        PutNewsAway();

        // a tutorial points at a part of the team's page, which then disappears
        Join("Lanterns");
        Player.TutorialClearDic[SwapLesson] = false;
        OpenRoom();
        GUITeam.Shown!.Team_Main!.OnClick_CardExchange();
        Until(static () => TutorialManager.Instance!.CurrentTutorialId == SwapLesson && PopupTutorial.Shown != null);
        PutOut();
        ReadOf("Lanterns");
        Until(static () => TutorialManager.Instance!.CurrentTutorialId == 0);
        Assert.Null(PopupTutorial.Shown);
        Assert.Equal(GUITeamWindowList.Team_Search, GUITeam.Shown!.CurrentWindowStatus);

        // the team's page is covered by another window
        BackToLobby();
        Join("Kettles");
        OpenRoom();
        GUITeam.Shown!.Team_Main!.OnClick_CardExchange();
        Until(static () =>
            !MainSystem.HttpClient!.HasRequestInQueue(new TeamCardExchangeInfoRequest().GetCommandEnum())
            && TalkSystem.Instance.IsConnected()
        );
        GUITeam.Shown.Team_Main.m_CardExchange!.OnClick_SelectCard();
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_CardBook>() && GUITeam.Shown == null);
        PutOut();
        ReadOf("Kettles");
        MainSystem.GUIMgr.GetUI<GUIWindow_CardBook>()!.onBack();
        Until(static () => GUITeam.Shown is { CurrentWindowStatus: GUITeamWindowList.Team_Search });

        BackToLobby();
        Join("Saucers");
        SceneLobby.ShowTeamInfo(Player.PlayerTeamTag);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_TeamInfo>());
        PutOut();
        ReadOf("Saucers");
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_TeamInfo>());
    }

    private static void Join(string team)
    {
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest(team, true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null && TalkSystem.Instance.IsConnected());
    }

    private static void OpenRoom()
    {
        GUITeam.Open();
        Until(static () => GUITeam.Shown is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
    }

    private static void PutOut()
    {
        ServerWorld.PutOut(Player.userId);
        Until(static () => Player.PlayerTeam == null);
    }

    /// <summary>Waits for the message that begins with this word, closes it and returns its text.</summary>
    private static string ReadOf(string team)
    {
        string text = "";
        Until(() =>
        {
            if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>())
                text = MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text;
            return text.StartsWith(team, StringComparison.Ordinal);
        });
        Press<GUIWindow_PopupOk, PopupOk>(static message => message.OnClickOk());
        return text;
    }
}
