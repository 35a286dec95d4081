using System.Diagnostics;
using System.Text.Json.Nodes;
using System.Threading;
using K.NetworkPackets;
using RuneClash.Tests.TestBridge;

namespace RuneClash.Tests.Live;

/// <summary>Fights in a real window with the mouse, for rank or in the arena: he reads what stands there and touches the next button.</summary>
internal sealed class Gladiator(VirtualDisplay display, Tester tester, GAME_TYPE mode)
{
    /// <summary>Where cards of the hand lie, in shares of the window, and the lane on which he plays them all.</summary>
    private static readonly double[] Hand = [0.289, 0.379, 0.469, 0.556, 0.663, 0.75];

    private const double HandHeight = 0.84;
    private const double Lane = 0.38;
    private const double Front = 0.5;

    /// <summary>Without a change of the screen.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(8);

    private readonly Walker walker = new(display, tester);
    private readonly Stopwatch search = new();
    private int turn;

    /// <summary>Then he plays no more cards, so that the run comes to its end.</summary>
    public Func<bool> HasEnough { get; init; } = static () => false;

    /// <summary>Hears whether he is busy with anything but to wait and to fight.</summary>
    public Action<bool> IsBusy { get; init; } = static _ => { };

    /// <summary>Seconds from each touch of "Battle" to the first picture of the board.</summary>
    public List<double> Waits { get; } = [];

    /// <summary>What he touched, in order.</summary>
    public List<string> Way { get; } = [];

    private string Title =>
        mode switch
        {
            GAME_TYPE.Arena_draft => "Draft",
            GAME_TYPE.Arena_sealed => "Sealed deck",
            GAME_TYPE.Arena_sealed_trial => "Sealed rehearsal",
            _ => "Own deck",
        };

    /// <param name="isOver">Whether the run has come to its end and its box is taken.</param>
    public void Play(Func<bool> isOver)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!isOver())
        {
            Walker.Screen screen = walker.Look();
            // a busy machine may have lost its line, and begins anew
            if (screen is { Scene: "title", Windows.Length: 0 })
                walker.Press("start", static after => after.Scene != "title");
            string touched =
                screen.Scene == "game" && screen.Windows.Length == 0 ? Fight()
                : screen.Windows.Length == 0 ? ""
                : Touch(screen.Windows[^1]);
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
                // mail and gifts are told of one after the other
                Thread.Sleep(3000);
                return "lobby";
            case Walker.Room:
                return Press(top, mode == GAME_TYPE.pvp ? "battle" : "arena");
            case "GUIWindow_OutgameModeSystem":
                if (Walker.ButtonOf(top, "cancel") != null)
                    return "search";
                if (
                    Walker.ButtonOf(top, "battle") == null
                    && Walker.ButtonOf(top, "reward") == null
                    && !Walker.Below(top).Any(part => Walker.NameOf(part) == "title" && (string)part["text"]! == Title)
                )
                    return Press(top, "right", "left");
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

    /// <summary>Turns the boxes over, takes a Herald, and carries cards to all places.</summary>
    private string Build(JsonNode top)
    {
        if (Press(top, "next", "end", "other") is { Length: > 0 } turned)
            return turned;
        if (!Way.Contains("other"))
            return Press(top, "herald");
        for (int place = 0; place < 7; place++)
        {
            walker.Carry(0.118, 0.75, 0.22 + (place * 0.11625), 0.24);
            Thread.Sleep(400);
        }
        return Press(top, "done");
    }

    /// <summary>All on one lane, one card after the other; those that are still too dear fall back into the hand.</summary>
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

    /// <summary>Nothing covers it any more.</summary>
    private bool IsBoardSeen() =>
        JsonNode
            .Parse(
                tester.Ask(
                    2,
                    "GetCustomObjectListByPosition",
                    components:
                    [
                        ["RuneClash.Battle.LoadingBg", ""],
                    ]
                )
            )!
            .AsArray()
            .Count == 0;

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
