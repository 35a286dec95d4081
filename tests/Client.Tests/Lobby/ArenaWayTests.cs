using K.HTTP;
using K.NetworkPackets;
using RuneClash.Lobby;

namespace RuneClash.Tests.Lobby;

/// <summary>The way from the lobby to the arena.</summary>
public sealed class ArenaWayTests : ServerTest
{
    /// <summary>A run is a series of battles in the arena. The player can interrupt it and go on later.</summary>
    [Fact]
    public void A_player_can_return_from_the_lobby_to_his_run()
    {
        Begin();
        GoToLobby();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Runner', '$.pvp.topRank', 3, '$.attendance.canReceive', "
                + "json('false'), '$.welcome.canReceive', json('false'))"
        );
        BackToLobby();
        Tap("arena");
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutgameModeSystem>);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        ModeInfoData open = Player.ArenaModeDatas.Find(static mode =>
            mode.m_Info!.open <= KServerTime.GetTime() && mode.m_Info.close > KServerTime.GetTime()
        )!;
        arena.CurrentSlot!.OnClick_Buy_Free_Ticket();
        Until(() => Player.GetModeStatus(open.m_Info!.seasonId, open.m_Table!.EVENT_ID) == ModeSystemJoinStatus.Joined);
        // the second click of a double click, which must not search for an opponent
        arena.CurrentSlot.OnClick_Entrance();
        Steps(60);
        Assert.False(arena.CurrentSlot.IsSearching);
        arena.OnSelectSlot(null, false);
        Steps(60);
        // a double click opens the page of the mode again, and must not search either
        arena.CurrentSlot.OnClick_SelectMode();
        arena.CurrentSlot.OnClick_Entrance();
        Steps(60);
        Assert.False(arena.CurrentSlot.IsSearching);
        arena.CloseWindow(false);
        BackToLobby();

        UIBadgeBtnLobbyArena sign = Assert.Single(Gantry.Engine.FindAll<UIBadgeBtnLobbyArena>());
        Assert.Equal(StringTable.Get("TXT_LOBBY_ARENA_RUN"), sign.noteLabel!.text);
        Tap("arena");
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutgameModeSystem>);
        Assert.Equal(open.m_Table!.MODE_ID, arena.SelectData?.m_Table!.MODE_ID);

        Modes run = Player.GetCurrentModes(open.m_Table.MODE_ID)!;
        (run.win, run.lose) = (2, open.m_Table.MODE_LOSE);
        arena.CloseWindow(false);
        BackToLobby();
        Assert.Equal((true, StringTable.Get("TXT_LOBBY_ARENA_DESC")), (sign.isNew, sign.noteLabel.text));
    }
}
