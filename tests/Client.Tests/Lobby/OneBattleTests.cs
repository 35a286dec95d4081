using K.HTTP;
using K.Logic;
using K.MatchPackets;
using K.NetworkPackets;
using RuneClash.Net;
using RuneClash.Tutorial;

namespace RuneClash.Tests.Lobby;

/// <summary>There is one match in the whole game. Whoever is on his way to a battle gets to it, whatever window is still open.</summary>
public sealed class OneBattleTests : ServerTest
{
    [Fact]
    public void Nothing_takes_a_battle_from_its_player_on_his_way_to_it()
    {
        Begin();
        GoToLobby();
        PutNewsAway();

        Player.SetGameRoomInfo(new MatchMade { gameId = 7, modeId = GAME_TYPE.pvp });
        AssertClosed("an opponent is found");
        MainUI.FightFriend(99);
        Assert.Equal(
            StringTable.Get("TEAM_MSG_SERVER_FRIENDLY_MATCH_CHALLENGE_FAIL"),
            MainSystem.Instance!.toast!.msgCenterToast!.label!.text
        );
        Player.ClearGameRoomInfo();

        MainSystem.HttpClient!.send<ReplayDownloadResponse>(new ReplayDownloadRequest(12_345), null, static _ => { });
        AssertClosed("a battle is fetched to be seen again");
        Until(static () => !MainSystem.IsBattleComing);

        // it could not be fetched, so he is free
        Practise();
        Assert.True(MainSystem.IsBattleComing);
        AssertClosed("practice comes into sight");
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.True(MainSystem.GameMain.IsTraining);
    }

    /// <summary>The server answers when he is elsewhere.</summary>
    [Fact]
    public void A_search_that_was_just_begun_does_not_follow_its_player_into_another_battle()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        bool hasSought = false;
        MainSystem.NetClientForMatch_.ConnectGameStart(GAME_TYPE.pvp, DB.Instance.ConfigData.GAME_MODE, 0, () => hasSought = true);
        Practise();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.False(MainSystem.HttpClient!.HasRequestInQueue(enumCmd.gameStart));
        Assert.False(hasSought);
    }

    /// <summary>The fastest of the servers that find opponents is still looked for when he begins anew.</summary>
    [Fact]
    public void Nobody_who_signs_in_is_matched_for_who_played_before()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        bool hasSought = false;
        TcpServerSelector.Instance.SearchAsyncBestMatchingServer(null);
        MainSystem.NetClientForMatch_.Connect(() => hasSought = true);
        MainSystem.Restart();
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        Assert.False(hasSought);
    }

    private static void Practise() => MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);

    private static void AssertClosed(string reason)
    {
        object? match = MainSystem.GameMain.Simulator_;
        TrainingData training = DB.Instance.CardTrainingTable.Values.First()[0];
        foreach (
            (string way, Action take) in new (string, Action)[]
            {
                ("practice", Practise),
                ("a card's training", () => TrainingStage.Play(training, static () => { })),
                ("the computer", AiBattle.Start),
                ("a friend", static () => MainUI.FightFriend(99)),
                (
                    "a search",
                    static () =>
                        MainSystem.NetClientForMatch_.ConnectGameStart(
                            GAME_TYPE.pvp,
                            DB.Instance.ConfigData.GAME_MODE,
                            0,
                            static () => Assert.Fail("sought")
                        )
                ),
            }
        )
        {
            take();
            Assert.True(
                match == MainSystem.GameMain.Simulator_ && SceneGame.Trainer == null && !MainSystem.NetClientForMatch_.IsConnected,
                $"{way} began while {reason}"
            );
            Assert.False(MainUI.Shown?.battleProduce is { isMatching: true }, $"{way} is sought while {reason}");
        }
    }
}
