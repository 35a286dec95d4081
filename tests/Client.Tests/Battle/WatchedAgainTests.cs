/*
 * Checks the like and replay buttons on the result window that a spectator sees. Each test goes to
 * the lobby, has `ServerWorld` note a watched battle for the player, and calls `StepIn`, which
 * connects the observing client to a local listener and hands it a recorded battle as a received
 * packet. The tests then press buttons through `Result` and poll with `Until`, because the game
 * reaches each state some time after the call.
 */
using System.Net;
using System.Net.Sockets;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using RuneClash.App;
using RuneClash.Tests.Live;

namespace RuneClash.Tests.Battle;

/// <summary>The buttons that a spectator has after a friend's battle.</summary>
public sealed class WatchedAgainTests : ServerTest
{
    /// <summary>
    /// In milliseconds, so ten minutes. It is sent as the time already played.
    /// </summary>
    private const int LongerThanAnyBattle = 600_000;

    /// <summary>
    /// The spectator's client connects here, but nothing is sent. The test itself gives the client the record of the battle.
    /// </summary>
    private readonly TcpListener battles = new(IPAddress.Loopback, 0);

    [Fact]
    public void A_spectator_can_like_a_friends_battle_and_watch_its_replay()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        ServerWorld.HaveWatched(Player.userId);
        StepIn();
        Until(static () => Result is { IsProducing: false });
        Result!.OnLike();
        Until(static () => Result!.likeCountLabel!.text == "1");
        // in the middle of the screen the Herald would hide the message
        Assert.True(MainSystem.Instance!.toast!.msgTopToast!.Obj.Active);

        // `IsGameOver: false` tells the running replay from the watched battle, which is already
        // over.
        Result.OnReplayBtn();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && MainSystem.GameMain is { IsReplay: true, IsGameOver: false });
        SceneGame.Instance!.EndToExit();
        // Leaving leads back to the friend's window because `StepIn` has set `observePrevUI`. The
        // count also catches a second copy of the popup.
        Until(static () =>
            MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>() && Gantry.Engine.FindAll<PopupFriend>().Count == 1
        );
    }

    [Fact]
    public void A_spectator_is_told_when_the_replay_no_longer_exists()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        ServerWorld.HaveWatched(Player.userId);
        StepIn();
        Until(static () => Result is { IsProducing: false });

        // Forget the battle only once the result is shown, so that the request for the replay is
        // what fails.
        ServerWorld.ForgetWatched(Player.userId);
        Result!.OnReplayBtn();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(
            StringTable.Get("TEAM_MSG_SERVER_NO_REPLAY"),
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text
        );
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Assert.Null(Player.LastReplay);
    }

    /// <summary>
    /// Looked up anew at each use, and null while the last window has no such interface. A window
    /// opened later hides the result from this property.
    /// </summary>
    private static BaseInGameEndUI? Result => MainSystem.GUIMgr.GetLastWindow()?.GetUI<BaseInGameEndUI>();

    /// <summary>The spectator comes after the end of the battle, so the game catches up with all of it and shows the result.</summary>
    private void StepIn()
    {
        // Port 0 lets the system choose a free port, so the listener must start before its port is
        // read. The system completes the connection even though nothing accepts it.
        battles.Start();
        TcpNetClientObserve line = TcpClients.Instance.observe;
        line.SetServer("127.0.0.1", ((IPEndPoint)battles.LocalEndpoint).Port, "here");
        MainSystem.NetClientForObserve_.Init();
        line.ConnectAsync(60, static _ => { });
        Until(() => line.IsConnectState(TcpNetClientAsync.ConnectState.Connected));
        K.HTTP.ReplayDownload record = PlaybackDemos.Record();
        Player.observePrevUI = UserData.enumPrevUIType.userInfoFriend;
        Player.SetObserverRoomInfo(
            record.players![0].uid,
            record.players[1].uid,
            observeId: 1,
            gameId: 42,
            isFriendlyMatch: true,
            resumePlayTimeMs: 0,
            GAME_TYPE.pvp
        );
        // The inputs and the random seed must come from the same record, or the simulated battle
        // would differ from the recorded one.
        ObserveData running = new()
        {
            _cmdno = (int)CmdNo.resumedata,
            playtime_msec = LongerThanAnyBattle,
            replayInputQueue = record.inputQueue,
            modeId = (int)GAME_TYPE.pvp,
            randomseed = record.randomseed,
            gameRule = enumGameMode.SCORE,
            players = record.players!,
        };
        MainSystem.NetClientForObserve_.OnRecvPacket(
            TcpResult.OK,
            new RecvPacket(TcpResult.OK, running._cmdno, JsonFields.ToJson(running))
        );
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        battles.Dispose();
    }
}
