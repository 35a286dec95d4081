using System.Text.RegularExpressions;
using K.Logic;
using K.MatchPackets;
using K.Network;
using K.NetworkPackets;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.Lobby;
using RuneClash.Net;
using RuneClash.Tests.Battle;
using Command = K.NetworkPackets.Command;

namespace RuneClash.Tests.Moments;

/// <summary>A player or spectator who comes late to a battle must see it in its current state.</summary>
public sealed partial class IntoTheMiddleTests : BattleTest
{
    /// <summary>Seconds from the arrival to the comparison of the screens.</summary>
    private const int Wait = 3;

    /// <summary>Seconds until the screens are compared again. Differences that are gone by then came from animations.</summary>
    private const int Longer = 2;

    private const int LongerThanAnyBattle = 600;

    /// <summary>The first card copies the next one that is drawn. The second one turns the whole hand into other cards.</summary>
    private static readonly int[] CardsThatChangeHands = [2208, 2408];

    /// <summary>
    /// Lines of <see cref="BattlePicture"/> that may differ, because an animation or effect began at another time for a player who came
    /// later. `VLGameObject` doesn't belong to the battle.
    /// </summary>
    [GeneratedRegex(
        "^VLGameObject|^step-|^soil_|^after image|^field/plane/|/life_lost:"
            + "|/(life|barrier)_now:UISprite\\.(alpha|color)|^[a-z-]*(/figure)? is "
    )]
    private static partial Regex Momentary();

    /// <summary>
    /// Lines that differ because a late player has missed the map's opening animation and former hints. A late spectator also sees fewer
    /// cards in the hands: most cards stay hidden until he has watched a player play them. But he sees the skill of a Herald on the board.
    /// </summary>
    [GeneratedRegex("^field/map objects/[A-Za-z]*Map/half/|^game/hud/message[/:]|Watched/hand/(?!skill).*/face/(secret|show)")]
    private static partial Regex Missed();

    /// <summary>Together, the decks of these battles let units grow, heal, revive, change their shape and get shields.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(11)]
    public void A_late_spectator_soon_sees_the_same_as_the_others(int seed)
    {
        List<string> faults = [];
        Dictionary<int, Dictionary<string, int>> there = [];
        Watch(seed);
        foreach (int second in (int[])[45, 70, 95, 150, 195])
            if (GoTo(second + Wait))
                there[second] = BattlePicture.Take();
        foreach ((int second, Dictionary<string, int> seen) in there)
        {
            FreshGame.Enter();
            Watch(seed, from: second);
            GoTo(second + Wait);
            faults.AddRange(
                BattlePicture
                    .Compare(BattlePicture.Take(), seen)
                    .Where(static line => !Momentary().IsMatch(line))
                    .Select(line => $"{second} s: {line}")
            );
        }

        Assert.True(there.Count > 2);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The decks of these battles copy and replace cards in the hand. Those of seed 81 also make cards cheaper.</summary>
    [Theory]
    [InlineData(81, false, new[] { 24, 72, 120, 168 })]
    [InlineData(9, false, new[] { 60, 132 })]
    [InlineData(9, true, new[] { 30, 60, 132 })]
    public void After_a_late_arrival_the_hand_and_the_screen_are_soon_the_same_as_without_it(int seed, bool isFriends, int[] seconds)
    {
        List<string> faults = [];
        Dictionary<int, (Dictionary<string, int> Soon, Dictionary<string, int> Later)> there = [];
        SitDown(seed, isFriends, 0);
        foreach (int second in seconds)
            there[second] = Look(second);
        foreach ((int second, (Dictionary<string, int> soon, Dictionary<string, int> later)) in there)
        {
            FreshGame.Enter();
            SitDown(seed, isFriends, second);
            (Dictionary<string, int> ownSoon, Dictionary<string, int> ownLater) = Look(second);
            faults.AddRange(
                BattlePicture
                    .Compare(ownSoon, soon)
                    .Intersect(BattlePicture.Compare(ownLater, later))
                    .Where(static line => !Momentary().IsMatch(line) && !Missed().IsMatch(line))
                    .Select(line => $"{second} s: {line}")
            );
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));

        static (Dictionary<string, int> Soon, Dictionary<string, int> Later) Look(int second)
        {
            Assert.True(GoTo(second + Wait));
            Dictionary<string, int> soon = BattlePicture.Take();
            Assert.True(GoTo(second + Wait + Longer));
            return (soon, BattlePicture.Take());
        }
    }

    /// <summary>Spectators see the battle with a delay. The board must stay hidden until the battle runs on their screen.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(60)]
    public void A_spectator_never_sees_the_board_before_the_battle_runs(int from) => Assert.Equal(0, SitDown(4, true, from));

    [Fact]
    public void Escape_asks_a_spectator_whether_he_wants_to_leave_until_the_battle_is_over()
    {
        const int late = 90;
        SitDown(4, true, late);
        Assert.True(GoTo(late + Wait));
        MainSystem.ProcessBackButton();
        Steps(2);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Assert.False(GoTo(LongerThanAnyBattle));
        Steps(2);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    private static bool GoTo(int second)
    {
        GameMain match = MainSystem.GameMain;
        StepUntil(() =>
        {
            // An online battle stops when it is too far ahead of the time in the server's last ping. Spectators see the battle with a
            // delay, so for them the server's time has to be later by this delay.
            if (match.IsMulti)
                Hear(
                    new GamePing
                    {
                        _cmdno = (int)CmdNo.gamePing,
                        playtime_msec =
                            match.Simulator_.FrameController.RealPlayTimeMs
                            + (match.IsObserve ? DB.Instance.ConfigData.GetObserveDelayMS() : 0)
                            + 1,
                    }
                );
            return match.IsGameOver || match.Simulator_.CurrentFrameCount >= second * GameConfig.FramesPerSecond;
        });
        return !match.IsGameOver;
    }

    /// <summary>
    /// Opens an online battle that the player fights, or only watches if <paramref name="isFriends"/>. Its commands were recorded before.
    /// </summary>
    /// <param name="from">Seconds of the battle that were played before the player came.</param>
    /// <returns>Number of frames in which the board was visible before the battle ran.</returns>
    private static int SitDown(int seed, bool isFriends, int from)
    {
        int bare = 0;
        MainSystem.Begin = () =>
        {
            DemoPlayer.SignIn();
            UserData player = MainSystem.userData;
            (PlayerList.Player[] players, GamePacket[] commands) = Record(seed, player.userId);
            if (isFriends)
            {
                player.SetObserverRoomInfo(player.userId, players[1].uid, 1, seed, false, from * 1000, GAME_TYPE.pvp);
            }
            else
            {
                player.SetGameRoomInfo(new MatchMade { gameId = seed, modeId = GAME_TYPE.pvp });
                (player.gameRoom.isReconnect, player.gameRoom.resumePlayTimeMs) = (from > 0, from * 1000);
            }
            MainSystem.SetGameMode(enumGameMode.SCORE);
            MainSystem.GameMain.InitializeGameMain(
                GameMain.Platform.Client,
                isFriends ? enumPlayMode.Observe : enumPlayMode.Multi,
                seed,
                players,
                commands,
                player.userId,
                GAME_TYPE.pvp
            );
            MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
        };
        MainSystem.LoadMain();
        // These messages usually come from the server: `DoneLoading` when all players have loaded, `start` after the opening animation.
        StepUntil(() =>
        {
            if (SceneGame.Instance is not { loadingState: SceneGame.LoadingState.LoadCompleted } scene)
                return SceneGame.Instance is { IsPlayingGame: true };
            Hear(new DoneLoading());
            if (scene.inGameUI!.inGameUIProducePhase == InGameUI.ProducePhase.DuringBattle)
                Hear(new Command { _cmdno = (int)CmdNo.start });
            if (!MainSystem.IsLoadingActive())
                bare++;
            return false;
        });
        return bare;
    }

    private static void Hear<T>(T record)
        where T : Command =>
        GameUserInput.Instance!.OnRecvPacket(TcpResult.OK, new RecvPacket(TcpResult.OK, record._cmdno, JsonFields.ToJson(record)));

    private static (PlayerList.Player[] Players, GamePacket[] Commands) Record(int seed, long player)
    {
        (int blue, int red) = AiDuel.HeraldsOf(seed);
        PlayerList.Player[] players = [Player(blue, enumTeam.Blue), Player(red, enumTeam.Red)];
        players[0].uid = player;
        HeadlessAi ai = new(enumDifficulty.NORMAL);
        using HeadlessMatch battle = new(
            new HeadlessMatchSetup
            {
                Players = players,
                Seed = seed,
                BlueAi = ai,
                RedAi = ai,
            }
        );
        battle.Run();
        return (players, battle.Commands);

        static PlayerList.Player Player(int herald, enumTeam team)
        {
            PlayerList.Player player = AiDuel.ToPlayer(AiDuel.DeckOf(AiDuel.RowOf(herald, enumDifficulty.NORMAL)!), team);
            for (int i = 0; i < CardsThatChangeHands.Length; i++)
                player.deck!.cards[i] = new Card(CardsThatChangeHands[i], player.deck.cards[i].level);
            return player;
        }
    }
}
