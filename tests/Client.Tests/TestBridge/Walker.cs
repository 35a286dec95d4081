using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using System.Threading;
using Quillet.Helpers;

namespace RuneClash.Tests.TestBridge;

/// <summary>Plays the game with mouse and keys. The <see cref="Tester"/> tells it what is on the screen.</summary>
internal sealed class Walker(VirtualDisplay display, Tester tester)
{
    public const string Room = "GUIWindow_MainUI";

    // Place of the window on a display of 1400 × 900 pixels. Smaller displays have smaller windows at the same relative place.
    private const int Left = 60;
    private const int Top = 90;
    private const int Width = 1280;
    private const int Height = 720;

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan BeforeAnotherTry = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan BetweenNews = TimeSpan.FromSeconds(4);

    /// <summary>Agrees to the terms, starts the game, skips the first lesson and chooses a name.</summary>
    public void BecomePlayer()
    {
        Until("the terms", static screen => screen.Names.Contains("GUIWindow_PlatformPage"));
        Press("answer", static screen => screen.Names.Length == 0);
        Press("start", static screen => screen.Scene is "lobby" or "game");
        SkipLesson();
        Until("the question for a name", static screen => screen.Names.Contains("GUIWindow_PopupNickCreate"));
        Stopwatch watch = Stopwatch.StartNew();
        // the field takes letters only when its window has opened
        while (tester.List("GetGameObjectListByText", "otto").Count == 0)
        {
            Assert.True(watch.Elapsed < Patience, "the field takes no letters");
            display.Press("BackSpace", "BackSpace", "BackSpace", "BackSpace", "o", "t", "t", "o");
            Thread.Sleep(300);
        }
        Press("done", screen => ButtonOf(screen.Windows[^1], "ok") != null);
        Press("ok", static screen => !screen.Names.Contains("GUIWindow_PopupNickCreate"));
        HearNews();
    }

    /// <summary>Closes mail and gifts, which are shown one after the other, until none follows.</summary>
    public void HearNews()
    {
        do
        {
            GoHome();
            Thread.Sleep(BetweenNews);
        } while (Look().Names is not [Room]);
    }

    /// <returns>Name of the window that the button has opened. null if it has opened none.</returns>
    public string? Open(string window, string button)
    {
        if (window == Room)
            GoHome();
        Until("an end of the last message", static screen => !screen.HasMessage);
        string[] before = Look().Names;
        Assert.Equal(window, before[^1]);
        Screen after = Press(
            button,
            screen => screen.HasMessage || screen.Scene != "lobby" || (screen.Names.Length > 0 && !screen.Names.SequenceEqual(before))
        );
        return after.Names.Except(before).LastOrDefault();
    }

    /// <summary>Skips the first lesson, if there is one.</summary>
    public void SkipLesson()
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look()).Scene != "lobby")
        {
            Assert.True(watch.Elapsed < Patience, $"no way out of the first lesson: {screen}");
            if (screen.Names is [.., "GUIWindow_PopupTutorialSkip"] && ButtonOf(screen.Windows[^1], "ok") is { } yes)
                Click(yes);
            else if (screen.Scene == "game")
                display.Press("Escape");
            Thread.Sleep(1000);
        }
    }

    /// <summary>Leaves all windows with their own buttons, or with a click beside them. <see cref="GoHome"/> does it with Escape.</summary>
    public void Leave(string door)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look()).Names is not [Room])
        {
            Assert.True(watch.Elapsed < Patience, $"\"{door}\" leads into a window that can't be left: {screen}");
            if (screen.Windows.Length > 0 && (ButtonOf(screen.Windows[^1], "close") ?? ButtonOf(screen.Windows[^1], "back")) is { } way)
                Click(way);
            else
                ClickAt(0.012, 0.62);
            Thread.Sleep(700);
        }
    }

    public void GoHome()
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while ((screen = Look()).Names is not [Room])
        {
            Assert.True(watch.Elapsed < Patience, $"no way back from {screen}");
            display.Press("Escape");
            Thread.Sleep(700);
        }
    }

    /// <summary>Clicks a button until <c>answers</c> returns true. If a window is open, the button must be in the front one.</summary>
    public Screen Press(string button, Func<Screen, bool> answers)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch since = new();
        while (true)
        {
            Screen screen = Look();
            if (since.IsRunning && answers(screen))
                return screen;
            Assert.True(watch.Elapsed < Patience, $"\"{button}\" does nothing in {screen}");
            if (since.IsRunning && since.Elapsed < BeforeAnotherTry)
                continue;
            JsonNode? found =
                screen.Windows.Length > 0
                    ? ButtonOf(screen.Windows[^1], button)
                    : tester.List("GetGameObjectListByName", button).FirstOrDefault();
            if (found == null)
                continue;
            Click(found);
            since.Restart();
        }
    }

    public void Until(string what, Func<Screen, bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Screen screen;
        while (!isSo(screen = Look()))
            Assert.True(watch.Elapsed < Patience, $"{what} does not come; there is {screen}");
    }

    public Screen Look()
    {
        Thread.Sleep(50);
        JsonNode? hub = tester.List("GetUIHierachy").FirstOrDefault(static root => (string)root!["name"]! == "hub");
        return new(
            tester.Ask(Constants.QUILLET_SDK_MESSAGE, "GetScene"),
            [.. Children(Child(Child(hub, "windows"), "open"))],
            Below(Child(hub, "toasts")).Where(static part => Is(part, "text") && IsOnScreen(part)).Any(part => CanBeRead(part))
        );
    }

    /// <summary>
    /// Whether a message is visible. Messages that have faded out still exist, so check their `shownAlpha`. If the message was closed
    /// meanwhile, the reply doesn't contain it.
    /// </summary>
    private bool CanBeRead(JsonNode label)
    {
        string[][] alpha =
        [
            ["Trellis.UILabel", "shownAlpha"],
        ];
        string answer = tester.Ask(Constants.QUILLET_DYNAMIC_SDK_MESSAGE, "GetCustomObjectListByName", NameOf(label), components: alpha);
        return JsonNode
            .Parse(answer)!
            .AsArray()
            .Where(found => (int)found!["instanceId"]! == (int)label["instanceId"]!)
            .SelectMany(static found => found!["properties"]!.AsObject())
            .Any(static own => double.Parse((string)own.Value!["shownAlpha"]!, CultureInfo.InvariantCulture) > 0.1);
    }

    public void Click(JsonNode button) => ClickAt(Place(button, 0), Place(button, 1));

    /// <param name="x">Share of the window's width.</param>
    /// <param name="y">Share of the window's height, from the top.</param>
    public void ClickAt(double x, double y)
    {
        MoveTo(x, y);
        display.Hold(true);
        Thread.Sleep(80);
        display.Hold(false);
    }

    /// <summary>
    /// Drags something to another place. The pointer moves vertically first, because a drag along a list would scroll it.
    /// </summary>
    public void Carry(double fromX, double fromY, double toX, double toY)
    {
        MoveTo(fromX, fromY);
        display.Hold(true);
        Thread.Sleep(100);
        MoveTo(fromX, (fromY + toY) / 2);
        MoveTo(toX, toY);
        Thread.Sleep(60);
        display.Hold(false);
        Thread.Sleep(60);
    }

    private void MoveTo(double x, double y)
    {
        display.MoveTo((int)((Left + (x * Width)) * display.Scale), (int)((Top + (y * Height)) * display.Scale));
        Thread.Sleep(80);
    }

    public static string[] ButtonsOf(JsonNode window) =>
        [.. Below(window).Where(static part => Is(part, "button") && IsOnScreen(part)).Select(NameOf).Distinct()];

    public static JsonNode? ButtonOf(JsonNode window, string name) =>
        Below(window).FirstOrDefault(part => Is(part, "button") && NameOf(part) == name && IsOnScreen(part));

    public static string[] TextsOf(JsonNode window) =>
        [.. Below(window).Where(static part => Is(part, "text") && IsOnScreen(part)).Select(static part => (string)part["text"]!)];

    public static string NameOf(JsonNode part) => (string)part["name"]!;

    private static bool Is(JsonNode part, string type) => part["type"]!.AsArray().Any(own => (string)own! == type);

    public static double Place(JsonNode part, int axis) => (double)part["position"]![axis]!;

    public static bool IsOnScreen(JsonNode part) => Place(part, 0) is > 0 and < 1 && Place(part, 1) is > 0 and < 1;

    private static IEnumerable<JsonNode> Children(JsonNode? part) => part?["children"]!.AsArray().Select(static child => child!) ?? [];

    private static JsonNode? Child(JsonNode? part, string name) => Children(part).FirstOrDefault(child => NameOf(child) == name);

    public static IEnumerable<JsonNode> Below(JsonNode? part) => Children(part).SelectMany(static child => Below(child).Prepend(child));

    internal sealed record Screen(string Scene, JsonNode[] Windows, bool HasMessage)
    {
        public string[] Names => [.. Windows.Select(NameOf)];

        public override string ToString() => $"{Scene}: {string.Join(", ", Names)}";
    }
}
