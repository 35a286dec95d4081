using System.Net;
using System.Net.Sockets;
using System.Threading;
using Gantry;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using Orvick;
using RuneClash.App;

namespace RuneClash.Tests.Battle;

/// <summary>
/// A spectator comes to a battle. The client is connected to a server that sends nothing. The tests pass the server's packets directly to
/// the client.
/// </summary>
public sealed class SpectatorTests : BattleTest
{
    /// <summary>Number of towers in a battle.</summary>
    private const int Towers = 6;

    /// <summary>Milliseconds of the battle that were played before the spectator came.</summary>
    private const int Played = 4000;

    private readonly TcpListener server = new(IPAddress.Loopback, 0);

    public SpectatorTests()
    {
        server.Start();
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(2);
        MainSystem.Load_LogicMain();
        TcpNetClientObserve line = TcpClients.Instance.observe;
        line.SetServer("127.0.0.1", ((IPEndPoint)server.LocalEndpoint).Port, "here");
        MainSystem.NetClientForObserve_.Init();
        line.ConnectAsync(60, static _ => { });
        // connecting takes real time, so a fixed number of frames could be over too soon
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    Engine.Step(0.001);
                    return line.IsConnectState(TcpNetClientAsync.ConnectState.Connected);
                },
                60_000
            )
        );
        MainSystem.userData.SetObserverRoomInfo((long)enumTeam.Blue, (long)enumTeam.Red, 1, 7, false, 0, GAME_TYPE.pvp, isLumenTv: true);
    }

    private static Unit[] Standing =>
        [.. MainSystem.GameMain.UnitManager_.UnitList.Where(static unit => unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER)];

    /// <summary>On a slow connection the data of a second battle can arrive while the first one is loading.</summary>
    [Fact]
    public void A_second_answer_does_not_replace_a_battle_that_is_loading()
    {
        Hear(seed: 5);
        StepUntil(static () => MainSystem.GameMain.NodeContainor_.mapNode != null && MainSystem.IsGame);
        GameSimulator first = MainSystem.GameMain.Simulator_;
        MainSystem.ConnectToGame_ByLumenTV(UserData.enumPrevUIType.lumenTV, gameId: 8, 1, 1, 2, (int)GAME_TYPE.pvp, 0, 0, 0, 0, 0, null);
        Hear(seed: 6);

        StepUntil(static () => Scene.IsPlayingGame);

        Assert.Same(first, MainSystem.GameMain.Simulator_);
        Assert.Equal(7, MainSystem.userData.observeRoom.gameId);
        Assert.Equal((Towers, Played / 1000), (Standing.Length, (int)MainSystem.GameMain.Simulator_.CurrentPlayTimeMs / 1000));
    }

    /// <summary>The battle begins a moment after it was loaded, so the spectator can leave in between.</summary>
    [Fact]
    public void A_battle_does_not_begin_after_its_spectator_has_left()
    {
        Hear(seed: 5);
        StepUntil(static () => SceneGame.Instance is { loadingState: SceneGame.LoadingState.LoadCompleted });
        bool hasLeft = false;
        MainSystem.UnLoadScene(() => hasLeft = true);
        StepUntil(() => hasLeft);
        string[] before = Complaints;

        Steps(90);

        Assert.Equal(before, Complaints);
        Assert.Equal(enumPlayMode.Max, MainSystem.GameMain.PlayMode_);
    }

    /// <summary>The versus screen begins to appear before the scene of the next battle is loaded.</summary>
    [Fact]
    public void The_versus_screen_shows_the_sign_of_the_channel_only_for_battles_on_it()
    {
        Hear(seed: 5);
        SceneObject sign = MainSystem.loadingScene!.Obj_LumenTv_Observe!;
        StepUntil(() => sign.Active);
        StepUntil(static () => !MainSystem.loadingScene!.IsLoading());
        bool hasLeft = false;
        MainSystem.UnLoadScene(() => hasLeft = true);
        StepUntil(() => hasLeft);

        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        Steps(2);

        Assert.True(MainSystem.loadingScene.IsLoading());
        Assert.False(sign.Active);
    }

    /// <summary>The server reports that the battle was called off, and then closes the connection.</summary>
    [Fact]
    public void The_reason_for_the_end_of_a_battle_is_shown_once()
    {
        MainSystem.userData.observeRoom.isLumenTV = false;
        Hear(seed: 5);
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        const int cancelled = (int)TcpResult.PVPERR_GAME_CANCELED;
        GameUserInput.Instance!.OnRecvPacket(TcpResult.OK, new RecvPacket(TcpResult.OK, (int)CmdNo.error, $"{{\"_retcode\":{cancelled}}}"));
        GameUserInput.Instance.OnRecvPacket(TcpResult.Fail_ExceptionSocket, null);
        Steps(2);

        Assert.Equal(
            StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT"),
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text
        );
    }

    [Fact]
    public void The_end_of_a_battle_on_the_channel_is_logged()
    {
        Hear(seed: 5);
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        List<(int, int)> told = [];
        VelmoraSDK.LogManager.monitorCallBack = (log, detail, _, _) => told.Add((log, detail));
        Scene.OnGameOverPopUp();
        VelmoraSDK.LogManager.monitorCallBack = null;
        // the log with these two ids tells that a watched battle has ended
        Assert.Equal([(10, 2)], told);
    }

    /// <param name="leaves">The answer to the question whether to stop watching. null = the viewer was not asked.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_battle_the_channel_waits_for_a_viewer_who_is_asked_whether_he_wants_to_stop(bool? leaves)
    {
        const int longerThanTheMessage = 150;
        Hear(seed: 5);
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.IsLoadingActive());
        if (leaves != null)
            Scene.observeUI!.GotoLobby();
        Scene.OnGameOverPopUp();
        Steps(longerThanTheMessage);
        Assert.Equal(leaves != null, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>() && SceneGame.Instance != null);
        PopupOkCancel? question = MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()?.GetUI<PopupOkCancel>();
        if (leaves == true)
        {
            question!.OnClickOk();
            StepUntil(static () => MainSystem.SceneBase_ is SceneTitle && !MainSystem.SceneChanging);
            Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_MatchingLumenTvBg>());
            return;
        }
        question?.OnClickCancel();
        StepUntil(MainSystem.GUIMgr.IsShow<GUIWindow_MatchingLumenTvBg>);
    }

    [Fact]
    public void A_battle_without_a_connection_is_grey_until_it_has_ended()
    {
        Hear(seed: 5);
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        SceneObject alert = Scene.latency!.networkStateAlert!;
        StepUntil(() => alert.Active);
        Assert.Equal(0, GameCameraPostEffect.Instance!.colorCorrection!.Saturation);

        GameUserInput.Instance!.OnRecvPacket(
            TcpResult.OK,
            new RecvPacket(TcpResult.OK, (int)CmdNo.gameover, JsonFields.ToJson(new GameOver()))
        );
        Steps(10);

        Assert.False(alert.Active);
        Assert.Equal(1, GameCameraPostEffect.Instance.colorCorrection.Saturation);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        server.Dispose();
    }

    private static void Hear(int seed)
    {
        (int blue, int red) = AiDuel.HeraldsOf(seed);
        ObserveData running = new()
        {
            _cmdno = (int)CmdNo.resumedata,
            playtime_msec = Played,
            replayInputQueue = [],
            modeId = (int)GAME_TYPE.pvp,
            randomseed = seed,
            gameRule = enumGameMode.SCORE,
            players = [Player(blue, enumTeam.Blue), Player(red, enumTeam.Red)],
        };
        MainSystem.NetClientForObserve_.OnRecvPacket(
            TcpResult.OK,
            new RecvPacket(TcpResult.OK, running._cmdno, JsonFields.ToJson(running))
        );
    }

    private static PlayerList.Player Player(int herald, enumTeam team) =>
        AiDuel.ToPlayer(AiDuel.DeckOf(AiDuel.RowOf(herald, enumDifficulty.NORMAL)!), team);
}
