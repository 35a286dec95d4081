using System.Reflection;
using System.Text.RegularExpressions;
using Gantry;
using RuneClash.Tests.Live;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Moments;

/// <summary>
/// When the player has opened something from a window and goes back, he is on the same page, sees the same rows, and can press the same
/// buttons.
/// </summary>
public sealed partial class WaysBackTests(ITestOutputHelper output) : ScreenTest
{
    /// <summary>Frames until the window of a demo is open.</summary>
    private const int Arrival = 50;

    /// <summary>Frames until a press has taken effect.</summary>
    private const int Opening = 15;

    /// <summary>Frames until a window has closed.</summary>
    private const int Closing = 20;

    /// <summary>Steps of the mouse wheel by which lists are scrolled.</summary>
    private const int Turns = -2;
    private const string Escape = "escape";

    /// <summary>A touch outside the window.</summary>
    private const string Beside = "beside";

    /// <summary>Names of buttons that close a window.</summary>
    private static readonly string[] Buttons = ["close", "back", "cancel"];

    /// <summary>Demos that are left out, with the reason.</summary>
    private static readonly Dictionary<string, string> Exceptions = new()
    {
        ["FilmDemo.Story"] = "the film goes on meanwhile",
        ["LobbyDemos.Announced"] = "the announcement of a battle is shown only for some seconds",
        ["BoxDemos.EachBox"] = "boxes that were opened don't come back",
        ["SeasonDemos.SeasonReward"] = "the button appears after a while",
        ["TeamDemos.Notice"] = "the text field loses the focus",
    };

    /// <summary>Windows that open another one when they are left, or that wait for the server.</summary>
    private static readonly Type[] Leading = [typeof(GUIWindow_PopupLumenPassNotice), typeof(GUIWindow_SealedDeckEditor)];

    private static readonly FieldInfo OpenWindows = typeof(GUIMgr).GetField("open", BindingFlags.Instance | BindingFlags.NonPublic)!;

    private readonly HashSet<string> pressed = [];
    private readonly HashSet<(Type, string)> gone = [];
    private readonly List<string> wrong = [];
    private int doors;
    private int ways;

    /// <summary>
    /// Parts that may differ after going back, for example marks of new things, clocks, toasts, and a page of the team that waits for the
    /// server.
    /// </summary>
    [GeneratedRegex(@"/(new|opening|invitation)(\[\d+\])?\b|/time/|^hub/toasts/|/main/swap/")]
    private static partial Regex Momentary();

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    /// <summary>All open windows, also those behind a full-screen one.</summary>
    private static List<GUIWindow> Windows => (List<GUIWindow>)OpenWindows.GetValue(MainSystem.GUIMgr)!;

    private static GUIWindow? Front =>
        MainSystem.wasCreated && MainSystem.SceneBase_ is SceneLobby && !MainSystem.SceneChanging
            ? MainSystem.GUIMgr.GetLastWindow()
            : null;

    [Fact]
    public void Going_back_leads_to_the_same_page_and_rows()
    {
        HashSet<Type> windows = [];
        foreach ((string name, Action demo) in LobbyWindows.All.Where(static window => !Exceptions.ContainsKey(window.Key)))
        {
            // For each page of the window, the buttons that lead to it. The first page needs none.
            Queue<string[]> pages = new([
                [],
            ]);
            while (pages.TryDequeue(out string[]? turns))
                if (Open(demo, turns))
                {
                    windows.Add(Front!.GetType());
                    TryAll(name, demo, turns, pages);
                }
        }
        output.WriteLine($"{windows.Count} windows, {pressed.Count} things, {doors} doors, {ways} ways back");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
        Assert.True(doors > 100);
    }

    /// <summary>
    /// The window with the list of friends also shows each profile that is opened from it. In the same way, one window shows all teams. So
    /// a list must be filled again when the player goes back to it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_list_is_unchanged_after_its_window_has_shown_another_player_or_team(bool isTeam)
    {
        Assert.True(Open(isTeam ? TeamDemos.Info : FriendDemos.FiftyFriends, []));
        SortedDictionary<string, string> before = Look();
        MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
            window
                .GetUI<OutGameUserInfoUI_Popup>()!
                .Begin(
                    DemoPlayer.Profile(1),
                    OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
                    isTeam ? GUITeam_Info.CheckReshowDelegate : OutGameUserInfoUI_Popup.CheckReshowDelegate,
                    OutGameUserInfoUI_Popup.GetStackDataCount
                )
        );
        Steps(Opening);
        if (isTeam)
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInfo>(static window =>
                window
                    .GetUI<GUITeam_Info>()!
                    .Initialize(new() { name = "Lanterns" }, joinReq: false, isSimple: true, OutGameUserInfoUI_Popup.CheckReshowDelegate)
            );
            Steps(Opening);
            Go(Escape);
        }
        Go(Escape);
        Compare(before, "");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>
    /// New cards stand first in the list. When the player has read a card's description, the card isn't new any more and could move.
    /// </summary>
    [Fact]
    public void Other_cards_keep_their_places_after_a_new_card_was_read()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        SceneLobby.ShowCardBookUI();
        Steps(Arrival);
        SortedDictionary<string, string> before = Look();
        Press(Things().First(static own => own.Above<OutGameCard>() is { badgeObj.Active: true }).Path);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_CardInfo_Book>());
        Go(Escape);
        Compare(before, "");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>The shop updates its page after a purchase.</summary>
    [Theory]
    [InlineData(nameof(ShopDemos.Daily))]
    [InlineData(nameof(ShopDemos.Packages))]
    [InlineData(nameof(ShopDemos.Costumes))]
    [InlineData(nameof(ShopDemos.Category))]
    public void After_a_purchase_the_shop_shows_the_same_page(string shelf)
    {
        Assert.True(Open(Demos.All[$"{nameof(ShopDemos)}.{shelf}"], []));
        SortedDictionary<string, string> before = Look();
        ShopManager.Instance.TellBought();
        Steps(Arrival);
        Compare(before, shelf);
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    private void TryAll(string name, Action demo, string[] turns, Queue<string[]> pages)
    {
        SortedDictionary<string, string>? before = null;
        bool isFresh = true;
        foreach (string thing in Things().Select(static own => own.Path).Where(path => pressed.Add(NameOf(path))).ToArray())
        {
            // The ways back are known only when `thing` has opened another window. The empty string stands for them until then.
            Queue<string> left = new([""]);
            while (left.TryDequeue(out string? way))
            {
                if (!isFresh)
                {
                    Assert.True(Open(demo, turns));
                    before = null;
                }
                before ??= Look();
                isFresh = false;
                GUIWindow front = Front!;
                Press(thing);
                // There is no way back if the button has closed the window or left the lobby. Windows in `Leading` don't lead back either.
                if (Front is not { } there || Leading.Contains(there.GetType()) || !Windows.Contains(front))
                    break;
                if (there == front)
                {
                    if (turns.Length == 0)
                        pages.Enqueue([thing]);
                    break;
                }
                if (way == "")
                {
                    doors++;
                    // Try each way out of a window once. If all were tried before, try one of them again.
                    string[] all = [.. WaysOf(there)];
                    string[] fresh = [.. all.Where(each => gone.Add((there.GetType(), each)))];
                    left = new(fresh.Length > 0 ? fresh : [all[doors % all.Length]]);
                    way = left.Dequeue();
                }
                ways++;
                Go(way);
                string told =
                    $"{name} {string.Join(' ', turns.Select(static turn => turn.Split('/')[^1]))}: {thing} > "
                    + $"{there.GetType().Name} < {way}";
                if (Front == front)
                    isFresh = Compare(before, told);
                else
                    wrong.Add($"{told}: leads to {Front?.GetType().Name}");
            }
        }
    }

    /// <returns>Whether everything is as before.</returns>
    private bool Compare(SortedDictionary<string, string> before, string told)
    {
        string[] changes = [.. ScreenPicture.Changes(before, Look()).Where(static change => !Momentary().IsMatch(change))];
        wrong.AddRange(changes.Take(6).Select(change => $"{told}: {change}"));
        return changes.Length == 0;
    }

    /// <param name="turns">Buttons to press first, to get to another page of the window.</param>
    /// <returns>false for demos without a lobby.</returns>
    private static bool Open(Action demo, string[] turns)
    {
        Chance.Begin(1);
        FreshGame.Enter();
        demo();
        Steps(Arrival);
        DrawLists();
        foreach (string turn in turns)
        {
            Press(turn);
            DrawLists();
        }
        return Front != null;
    }

    /// <summary>Scrolls the lists of the front window away from their first rows.</summary>
    private static void DrawLists()
    {
        foreach (ScrollView list in Front?.Obj.All<ScrollView>().Where(static list => list.shouldMove) ?? [])
        {
            list.Scroll(Turns);
            Steps(1);
        }
        Steps(Opening);
    }

    private static void Press(string path)
    {
        if (Things().FirstOrDefault(own => own.Path == path) is { } thing)
            Finger.Tap(thing);
        Leave(Opening);
    }

    private static IEnumerable<string> WaysOf(GUIWindow window)
    {
        yield return Escape;
        foreach (SceneObject way in Things().Where(own => Buttons.Contains(own.Name) && own.Above<GUIWindow>() == window))
            yield return way.Path;
        if (Visitor.Beside != null)
            yield return Beside;
    }

    private static void Go(string way)
    {
        if (way == Escape)
            Visitor.Press(Key.Escape);
        else if (way == Beside)
            Visitor.Tap(Visitor.Beside!.Value);
        else
            Press(way);
        Leave(Closing);
    }

    /// <summary>Moves the pointer away from all buttons.</summary>
    private static void Leave(int frames)
    {
        Steps(2);
        Feed.Move(Vec2.Zero);
        Steps(frames);
    }

    private static SortedDictionary<string, string> Look()
    {
        SortedDictionary<string, string> seen = ScreenPicture.OfWhatStands(null);
        foreach (string text in seen.Keys.Where(static key => key.EndsWith(".text", StringComparison.Ordinal)).ToArray())
            seen[text] = Digits().Replace(seen[text], "#");
        foreach (SceneObject thing in Things())
            seen[$"{thing.Path} within reach"] = "yes";
        return seen;
    }

    private static IEnumerable<SceneObject> Things() =>
        UiRoot
            .list.SelectMany(static root => root.Obj.All<Component>())
            .Where(static part => part is IOnClick)
            .Select(static part => part.Obj)
            .Distinct()
            .Where(UICamera.IsWithinReach);

    /// <summary>Path without digits, so that parts such as `card0` and `card1` have the same name.</summary>
    private static string NameOf(string path) => string.Concat(path.Where(static letter => !char.IsDigit(letter)));
}
