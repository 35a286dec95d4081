using System.IO;
using System.Threading;

namespace RuneClash.Tests.TestBridge;

/// <summary>Walks through the real game with its server, with mouse and keys. A test program reads the screen.</summary>
public sealed class WalkTests
{
    private const string Room = Walker.Room;
    private const string Menu = "GUIWindow_MainUIPopupMenu";
    private const string MenuButton = "more";

    /// <summary>
    /// Each button of the lobby except "Battle" works, each window can be left, and the game reports no errors. The listed windows must be
    /// reachable from the lobby.
    /// </summary>
    [Fact]
    public void From_the_first_start_through_each_window_of_the_lobby_and_out_again() =>
        Walk(
            // `Open` goes back to the lobby first, by the Escape key. Leave each window once with the mouse, too.
            static (player, seen) =>
            {
                foreach (string button in Walker.ButtonsOf(player.Look().Windows[0]).Where(static name => name != "battle"))
                    if (player.Open(Room, button) is { } opened && seen.Add(opened))
                        player.Leave(button);
            },
            "GUIWindow_PopupEventList",
            "GUIWindow_PopupMastery",
            "GUIWindow_PopupRankRewardInformation",
            "GUIWindow_PopupSelectTraning",
            "GUIWindow_PopupSimpleDeckSelect",
            "GUIWindow_PopupMessage",
            "GUIWindow_Cardinfo_Simple",
            "GUIWindow_OutGameUserInfoPopup",
            Menu
        );

    [Fact]
    public void Each_entry_of_the_menu_leads_into_its_window_and_back() =>
        Walk(
            static (player, seen) =>
            {
                player.Open(Room, MenuButton);
                foreach (string entry in Walker.ButtonsOf(player.Look().Windows[^1]).Where(static name => name != "close"))
                {
                    player.GoHome();
                    player.Open(Room, MenuButton);
                    if (player.Open(Menu, entry) is { } opened)
                        seen.Add(opened);
                }
            },
            "GUIWindow_LumenTV",
            "GUIWindow_PopupSetting"
        );

    private static void Walk(Action<Walker, HashSet<string>> visit, params string[] known)
    {
        string socket = Tester.NewPath();
        DirectoryInfo data = Directory.CreateTempSubdirectory("RuneClash-walk-");
        // use a small window, because the processor draws it
        using VirtualDisplay display = new(350, 225);
        Game.DrawLittle(data.FullName);
        try
        {
            using Game game = new(display.Name, "--agent", socket, "--data", data.FullName, "--size", "320x180");
            game.WaitFor("first picture");
            using Tester tester = new(socket, static () => Thread.Sleep(20));
            Walker player = new(display, tester);
            player.BecomePlayer();

            HashSet<string> seen = [];
            visit(player, seen);
            Assert.Empty(known.Except(seen));

            player.GoHome();
            display.Press("Escape");
            player.Until("the question whether to leave", static screen => screen.Names is [Room, "GUIWindow_PopupQuit"]);
            player.Click(Walker.ButtonOf(player.Look().Windows[^1], "ok")!);
            Assert.Equal(0, game.WaitForEnd().Code);
            game.CheckSaid();
        }
        finally
        {
            data.Delete(true);
        }
    }
}
