using System.Diagnostics;
using System.Text.Json.Nodes;
using System.Threading;
using K.NetworkPackets;
using RuneClash.Tests.TestBridge;

namespace RuneClash.Tests.Live;

/// <summary>Plays for rank or in the arena with the mouse, in a real window. Reads the screen and clicks the next button.</summary>
internal sealed class Gladiator(VirtualDisplay display, Tester tester, GAME_TYPE mode)
{
    /// <summary>Horizontal positions of the cards in the hand, the Herald's card and his skill, as shares of the window's width.</summary>
    private static readonly double[] Hand = [0.289, 0.379, 0.469, 0.556, 0.663, 0.75];

    /// <summary>Vertical position of the cards in the hand, as a share of the window's height.</summary>
    private const double HandHeight = 0.84;

    /// <summary>Horizontal position to which all cards are dragged. <see cref="Front"/> is the vertical one.</summary>
    private const double Lane = 0.38;
    private const double Front = 0.5;

    /// <summary>Time after which the test fails if the player always does the same.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(8);

    private readonly Walker walker = new(display, tester);
    private readonly Stopwatch search = new();
    private int turn;

    /// <summary>Whether to play no more cards, so that the player loses and his run in the arena ends.</summary>
    public Func<bool> HasEnough { get; init; } = static () => false;

    /// <summary>
    /// Called with true while the server's clock must run at normal speed. Called with false while it may run faster: during battles and
    /// during the arena's search for an opponent.
    /// </summary>
    public Action<bool> IsBusy { get; init; } = static _ => { };

    /// <summary>Seconds from the search for each arena battle until its board is visible.</summary>
    public List<double> Waits { get; } = [];

    /// <summary>What the player has done, in order. Most entries contain the name of the clicked button.</summary>
    public List<string> Way { get; } = [];

    private string Title =>
        mode switch
        {
            GAME_TYPE.Arena_draft => "Draft",
            GAME_TYPE.Arena_sealed => "Sealed deck",
            GAME_TYPE.Arena_sealed_trial => "Sealed rehearsal",
            _ => "Own deck",
        };

    /// <param name="isOver">Whether to stop.</param>
    public void Play(Func<bool> isOver)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!isOver())
        {
            Walker.Screen screen = walker.Look();
            // On a busy machine the connection may have been lost. The game is then back at its title.
            if (screen is { Scene: "title", Windows.Length: 0 })
                walker.Press("start", static after => after.Scene != "title");
            string touched = "";
            if (screen.Windows.Length > 0)
                touched = Touch(screen.Windows[^1]);
            else if (screen.Scene == "game")
                touched = Fight();
            IsBusy(search.IsRunning ? touched != "search" : touched is not ("fight" or "watch"));
            if (touched != "" && touched != Way.LastOrDefault())
            {
                Way.Add(touched);
                watch.Restart();
            }
            Assert.True(watch.Elapsed < Patience, $"{string.Join(" > ", Way.TakeLast(30))} leads nowhere; there is {screen}");
        }
    }

    private string Touch(JsonNode top)
    {
        switch (Walker.NameOf(top))
        {
            case Walker.Room when Way.LastOrDefault() != "lobby":
                // Wait for mail and gifts, which are shown one after the other.
                Thread.Sleep(3000);
                return "lobby";
            case Walker.Room:
                return Press(top, mode == GAME_TYPE.pvp ? "battle" : "arena");
            case "GUIWindow_OutgameModeSystem":
                if (Walker.ButtonOf(top, "cancel") != null)
                    return "search";
                // No mode is selected yet. Turn the pages until the title of the wanted one appears.
                if (
                    Walker.ButtonOf(top, "battle") == null
                    && Walker.ButtonOf(top, "reward") == null
                    && !Walker.Below(top).Any(part => Walker.NameOf(part) == "title" && (string)part["text"]! == Title)
                )
                    return Press(top, "right", "left");
                // A sealed deck must be built before the first battle. If the button for battles had no effect, the deck is still
                // incomplete.
                if (
                    mode is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial
                    && Walker.ButtonOf(top, "battle") != null
                    && (!Way.Contains("done") || Way[^1] == "battle")
                )
                    return Press(top, "deck");
                string way = Press(top, "free", "enter", "reward", "battle", "button");
                if (way == "battle" && !search.IsRunning)
                    search.Restart();
                return way;
            case "GUIWindow_SealedDeckEditor":
                return Build(top);
            case "GUIWindow_Draft":
                // Choose a Herald and confirm him. Afterwards take the offered boards and cards.
                return Walker.Below(top).Any(static part => Walker.NameOf(part) == "chosen") || Walker.ButtonOf(top, "take") != null
                    ? Press(top, "take", "confirm")
                    : Press(top, "place");
            default:
                string answer = Press(top, "ok", "next", "take", "close", "open");
                if (answer == "")
                    walker.ClickAt(0.5, 0.93);
                Thread.Sleep(500);
                return $"{Walker.NameOf(top)} {answer}";
        }
    }

    /// <summary>Turns over the Heralds from the boxes, chooses one, and drags cards to all places.</summary>
    private string Build(JsonNode top)
    {
        if (Press(top, "next", "end", "other") is { Length: > 0 } turned)
            return turned;
        // The button "herald" opens the list of Heralds. Each Herald there is a button "other".
        if (!Way.Contains("other"))
            return Press(top, "herald");
        for (int place = 0; place < 7; place++)
        {
            walker.Carry(0.118, 0.75, 0.22 + (place * 0.11625), 0.24);
            Thread.Sleep(400);
        }
        return Press(top, "done");
    }

    /// <summary>
    /// Drags the next card to the board, even if it is still too expensive. Drags none if <see cref="HasEnough"/> is true.
    /// </summary>
    private string Fight()
    {
        if (search.IsRunning && IsBoardSeen())
        {
            Waits.Add(search.Elapsed.TotalSeconds);
            search.Reset();
        }
        if (HasEnough())
            return "watch";
        turn++;
        walker.Carry(Hand[turn % Hand.Length], HandHeight, Lane, Front);
        return "fight";
    }

    /// <summary>Whether the loading screen has gone.</summary>
    private bool IsBoardSeen()
    {
        string found = tester.AskComponent("GetCustomObjectListByPosition", "RuneClash.Battle.LoadingBg", "");
        return JsonNode.Parse(found)!.AsArray().Count == 0;
    }

    private string Press(JsonNode top, params string[] names)
    {
        foreach (string name in names)
        {
            if (Walker.ButtonOf(top, name) is not { } button)
                continue;
            walker.Click(button);
            Thread.Sleep(700);
            return name;
        }
        return "";
    }
}
