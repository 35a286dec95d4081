using Gantry;
using K.HTTP;

namespace RuneClash.Tests.Lobby;

/// <summary>The end of a season. The real server gives the rewards.</summary>
public sealed class SeasonChangeTests : ServerTest
{
    /// <summary>Frames until the windows accept a touch.</summary>
    private const int Reading = 75;

    /// <summary>Frames until a window is open.</summary>
    private const int Arrival = 40;

    /// <summary>
    /// The reward must be given once, even if the player presses the back key twice or the game ends before everything was shown.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_reward_of_a_season_is_given_once_before_the_new_one_is_announced(bool isCutShort)
    {
        Begin();
        GoToLobby();
        ReturnAfter(LastSeason(50));
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankSeasonReward>);
        Steps(5);
        // the player has only place 12, because AI players have more points
        Assert.Equal(
            ("Old Bramble", "3,000", "Place 12"),
            (
                Engine.FindAll<GUIRankUserRankSlot>().First().Label_Name!.text,
                TextOf("PopupSeasonReward/result/points"),
                TextOf("PopupSeasonReward/result/place")
            )
        );
        Back<GUIWindow_RankSeasonReward>();
        Steps(Reading);
        // the window has ignored the back key, because the player had no time to read it
        Assert.True(Player.IsCanSeasonReward());

        Back<GUIWindow_RankSeasonReward>();
        Back<GUIWindow_RankSeasonReward>();
        // The shop opens during the animation of the reward. When it is closed, the reward must still be shown.
        Until(static () => !Player.IsCanSeasonReward());
        SceneLobby.ShowShopUI();
        Steps(Reading);
        MainSystem.GUIMgr.GetUI<GUIWindow_Shop>()!.CloseWindow();
        Until(static () => Rewards != null);
        if (isCutShort)
        {
            MainSystem.Restart();
            GoToLobby();
        }
        else
        {
            TakeRewards();
        }
        ReadOfNewSeason();
        Assert.Equal(2500, Player.matchPoint);

        MainSystem.Restart();
        GoToLobby();
        Steps(Reading);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
    }

    [Fact]
    public void After_too_few_battles_only_the_new_season_is_announced()
    {
        Begin();
        GoToLobby();
        ReturnAfter(LastSeason(3));
        ReadOfNewSeason();
    }

    /// <summary>The server reports a new season only once. The game may end while the player still looks at the lobby.</summary>
    [Fact]
    public void A_new_season_is_announced_at_the_next_start_if_the_game_ended_before()
    {
        Begin();
        GoToLobby();
        ReturnAfter(LastSeason(3));
        MainSystem.Restart();
        GoToLobby();
        ReadOfNewSeason();
    }

    /// <summary>If another window covers the lobby, the new season is shown as soon as that is closed.</summary>
    [Fact]
    public void The_end_of_a_season_is_announced_at_once_in_the_lobby()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.FinishRankSeasonTimer();
        Until(static () =>
        {
            if (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
                MainSystem.GUIMgr.OnBack(false);
            return MainSystem.GUIMgr.IsShow<GUIWindow_RankNewSeasonPopup>();
        });
    }

    [Fact]
    public void The_end_of_a_season_is_announced_when_the_player_has_cancelled_his_search()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainUI.Shown!.OnClick_Battle();
        Until(static () => MainSystem.NetClientForMatch_.IsConnected);
        Player.FinishRankSeasonTimer();
        Until(static () => Player.NewSeason);
        MainUI.Shown.OnClick_MatchCancel();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankNewSeasonPopup>);
    }

    [Fact]
    public void An_open_ranking_changes_to_the_new_season()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        GUIRankInfo.ServerDataRecvAndShowUI();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankInfo>);
        Steps(Arrival);
        Press<GUIWindow_RankInfo, GUIRankInfo>(static ranking =>
            ranking.Obj_RankInfo!.OnRecvWorldRank(new() { rankers = [new() { nick = "Yesterday's Best" }] })
        );
        Player.FinishRankSeasonTimer();
        Until(static () => Engine.FindAll<GUIRankUserRankSlot>().Count > 1);
        Assert.DoesNotContain(Engine.FindAll<GUIRankUserRankSlot>(), static row => row.Label_Name!.text == "Yesterday's Best");
    }

    /// <summary>At first the server doesn't answer. The game asks again until it does.</summary>
    [Fact]
    public void The_end_of_a_season_does_not_disturb_a_battle()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        AiBattle.Start();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        string address = MainSystem.Manifest_.web_svr.url;
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        Player.rankSeasonSchedule!.curSeasonKey--;
        Player.FinishRankSeasonTimer();
        Until(static () =>
        {
            Assert.False(K.HTTP.Client.Dialog!.IsOpen);
            return !MainSystem.HttpClient!.HasRequestInQueue(enumCmd.rankerList);
        });
        Assert.False(Player.NewSeason);

        MainSystem.Manifest_.web_svr.url = address;
        Until(static () => Player.NewSeason);
        Assert.True(SceneGame.Instance is { IsPlayingGame: true });
    }

    /// <summary>The server ends just before the player takes the reward.</summary>
    [Fact]
    public void A_reward_can_be_taken_again_after_the_server_has_failed()
    {
        Begin();
        GoToLobby();
        ReturnAfter(LastSeason(50));
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankSeasonReward>);
        Steps(Reading);
        LoseServer();
        Back<GUIWindow_RankSeasonReward>();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>);
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        GoToLobby();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankSeasonReward>);
        Steps(Reading);
        Back<GUIWindow_RankSeasonReward>();
        Until(static () => Rewards != null);
    }

    /// <summary>The mission ended some weeks ago, and the team has done nothing since.</summary>
    [Fact]
    public void The_reward_of_a_team_mission_waits_for_the_player()
    {
        Begin();
        GoToLobby();
        bool isFounded = false;
        MainSystem.HttpClient!.send<TeamCreateResponse>(
            new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false),
            _ => isFounded = true
        );
        Until(() => isFounded);
        const string season = "(state ->> '$.mission.seasonId') - 4";
        ReturnAfter(
            Account("")
                + $"; UPDATE team SET state = json_set(state, '$.mission.seasonId', {season}, '$.mission.red', 3000, "
                + $"'$.team.members[0].missionSeasonId', {season}, '$.team.members[0].contributionPoint', 70)"
        );
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_TeamMissionRewardPopup>);
        Steps(Arrival);
        Assert.Contains("3,000", TextOf("TeamMissionReward/points"));
        Assert.Contains("70", TextOf("TeamMissionReward/own"));
        Back<GUIWindow_TeamMissionRewardPopup>();
        Back<GUIWindow_TeamMissionRewardPopup>();
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_TeamMissionRewardPopup>());
        BackToLobby();
        Steps(Arrival);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
        Assert.False(Player.TeamMissionReward);
    }

    private static void ReadOfNewSeason()
    {
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankNewSeasonPopup>);
        Steps(Arrival);
        Assert.Equal("Your rank points: 3,000 → 2,500", TextOf("PopupNewSeason/content/sheet/reset/change"));
        Back<GUIWindow_RankNewSeasonPopup>();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    private static void Back<T>()
        where T : GUIWindow => MainSystem.GUIMgr.GetUI<T>()!.onBack();

    /// <summary>
    /// SQL that gives the player 3000 points and the highest rank at the end of the last season. He begins the new season with 2500 points.
    /// `titleReward` says that he already has the titles up to 3000 points, so that the lobby shows no window for them.
    /// </summary>
    private static string LastSeason(int battles) =>
        Account(
            $", '$.pvp.seasonKey', {Player.GetPrevSeasonKey()}, '$.pvp.seasonPlayCount', {battles}, '$.pvp.seasonPoint', 3000, "
                + "'$.pvp.seasonTopPoint', 3000, '$.pvp.seasonRank', 10, '$.pvp.seasonTopRank', 10, '$.pvp.topRank', 10, "
                + "'$.pvp.titleReward', 3000"
        );

    /// <summary>SQL that gives the player a name and marks today's gifts as taken, so that the lobby shows no windows for these.</summary>
    private static string Account(string more) =>
        "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('false'), "
        + $"'$.welcome.canReceive', json('false'){more})";
}
