using K.HTTP;
using K.Logic;
using K.MatchPackets;
using K.NetworkPackets;
using RuneClash.Net;
using RuneClash.Tutorial;

namespace RuneClash.Tests.Lobby;

/// <summary>
/// There is only one battle at a time in the game. When one is about to begin, no other may replace it, whatever window is still open.
/// </summary>
public sealed class OneBattleTests : ServerTest
{
    [Fact]
    public void No_other_battle_can_begin_while_one_is_about_to_begin()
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

        // The replay could not be downloaded, so another battle may begin.
        Practise();
        Assert.True(MainSystem.IsBattleComing);
        AssertClosed("practice comes into sight");
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.True(MainSystem.GameMain.IsTraining);
    }

    /// <summary>The server's reply to the search can come when the player is already in another battle.</summary>
    [Fact]
    public void Starting_another_battle_cancels_a_search()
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

    /// <summary>When the game restarts, it may still be looking for the fastest match server.</summary>
    [Fact]
    public void A_restart_cancels_a_search()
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

    /// <summary>
    /// The player must not open anything between the message that an opponent was found and the battle. The preview of a card, for example,
    /// uses the same objects as the battle.
    /// </summary>
    [Fact]
    public void A_reply_in_the_background_does_not_unblock_the_screen_before_a_battle()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.AllBlockUI(true);
        MainSystem.HttpClient!.send<RefreshResponse>(new RefreshRequest(), showIndicator: false);
        Until(static () => !MainSystem.HttpClient.HasRequestInQueue(enumCmd.refresh));
        Assert.True(MainSystem.Instance!.loadingIndicator!.Active);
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
                            deckNo: 0,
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
