using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using RuneClash.App;
using RuneClash.Net;
using RuneClash.Tests.Battle;

namespace RuneClash.Tests.Moments;

/// <summary>The connection to the server is dead, but nothing reports that. The player must not wait for ever.</summary>
public sealed class SilentServerTests : BattleTest
{
    private readonly TcpListener server = new(IPAddress.Loopback, 0);

    /// <summary>
    /// Number of pings that were sent. Each ping contains it as the latency, so <see cref="Tell"/> sees when the game has received the
    /// ping.
    /// </summary>
    private int told;

    public SilentServerTests()
    {
        K.AESCipher.SetPromisedPassword(new byte[16]);
        server.Start();
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(2);
        MainSystem.Load_LogicMain();
        TcpServer here = new()
        {
            serverId = 1,
            host = "127.0.0.1",
            port = ((IPEndPoint)server.LocalEndpoint).Port,
            name = "here",
        };
        TcpServerSelector.Instance.SetServers(new Response { pvpServers = [here], obServers = [here] });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_message_appears_if_the_server_says_nothing_after_the_connection_to_a_battle(bool isWatching)
    {
        using Socket line = Connect(isWatching ? MainSystem.NetClientForObserve_ : MainSystem.NetClientForGame_);
        StepUntil(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
    }

    [Fact]
    public void A_message_appears_if_the_server_sends_no_result_after_a_battle()
    {
        // while a server of another version has no result, the game shows a message of its own
        MainSystem.Manifest_.web_svr.version = K.Utils.SysInfo.Version;
        MainSystem.userData.userId = (long)enumTeam.Blue;
        using Socket line = Connect(MainSystem.NetClientForGame_);
        (int blue, int red) = AiDuel.HeraldsOf(5);
        Tell(
            line,
            new PlayerList
            {
                _cmdno = (int)CmdNo.playerlist,
                modeId = (int)GAME_TYPE.pvp,
                randomseed = 5,
                gameRule = enumGameMode.SCORE,
                players = [Player(blue, enumTeam.Blue), Player(red, enumTeam.Red)],
            }
        );
        TellUntil(line, static () => SceneGame.Instance is { loadingState: SceneGame.LoadingState.LoadCompleted });
        // until `DoneLoading` arrives, the player is told that his opponent is still loading
        TellUntil(line, static () => MainSystem.loadingScene!.msgRoot!.Active);
        Tell(line, new DoneLoading());
        Tell(line, new Command { _cmdno = (int)CmdNo.start });
        TellUntil(line, static () => Scene.IsPlayingGame);
        // No cards are played, so the battle ends when its time is over. The server reports a later time, to which the game runs ahead.
        TellUntil(line, static () => MainSystem.GameMain.IsGameOver, playTime: 600_000);

        StepUntil(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());

        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        server.Dispose();
    }

    private Socket Connect(NetworkClientForGame session)
    {
        bool isConnected = false;
        session.ConnectToServer(1, () => isConnected = true, null);
        StepUntil(() =>
        {
            Thread.Sleep(1);
            return isConnected;
        });
        return server.AcceptSocket();
    }

    /// <summary>
    /// Sends a packet and a ping, and waits until the game has received both. Without waiting, the game could report a lost connection
    /// before they arrive, because its clock runs faster than real time in this test.
    /// </summary>
    /// <param name="playTime">Milliseconds since the start of the battle, according to the server; 0 = not reported.</param>
    private void Tell(Socket line, Command record, int playTime = 0)
    {
        told++;
        foreach (
            Command each in (Command[])
                [
                    record,
                    new GamePing
                    {
                        _cmdno = (int)CmdNo.gamePing,
                        playtime_msec = playTime,
                        last_ping_msec = told,
                    },
                ]
        )
            line.Send(K.AESCipher.Pack(0, each._cmdno, Encoding.UTF8.GetBytes(JsonFields.ToJson(each)), null, isBigEndianHeader: false)!);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    Engine.Step(0.001);
                    return TcpClients.Instance.game.LatencyMs == told;
                },
                60_000
            )
        );
    }

    private void TellUntil(Socket line, System.Func<bool> isSo, int playTime = 0)
    {
        while (!isSo())
        {
            Tell(line, new Command { _cmdno = (int)CmdNo.ack }, playTime);
            Steps(30);
            playTime += playTime > 0 ? 1000 : 0;
        }
    }

    private static PlayerList.Player Player(int herald, enumTeam team) =>
        AiDuel.ToPlayer(AiDuel.DeckOf(AiDuel.RowOf(herald, enumDifficulty.NORMAL)!), team);
}
