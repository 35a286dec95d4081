using System.Collections.Concurrent;
using System.Threading;
using RuneClash.Net;

namespace RuneClash.Tests.Live;

// Two players who act at the same time.
public static partial class TeamEvening
{
    /// <summary>
    /// One player offers a friendly match, and opens a replay just after the other one has accepted. In the end they must fight in any
    /// case.
    /// </summary>
    /// <param name="hears">Whether the first player's game already knows that the other one has accepted, when he opens the replay.</param>
    public static void Cross(string player, string packed, ConcurrentDictionary<string, string> board, bool hears)
    {
        using HomeServerLink home = SignIn(player, packed);
        ComeToTeam();
        if (player == Host)
            Turn(board, hears);
        else
            Come(board, hears);
        Until("the battle", static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.True(MainSystem.GameMain.IsMulti);
        Done("battle", player, board);
        Until("the other one", () => board.ContainsKey("battle" + Host) && board.ContainsKey("battle" + Asker));
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    private static void Turn(ConcurrentDictionary<string, string> board, bool hears)
    {
        Offer();
        Team!.Team_Main!.OnClick_Chat();
        Until("an old battle", static () => OldBattle != null);
        OldBattle!.OnClick_Act();
        Until("its window", static () => MainSystem.GUIMgr.IsShow<GUIWindow_UISocialReplayPopup>());
        Done("waits", Host, board);
        if (hears)
            Until("a guest", static () => User.gameRoom.IsExistRoom && MainSystem.GameMain.IsMulti);
        else
            Assert.True(SpinWait.SpinUntil(() => board.ContainsKey("found" + Asker), TimeSpan.FromSeconds(Patience)));
        MainSystem.GUIMgr.GetUI<GUIWindow_UISocialReplayPopup>()!.Obj.All<ReplayListScrollItem>()[0].OnClick_Play();
        if (hears)
            return;
        Until("the old battle", static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.True(MainSystem.GameMain.IsReplay);
        Until("his guest's answer", () => board.ContainsKey("told" + Asker));
        SceneGame.Instance!.EndToExit();
        Until("the team again", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
        Offer();
    }

    private static void Come(ConcurrentDictionary<string, string> board, bool hears)
    {
        Until("who waits", () => board.ContainsKey("waits" + Host));
        // The player accepts the offer, cancels, and accepts again. The offer must still be in the list.
        SitDown();
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        Write("Wait for me.");
        Until("his words", static () => Said().Length == 1);
        SitDown();
        Until("a match", static () => User.gameRoom.IsExistRoom);
        Done("found", Asker, board);
        if (hears)
            return;
        Until("why nothing comes of it", static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        PopupOk message = MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!;
        Until("its words", () => message.lb_msg!.text == StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT"));
        message.OnClickOk();
        Done("told", Asker, board);
        SitDown();
    }

    private static GUITeam_TeamChatReplayAndFriendly? OldBattle =>
        Team!.Obj.All<GUITeam_TeamChatReplayAndFriendly>().Find(static row => row.Label_Button!.text == StringTable.Get("TEAM_BTN_WATCH"));

    private static void ComeToTeam()
    {
        GUITeam.Open();
        Until("the team", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
    }

    private static void Offer()
    {
        Team!.Team_Main!.OnClick_FriendlyMatch();
        Begin(static () => Team!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest());
    }

    private static void SitDown()
    {
        Team!.Team_Main!.OnClick_FriendlyMatch();
        Until("an offer", static () => Team!.Obj.All<GUITeam_FriendlyMatchSlot>().Count == 1);
        Begin(static () => Team!.Obj.All<GUITeam_FriendlyMatchSlot>()[0].OnEntrance());
    }

    /// <summary>
    /// Presses the button until the search begins. While the connection to the team is lost, the button shows only a message.
    /// </summary>
    private static void Begin(Action press) =>
        Until(
            "a search",
            () =>
            {
                if (!TeamHelper.isMatching)
                    press();
                return TeamHelper.isMatching;
            }
        );
}
