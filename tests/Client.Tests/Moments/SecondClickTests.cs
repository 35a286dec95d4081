using Gantry;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Many players double-click everything. The second click must not pay, request, open or close anything that the player hasn't seen yet.
/// </summary>
public sealed class SecondClickTests(ITestOutputHelper output) : ScreenTest
{
    /// <summary>Frames until a window is open.</summary>
    private const int Arrival = 60;

    /// <summary>Frames between the two clicks.</summary>
    private const int Between = 4;

    /// <summary>Frames until everything that the clicks caused is over.</summary>
    private const int Settling = 60;

    private static readonly Type[] Battles = [typeof(HudDemos), typeof(ResultDemos), typeof(PlaybackDemos)];

    /// <summary>
    /// Buttons for which each click counts, with the reason. The names are the ends of paths without digits, see <see cref="NameOf"/>.
    /// </summary>
    private static readonly (string Why, string[] Names)[] EachCounts =
    [
        (
            "moves on by one",
            [
                "sort",
                "hrEditUI/filter",
                "next",
                "previous",
                "higher",
                "lower",
                "plus",
                "minus",
                "tip",
                "faster",
                "slower",
                "zoom/above",
                "above/left",
                "above/right",
            ]
        ),
        ("opens the next box, or speeds up its animation", ["p/card"]),
        ("shows each time that the skill is not ready, while the battle goes on", ["hand/skill"]),
        (
            "a switch",
            ["music", "sounds", "preview", "alert", "alarm", "mute/button", "colors/c", "filters/r", "filters/k", "mission/filter"]
        ),
    ];

    private readonly HeldLine line = new();
    private readonly HashSet<string> tried = [];
    private readonly List<string> wrong = [];
    private int felt;

    [Fact]
    public void Two_clicks_do_the_same_as_one()
    {
        foreach (
            (string name, Action demo) in LobbyWindows.All.Concat(
                Demos.All.Where(static demo => Battles.Contains(demo.Value.Method.DeclaringType))
            )
        )
        {
            Enter(demo);
            foreach (string thing in Things().Select(static own => own.Path).Where(path => tried.Add(NameOf(path))).ToArray())
                if (More(demo, thing) is { Length: > 0 } more && !IsMeant(thing))
                    wrong.Add($"{name}: {thing}: {string.Join("; ", more.Take(3))}");
        }
        output.WriteLine($"{tried.Count} things were clicked twice, and {felt} received the second click");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
        Assert.True(tried.Count > 500);
    }

    protected override void Dispose(bool disposing)
    {
        line.Dispose();
        base.Dispose(disposing);
    }

    private static bool IsMeant(string thing) =>
        EachCounts.SelectMany(static own => own.Names).Any(name => NameOf(thing).EndsWith("/" + name, StringComparison.Ordinal));

    /// <returns>The differences that the second click has made.</returns>
    private string[] More(Action demo, string thing)
    {
        if (Click(demo, thing, true) is not { } twice)
            return [];
        felt++;
        SortedDictionary<string, string> once = Click(demo, thing, false)!;
        string[] more = [.. ScreenPicture.Changes(once, twice)];
        if (more.Length == 0)
            return [];
        // Leave out what also differs between two equal runs.
        HashSet<string> restless = [.. ScreenPicture.Changes(once, Click(demo, thing, false)!).Select(static line => line.Split(": ")[0])];
        return [.. more.Where(line => !restless.Contains(line.Split(": ")[0]))];
    }

    /// <returns>
    /// Texts and sprites on the screen after the click. In the lobby also the player's data and the requests to the server. null if the
    /// button is missing or the second click has reached nothing.
    /// </returns>
    private SortedDictionary<string, string>? Click(Action demo, string thing, bool isTwice)
    {
        bool isLobby = Enter(demo);
        bool isFelt = false;
        if (Things().FirstOrDefault(own => own.Path == thing) is not { } button)
            return null;
        Finger.Tap(button);
        Steps(2 + Between);
        if (isTwice)
        {
            UICamera.onPress.Add((pressed, _) => isFelt |= pressed != null && IsThing(pressed));
            Feed.Press();
            Feed.Release();
        }
        Steps(2);
        if (isTwice && !isFelt)
            return null;
        Steps(Settling);
        Feed.Move(default);
        Steps(1);
        SortedDictionary<string, string> seen = isLobby ? Everything.Known() : [];
        // Leave out the states of buttons, which depend on the pointer.
        foreach (
            (string part, string look) in ScreenPicture
                .OfWords("")
                .Where(static part => !part.Key.EndsWith(":UIButton", StringComparison.Ordinal))
        )
            seen[part] = look;
        if (isLobby)
            seen["asked"] = line.TakeRequests();
        return seen;
    }

    /// <returns>false for demos of a battle or of a window without the lobby.</returns>
    private bool Enter(Action demo)
    {
        // Remove handlers that still wait for the next touch. They would take it.
        K.Utils.TrellisExtensions.ClearPressDelegate();
        K.Utils.TrellisExtensions.ClearClickDelegate();
        FreshGame.Enter();
        Chance.Begin(1);
        demo();
        Steps(Arrival);
        if (!MainSystem.wasCreated || !MainSystem.IsLobby)
            return false;
        line.Hold();
        return true;
    }

    private static IEnumerable<SceneObject> Things() =>
        UiRoot
            .list.SelectMany(static root => root.Obj.All<BoxArea>())
            .Select(static area => area.Obj)
            .Where(static own => IsThing(own) && UICamera.IsWithinReach(own));

    private static bool IsThing(SceneObject own) => own.Components.Any(static part => part is IOnClick or IOnPress);

    /// <summary>Path without digits, so that parts such as `card0` and `card1` have the same name.</summary>
    private static string NameOf(string path) => string.Concat(path.Where(static letter => !char.IsDigit(letter)));
}
