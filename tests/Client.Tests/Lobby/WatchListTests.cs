/*
 * Tests the list of live battles and the list of replays by driving the game's own windows against
 * the server. Each test signs in, reaches the lobby and clears the news windows before it opens
 * the list, because those would otherwise lie on top. Conditions are polled with Until, since
 * replies and window changes arrive over several frames. What follows a wait at once is asserted
 * without further frames.
 */
using K.ChatPackets;
using K.NetworkPackets;
using RuneClash.Net;
using RuneClash.Tests.Live;
using Friend = K.HTTP.Friend;

namespace RuneClash.Tests.Lobby;

/// <summary>Watching live battles, and the list of replays, with the real server.</summary>
public sealed class WatchListTests : ServerTest
{
    /// <summary>
    /// The battle is reported for this uid. The next number, Fighter + 1, serves as some other
    /// player whose news must not disturb the row.
    /// </summary>
    private const long Fighter = 4711;

    /// <summary>The battle has just ended, but the game hasn't been told yet.</summary>
    [Fact]
    public void A_battle_that_is_over_shows_a_message_and_leaves_the_list()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.AddFriend(new Friend { uid = Fighter, nick = "Fighter" });
        TcpUserInfoManager.Instance.UpdateTcpInfo(
            Fighter,
            isOnline: true,
            logoutTimestamp: 0,
            new UserIngameStatus
            {
                cmd = "setIngame",
                uid = Fighter,
                gameId = 12345,
                modeId = (int)GAME_TYPE.pvp,
                serverId = TcpServerSelector.Instance.MatchingServers![0].serverId,
                timestamp = 1,
            }
        );
        SceneLobby.ShowLumenTV();
        Until(static () => Rows.Length == 1);
        // any player's new state updates the list, and that must not blank its texts for a frame
        TcpUserInfoManager.Instance.UpdateTcpInfo(Fighter + 1, isOnline: true, logoutTimestamp: 0, null);
        // No frame runs between the update above and this check, so a row that is blanked first
        // and filled later would be caught here.
        Assert.NotEqual("", Rows[0].Label_Progress!.text);
        Rows[0].OnClick_Observer();
        Until(static () => Rows.Length == 0);
        Assert.Equal(StringTable.Get("TXT_SPECTATE_FAIL_OVER"), Gantry.Engine.FindAll<Toast>().Single().msgCenterToast!.label!.text);
        // The failed attempt must leave the player in the list, with no change to a battle under
        // way.
        Assert.Equal((true, false), (MainSystem.GUIMgr.IsTopWindow<GUIWindow_LumenTV>(), MainSystem.IsBattleComing));
    }

    /// <summary>Returning to the lobby closes open windows, so the message must come after that.</summary>
    [Fact]
    public void After_the_last_battle_of_the_channel_the_lobby_shows_a_message()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        AiBattle.Start();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        // A faster server clock shortens the wait for the end of the battle.
        ServerWorld.SetPace(20);
        SceneGame.Instance!.SearchNextLumenTv();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(
            StringTable.Get("LUMENTV_SEARCHING_FAILED"),
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text
        );
    }

    [Fact]
    public void The_list_of_replays_stays_open_after_sharing_has_failed()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.UpdateReplayHeader(ReplayDemos.Battle(1, 90));
        SceneLobby.ShowReplayUI();
        Until(static () => Gantry.Engine.FindAll<ReplayListScrollItem>().Count == 1);
        // Nothing normally listens on this port of the local machine, so the request fails. The
        // address is changed only after the list has opened, which keeps the earlier requests
        // working.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        ReplaySharing.Send(Player.ReplayHeaders[0], null);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Until(static () => !MainSystem.HttpClient!.HasRequestInQueue(K.HTTP.enumCmd.replayShare));
        // The failure may act on the windows some frames after the request has left the queue.
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Replay>());
    }

    /// <summary>
    /// Searches anew at each access, so a wait sees rows that appear or vanish. Inactive slots
    /// don't count.
    /// </summary>
    private static LumenTVObserverSlot[] Rows => [.. Gantry.Engine.FindAll<LumenTVObserverSlot>().Where(static row => row.Obj.Active)];
}
