using System.Diagnostics;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Network;
using K.NetworkPackets;
using RuneClash.Net;

namespace RuneClash.Tests;

/// <summary>
/// Another computer signs in with the player's account while he is doing something, or the game restarts during a battle.
/// </summary>
public sealed class PlayedElsewhereTests : ServerTest
{
    private static UserData.GameRoomInfo Room => Player.gameRoom;

    private protected override void Prepare(HomeSettings settings) => settings.opponentWait = 24;

    [Fact]
    public void A_player_is_told_of_it_during_a_search_and_can_search_again()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        LiveStart.Search();
        Await(static () => MainSystem.NetClientForMatch_.IsConnected);
        // wait until the match server has answered, so that it knows the player
        bool isKnown = false;
        TcpNetClientMatch line = TcpClients.Instance.match;
        Action<TcpResult, RecvPacket?>? hear = line.on_RecvPacket;
        line.on_RecvPacket = (result, packet) =>
        {
            isKnown = true;
            hear?.Invoke(result, packet);
        };
        Await(() => isKnown);
        SignInElsewhere();
        ReadIt();
        GoToLobby();
        Assert.False(MainSystem.NetClientForMatch_.IsConnected);
    }

    /// <param name="hasBegun">Whether the battle is running. Otherwise an opponent was just found.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_is_told_of_it_in_a_battle_and_returns_there_after_the_next_sign_in(bool hasBegun)
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        LiveStart.Search();
        Await(() => hasBegun ? SceneGame.Instance is { IsPlayingGame: true } : Room.IsExistRoom && MainSystem.GameMain.IsMulti);
        long battle = Room.gameId;
        SignInElsewhere();
        ReadIt();
        SignIn();
        Await(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.Equal(battle, Room.gameId);
    }

    /// <summary>Only the connection to the battle fails. The server answers all other requests.</summary>
    [Fact]
    public void After_two_failed_attempts_to_return_to_a_battle_the_player_gets_to_the_lobby()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        LiveStart.Search();
        Await(static () => Room.IsExistRoom && MainSystem.GameMain.IsMulti);
        MainSystem.Restart();
        Miss();
        SignIn();
        Await(static () => SceneGame.Instance is { IsPlayingGame: true });
        // a successful return resets the count of failed ones
        MainSystem.Restart();
        Miss();
        Miss();
        Await(static () => MainSystem.IsLobby && MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>());
    }

    /// <summary>
    /// The battle has ended since the sign-in, so the game has to sign in again for the result. After a battle in the arena, it has already
    /// loaded the lobby by then.
    /// </summary>
    [Theory]
    [InlineData(GAME_TYPE.pvp)]
    [InlineData(GAME_TYPE.Arena_standard)]
    public void A_player_who_returns_after_the_end_of_his_battle_is_signed_in_again(GAME_TYPE mode)
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        LiveStart.Search();
        Await(static () => Room.IsExistRoom && MainSystem.GameMain.IsMulti);
        MainSystem.Restart();
        SignIn();
        string? session = null;
        Await(() =>
        {
            if (session == null && Room.isReconnect)
                (session, Room.gameKey, Room.gameType) = (Player.sid, "of a battle that is over", mode);
            return MainSystem.IsLobby && MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>();
        });
        Assert.NotEqual(session, Player.sid);
        // the next test uses the same `GameMain`, and must not find this battle there
        MainSystem.GameMain.playMode = K.Logic.enumPlayMode.Max;
    }

    private static void SignIn()
    {
        Await(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
    }

    /// <summary>
    /// Signs in, but the connection to the battle fails, because the game gets a wrong address for it. Closes the message about that.
    /// </summary>
    private static void Miss()
    {
        SignIn();
        Await(static () =>
        {
            // set the address again in each frame, because the reply to the sign-in contains the right one
            TcpServerSelector.Instance.SetServers(
                new Response
                {
                    pvpServers =
                    [
                        new TcpServer
                        {
                            serverId = 1,
                            host = "127.0.0.1",
                            port = 1,
                            name = "nowhere",
                        },
                    ],
                }
            );
            return MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>();
        });
        Read("ERR_CONNECT_FAIL");
    }

    /// <summary>Runs the game in real time. If it ran faster, it would time out before the server can answer.</summary>
    private static void Await(Func<bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        for (TimeSpan last = TimeSpan.Zero, now; !isSo(); last = now)
        {
            Thread.Sleep(5);
            now = watch.Elapsed;
            Assert.True(
                now < TimeSpan.FromSeconds(90),
                string.Join('\n', Complaints.TakeLast(8).Concat(Engine.FindAll<Trellis.UILabel>().Select(static label => label.text)))
            );
            Engine.Step((now - last).TotalSeconds);
        }
    }

    private static void SignInElsewhere()
    {
        bool isElsewhere = false;
        MainSystem.HttpClient!.send<LoginResponse>(
            new LoginRequest(System.DateTime.Now, K.Utils.SysInfo.Platform),
            _ => isElsewhere = true
        );
        Await(() => isElsewhere);
    }

    private static void ReadIt() => Read("PLAYED_ELSEWHERE");

    private static void Read(string key)
    {
        Await(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Steps(90);
        Assert.Equal(StringTable.Get(key), MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text);
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
    }
}
