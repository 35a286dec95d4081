using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading;

namespace RuneClash.Tests.TestBridge;

/// <summary>The real game with its server, mouse and keys, seen through the eyes of a test program.</summary>
public sealed class WalkTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    // the window of 1280 × 720 opens in the middle of the screen of 1400 × 900
    private const int Left = 60, Top = 90, Width = 1280, Height = 720;
    private const string Room = "GUIWindow_MainUI", Menu = "GUIWindow_MainUIPopupMenu";

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1), BeforeAnotherTry = TimeSpan.FromSeconds(5), BetweenNews = TimeSpan.FromSeconds(4);

    /// <summary>Whoever removes a way to one of these should know it.</summary>
    private static readonly string[] Known = ["GUIWindow_PopupEventList", "GUIWindow_PopupMastery", "GUIWindow_PopupRankRewardInformation", "GUIWindow_PopupSelectTraning", "GUIWindow_PopupSimpleDeckSelect", "GUIWindow_LumenTV", "GUIWindow_PopupMessage", "GUIWindow_PopupSetting", "GUIWindow_Cardinfo_Simple", "GUIWindow_OutGameUserInfoPopup", Menu];

    /// <summary>Each button of the lobby and of its menu answers, each window can be left, and nothing complains.</summary>
    [Fact]
    public void From_the_first_start_through_each_window_of_the_lobby_and_out_again()
    {
        string socket = Tester.NewPath();
        DirectoryInfo data = Directory.CreateTempSubdirectory("RuneClash-walk-");
        try
        {
            using Game game = new(display.Name, "--agent", socket, "--data", data.FullName);
            game.WaitFor("first picture");
            using Tester tester = new(socket, static () => Thread.Sleep(20));
            BecomePlayer(tester);

            HashSet<string> seen = [];
            foreach (string button in ButtonsOf(Look(tester).Windows[0]).Where(static name => name != "battle"))
            {
                string? opened = Open(tester, Room, button);
                if (opened == null || !seen.Add(opened))
                    continue;
                if (opened != Menu)
                {
                    Leave(tester, button);
                    continue;
                }
                foreach (string entry in ButtonsOf(Look(tester).Windows[^1]).Where(static name => name != "close"))
                {
                    GoHome(tester);
                    Open(tester, Room, button);
                    if (Open(tester, Menu, entry) is { } further)
                        seen.Add(further);
                }
            }
            Assert.Empty(Known.Except(seen));

            GoHome(tester);
            display.Press("Escape");
            Until(tester, "the question whether to leave", static screen => screen.Names is [Room, "GUIWindow_PopupQuit"]);
            Click(ButtonOf(Look(tester).Windows[^1], "ok")!);
            (int code, string said) = game.WaitForEnd();
            Assert.Equal(0, code);
            Assert.DoesNotContain(said.Split('\n'), static line => line.StartsWith("Error", StringComparison.Ordinal) || line.StartsWith("Exception", StringComparison.Ordinal));
        }
        finally
        {
            data.Delete(true);
        }
    }

    /// <summary>Terms, a touch of the title, a name.</summary>
    private void BecomePlayer(Tester tester)
    {
        Until(tester, "the terms", static screen => screen.Names.Contains("GUIWindow_PlatformPage"));
        Press(tester, "answer", static screen => screen.Names.Length == 0);
        Press(tester, "start", static screen => screen.Scene is "lobby" or "game");
        SkipLesson(tester);
        Until(tester, "the question for a name", static screen => screen.Names.Contains("GUIWindow_PopupNickCreate"));
        Stopwatch watch = Stopwatch.StartNew();
        // the field listens when the scroll has opened
        while (tester.List("GetGameObjectListByText", "otto").Count == 0)
        {
            Assert.True(watch.Elapsed < Patience, "the field takes no letters");
            display.Press("BackSpace", "BackSpace", "BackSpace", "BackSpace", "o", "t", "t", "o");
            Thread.Sleep(300);
        }
        Press(tester, "done", screen => ButtonOf(screen.Windows[^1], "ok") != null);
        Press(tester, "ok", static screen => !screen.Names.Contains("GUIWindow_PopupNickCreate"));
        // mail and gifts are told of one after the other
        do
        {
            GoHome(tester);
            Thread.Sleep(BetweenNews);
        }
        while (Look(tester).Names is not [Room]);
    }

    /// <returns>The window that it opened, or none when a message said why there is none.</returns>
    private string? Open(Tester tester, string window, string button)
    {
        if (window == Room)
            GoHome(tester);
        Until(tester, "an end of the last message", static screen => !screen.HasMessage);
        string[] before = Look(tester).Names;
        Assert.Equal(window, before[^1]);
        Screen after = Press(tester, button, screen => screen.HasMessage || screen.Scene != "lobby" || (screen.Names.Length > 0 && !screen.Names.SequenceEqual(before)));
        return after.Names.Except(before).LastOrDefault();
    }

    /// <summary>Whoever knows the game need not learn it.</summary>
    private void SkipLesson(Tester tester)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look(tester)).Scene != "lobby")
        {
            Assert.True(watch.Elapsed < Patience, $"no way out of the first lesson: {screen}");
            if (screen.Names is [.., "GUIWindow_PopupTutorialSkip"] && ButtonOf(screen.Windows[^1], "ok") is { } yes)
                Click(yes);
            else if (screen.Scene == "game")
                display.Press("Escape");
            Thread.Sleep(1000);
        }
    }

    /// <summary>By the window's own button, or by a touch beside it; Escape is tried on all the others.</summary>
    private void Leave(Tester tester, string door)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look(tester)).Names is not [Room])
        {
            Assert.True(watch.Elapsed < Patience, $"\"{door}\" leads into a window that can't be left: {screen}");
            if (screen.Windows.Length > 0 && (ButtonOf(screen.Windows[^1], "close") ?? ButtonOf(screen.Windows[^1], "back")) is { } way)
                Click(way);
            else
                ClickAt(0.012, 0.62);
            Thread.Sleep(700);
        }
    }

    private void GoHome(Tester tester)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look(tester)).Names is not [Room])
        {
            Assert.True(watch.Elapsed < Patience, $"no way back from {screen}");
            display.Press("Escape");
            Thread.Sleep(700);
        }
    }

    /// <summary>Touches a button of the window in front until something comes of it.</summary>
    private Screen Press(Tester tester, string button, Func<Screen, bool> answers)
    {
        Stopwatch watch = Stopwatch.StartNew(), since = new();
        while (true)
        {
            Screen screen = Look(tester);
            if (since.IsRunning && answers(screen))
                return screen;
            Assert.True(watch.Elapsed < Patience, $"\"{button}\" does nothing in {screen}");
            if (since.IsRunning && since.Elapsed < BeforeAnotherTry)
                continue;
            if ((screen.Windows.Length > 0 ? ButtonOf(screen.Windows[^1], button) : tester.List("GetGameObjectListByName", button).FirstOrDefault()) is not { } found)
                continue;
            Click(found);
            since.Restart();
        }
    }

    private static void Until(Tester tester, string what, Func<Screen, bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while (!isSo(screen = Look(tester)))
            Assert.True(watch.Elapsed < Patience, $"{what} does not come; there is {screen}");
    }

    private static Screen Look(Tester tester)
    {
        Thread.Sleep(50);
        JsonNode? hub = tester.List("GetUIHierachy").FirstOrDefault(static root => (string)root!["name"]! == "hub");
        return new(tester.Ask(0, "GetScene"), [.. Children(Child(Child(hub, "windows"), "open"))], Below(Child(hub, "toasts")).Where(static part => Is(part, "text") && IsOnScreen(part)).Any(part => CanBeRead(tester, part)));
    }

    /// <summary>A message that faded away is still there, and one that leaves the screen may be gone by now.</summary>
    private static bool CanBeRead(Tester tester, JsonNode label) =>
        JsonNode.Parse(tester.Ask(2, "GetCustomObjectListByName", NameOf(label), components: [["Trellis.UILabel", "shownAlpha"]]))!.AsArray()
            .Where(found => (int)found!["instanceId"]! == (int)label["instanceId"]!)
            .SelectMany(static found => found!["properties"]!.AsObject())
            .Any(static own => double.Parse((string)own.Value!["shownAlpha"]!, CultureInfo.InvariantCulture) > 0.1);

    private void Click(JsonNode button) => ClickAt(Place(button, 0), Place(button, 1));

    /// <param name="x">Share of the window's width.</param>
    private void ClickAt(double x, double y)
    {
        display.MoveTo(Left + (int)(x * Width), Top + (int)(y * Height));
        Thread.Sleep(80);
        display.Hold(true);
        Thread.Sleep(80);
        display.Hold(false);
    }

    private static string[] ButtonsOf(JsonNode window) => [.. Below(window).Where(static part => Is(part, "button") && IsOnScreen(part)).Select(NameOf).Distinct()];

    private static JsonNode? ButtonOf(JsonNode window, string name) => Below(window).FirstOrDefault(part => Is(part, "button") && NameOf(part) == name && IsOnScreen(part));

    private static string NameOf(JsonNode part) => (string)part["name"]!;

    private static bool Is(JsonNode part, string type) => part["type"]!.AsArray().Any(own => (string)own! == type);

    private static double Place(JsonNode part, int axis) => (double)part["position"]![axis]!;

    private static bool IsOnScreen(JsonNode part) => Place(part, 0) is > 0 and < 1 && Place(part, 1) is > 0 and < 1;

    private static IEnumerable<JsonNode> Children(JsonNode? part) => part?["children"]!.AsArray().Select(static child => child!) ?? [];

    private static JsonNode? Child(JsonNode? part, string name) => Children(part).FirstOrDefault(child => NameOf(child) == name);

    private static IEnumerable<JsonNode> Below(JsonNode? part) => Children(part).SelectMany(static child => Below(child).Prepend(child));

    private sealed record Screen(string Scene, JsonNode[] Windows, bool HasMessage)
    {
        public string[] Names => [.. Windows.Select(NameOf)];

        public override string ToString() => $"{Scene}: {string.Join(", ", Names)}";
    }
}
