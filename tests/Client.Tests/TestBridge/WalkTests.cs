using System.IO;
using System.Text.Json;
using System.Threading;
using K.Utils;

namespace RuneClash.Tests.TestBridge;

/// <summary>The real game with its server, mouse and keys, seen through the eyes of a test program.</summary>
public sealed class WalkTests
{
    private const string Room = Walker.Room, Menu = "GUIWindow_MainUIPopupMenu";

    /// <summary>Whoever removes a way to one of these should know it.</summary>
    private static readonly string[] Known = ["GUIWindow_PopupEventList", "GUIWindow_PopupMastery", "GUIWindow_PopupRankRewardInformation", "GUIWindow_PopupSelectTraning", "GUIWindow_PopupSimpleDeckSelect", "GUIWindow_LumenTV", "GUIWindow_PopupMessage", "GUIWindow_PopupSetting", "GUIWindow_Cardinfo_Simple", "GUIWindow_OutGameUserInfoPopup", Menu];

    /// <summary>Each button of the lobby and of its menu answers, each window can be left, and nothing complains.</summary>
    [Fact]
    public void From_the_first_start_through_each_window_of_the_lobby_and_out_again()
    {
        string socket = Tester.NewPath();
        DirectoryInfo data = Directory.CreateTempSubdirectory("RuneClash-walk-");
        // the processor draws the pictures: half as many are enough, and small ones
        using VirtualDisplay display = new(700, 450);
        File.WriteAllText(Path.Combine(data.FullName, "settings.json"), JsonSerializer.Serialize(new { Whole = new[] { "_option_quality", "_option_framerate" }.ToDictionary(static name => name + Prefs.WorkingDir, static _ => (int)enumQuality.Low) }));
        try
        {
            using Game game = new(display.Name, "--agent", socket, "--data", data.FullName, "--size", "640x360");
            game.WaitFor("first picture");
            using Tester tester = new(socket, static () => Thread.Sleep(20));
            Walker player = new(display, tester);
            player.BecomePlayer();

            HashSet<string> seen = [];
            foreach (string button in Walker.ButtonsOf(player.Look().Windows[0]).Where(static name => name != "battle"))
            {
                string? opened = player.Open(Room, button);
                if (opened == null || !seen.Add(opened))
                    continue;
                if (opened != Menu)
                {
                    player.Leave(button);
                    continue;
                }
                foreach (string entry in Walker.ButtonsOf(player.Look().Windows[^1]).Where(static name => name != "close"))
                {
                    player.GoHome();
                    player.Open(Room, button);
                    if (player.Open(Menu, entry) is { } further)
                        seen.Add(further);
                }
            }
            Assert.Empty(Known.Except(seen));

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
