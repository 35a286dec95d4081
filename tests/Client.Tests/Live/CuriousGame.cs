using System.Diagnostics;
using Gantry;
using K.Logic;
using RuneClash.Net;

namespace RuneClash.Tests.Live;

/// <summary>Opens the windows of the game, touches their buttons, and leaves them again.</summary>
public static class CuriousGame
{
    /// <summary>
    /// After an action, the walk waits until no reply, window or scene has been pending for this many seconds of game time. See
    /// <see cref="Visitor.Settle"/>.
    /// </summary>
    private const double Settling = 0.8;

    /// <summary>The same as <see cref="Settling"/>, but before each look at the screen.</summary>
    private const double Glance = 0.2;
    private const string Back = "/back";

    /// <summary>Number of times that Escape has no effect until a window counts as one that can't be left.</summary>
    private const int LongestEscape = 4;

    /// <summary>Number of looks at the lobby without a button left to touch, until the walk ends. News may still open there.</summary>
    private const int LobbyLooks = 48;

    /// <summary>Seconds of real time to wait for a window that reacts to touches.</summary>
    private const int LongestEmptiness = 150;

    /// <summary>Maximum number of looks at a battle before the walk leaves it, or plays cards if there is no exit button.</summary>
    private const int BattleLooks = 10;

    /// <summary>Maximum number of touches of a button in search of other pages of its window.</summary>
    private const int TabTouches = 3;

    /// <summary>How often <see cref="Touch"/> has touched each button. The key is the name of the window and the path in it.</summary>
    private static readonly Dictionary<string, int> touched = [];

    /// <summary>The place to which each button has led.</summary>
    private static readonly Dictionary<string, string> doors = [];

    /// <summary>
    /// Windows that were left before. Also contains the targets of <see cref="RouteFrom"/>, each with its number of untouched buttons.
    /// </summary>
    private static readonly HashSet<string> visits = [];

    /// <summary>Windows from which a search for an opponent has led to a battle.</summary>
    private static readonly HashSet<string> searched = [];

    /// <summary>Buttons that were seen in each window and not touched yet.</summary>
    private static readonly Dictionary<string, HashSet<string>> untouched = [];

    /// <summary>Buttons that lead to a window with untouched buttons.</summary>
    private static Queue<string> route = [];

    /// <summary>The last action.</summary>
    private static string last = "start";

    /// <summary>
    /// Number of attempts to go back without any effect. In the lobby it counts the looks without a button left to touch.
    /// </summary>
    private static int failedExits;

    /// <param name="language">Name of a <see cref="StringTable.enumLanguage"/>.</param>
    /// <param name="seconds">Longest duration in seconds of real time.</param>
    /// <param name="tell">
    /// Called for touches, with their effects. At the end called for each window, with the action that opened it. For a window that was not
    /// opened, the text comes from <see cref="OtherDoors"/>.
    /// </param>
    /// <param name="wrong">Gets all faults.</param>
    public static void Run(string player, string packed, string language, int seconds, Action<string> tell, List<string> wrong)
    {
        Forget();
        LiveStart.InLobby = static () => { };
        Sdk.HomePages.HasReader = true;
        using HomeServerLink home = WindowlessGame.Open(player, packed, Enum.Parse<StringTable.enumLanguage>(language));
        Walk(seconds, tell);
        K.Network.TcpClients.Instance.DisconnectAll();
        foreach (
            string window in typeof(GUIWindow)
                .Assembly.GetTypes()
                .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(GUIWindow)))
                .Select(static type => type.Name)
                .Order()
        )
        {
            string? door = Visitor.Doors.GetValueOrDefault(window) ?? OtherDoors.To.GetValueOrDefault(window["GUIWindow_".Length..]);
            tell($"{window} < {door}");
            if (door == null)
                Visitor.Faults.Add($"nothing leads to {window}");
        }
        wrong.AddRange(Visitor.Faults);
    }

    /// <summary>Clears the results of a former walk in this process, which may have been in another language.</summary>
    private static void Forget()
    {
        Visitor.Forget();
        touched.Clear();
        doors.Clear();
        visits.Clear();
        searched.Clear();
        untouched.Clear();
        route.Clear();
        (last, failedExits) = ("start", 0);
    }

    private static void Walk(int seconds, Action<string> tell)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch nowhere = Stopwatch.StartNew();
        int sights = 0;
        string sought = "";
        System.Random random = new(7);
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            Visitor.Settle(Glance, last);
            Visitor.ComeBack();
            if (Visitor.Place is not { Length: > 0 } place)
            {
                if (nowhere.Elapsed.TotalSeconds < LongestEmptiness)
                    continue;
                Visitor.Faults.Add($"{last} leads nowhere, to scene {MainSystem.CurScene}");
                return;
            }
            // Most buttons of the page do nothing during an animation.
            if (
                MainSystem.GUIMgr.GetLastWindow() is GUIWindow_LumenPass page
                && page.GetUI<LumenPassWindow>() is { IsBlocking: true }
                && nowhere.Elapsed.TotalSeconds < LongestEmptiness
            )
                continue;
            nowhere.Restart();
            sights = SceneGame.Instance == null ? 0 : sights + 1;
            Dictionary<string, Vec2> things = Visitor.Touchable(place);
            if (place == "Battle")
                searched.Add(sought);
            if (things.Keys.Any(static name => name.Contains("/search/root/", StringComparison.Ordinal)))
            {
                sought = place;
                // Don't cancel the first search. Otherwise the walk would miss the windows that follow a battle.
                if (
                    !searched.Contains(place)
                    && things.Keys.All(static name => touched.ContainsKey(name) || name.EndsWith("/cancel", StringComparison.Ordinal))
                )
                    continue;
            }
            if (place == "Battle" && (sights > BattleLooks || things.Keys.All(touched.ContainsKey)))
            {
                string? exit = things.Keys.FirstOrDefault(static name =>
                    name.EndsWith("/exit", StringComparison.Ordinal) || name.EndsWith("/leave replay", StringComparison.Ordinal)
                );
                if (exit != null)
                    Go(exit, things[exit]);
                else if (!MainSystem.GameMain.IsGameOver)
                    WindowlessGame.PlayCard(random, false, [], static (_, _) => { });
            }
            // This question comes when a window or a battle is left. Confirm it once its other button was tried.
            else if (
                place == "PopupOkCancel"
                && (last.EndsWith(Back, StringComparison.Ordinal) || last.StartsWith("Battle/", StringComparison.Ordinal))
                && touched.ContainsKey("PopupOkCancel/cancel")
                && things.TryGetValue("PopupOkCancel/ok", out Vec2 yes)
            )
            {
                Go("PopupOkCancel/ok", yes);
            }
            else if (Choose(place, things) is { } next)
            {
                string looks = Visitor.Looks();
                Touch(next, things[next]);
                string effect = "";
                if (doors[next] != place)
                    effect = doors[next];
                else if (Visitor.Looks() == looks)
                    effect = "nothing";
                tell($"{watch.Elapsed.TotalSeconds:0} {next} > {effect}");
                if (doors[next] != place)
                    failedExits = 0;
            }
            // News may still open in the lobby.
            else if (place != "MainUI" || ++failedExits == LobbyLooks)
            {
                GoBack(place);
                if (place == "MainUI")
                    return;
            }
        }
        IEnumerable<string> places = untouched
            .Where(static own => own.Value.Count > 0)
            .Select(static own => $"{own.Key} {own.Value.Count}");
        Visitor.Faults.Add($"not done after {seconds} s; left: {string.Join(", ", places)}");
    }

    /// <returns>null if nothing is left to touch here.</returns>
    private static string? Choose(string place, Dictionary<string, Vec2> things)
    {
        if (!untouched.TryGetValue(place, out HashSet<string>? todo))
            todo = untouched[place] = [];
        todo.UnionWith(things.Keys.Where(static name => !touched.ContainsKey(name)));
        if (route.TryPeek(out string? door) && things.ContainsKey(door))
            return route.Dequeue();
        string? next = things.Keys.Where(static name => !touched.ContainsKey(name)).OrderBy(LeadsAway).FirstOrDefault();
        // Some buttons were seen in this window earlier, but are not on the screen now. They may be on another page. Touch the buttons
        // again that don't leave the window, because one of them may turn the page.
        if (next == null && todo.Count > 0)
            next = things
                .Keys.Where(name => doors.GetValueOrDefault(name) == place && touched[name] < TabTouches)
                .MinBy(static name => touched[name]);
        if (next != null)
            return next;
        // Give up the buttons that have not appeared again, such as those of news that were read.
        todo.Clear();
        if (place == "MainUI" && (route = new(RouteFrom(place, things))).TryDequeue(out string? first))
            return first;
        // Another window still has untouched buttons, but `RouteFrom` finds no way there. News may have opened at the same moment as that
        // window, so that its button seemed to lead to the news. Touch the buttons of the lobby a second time.
        if (place == "MainUI" && untouched.Values.Any(static own => own.Count > 0))
            return things.Keys.FirstOrDefault(static name => touched[name] == 1 && LeadsAway(name) < 2);
        // In a battle, and where going back has no effect, another button may lead on. Leave out "again", which only repeats a battle or a
        // preview.
        return SceneGame.Instance != null || (failedExits > 0 && place != "MainUI")
            ? things.Keys.Where(static name => !name.EndsWith("/again", StringComparison.Ordinal)).MinBy(static name => touched[name])
            : null;
    }

    private static void Go(string name, Vec2 at)
    {
        Visitor.Tap(at);
        Visitor.Settle(Settling, last = name);
    }

    private static void Touch(string name, Vec2 at)
    {
        touched[name] = touched.GetValueOrDefault(name) + 1;
        untouched.GetValueOrDefault(Visitor.Place)?.Remove(name);
        Go(name, at);
        if (Trellis.InputField.selection != null)
        {
            Feed.Type("Otto");
            Visitor.Settle(Settling, name);
        }
        doors[name] = Visitor.Place;
        // A shared battle appears in the chat of the player's team, so look there again.
        if (name.EndsWith("/share", StringComparison.Ordinal))
            untouched.GetValueOrDefault("Team")?.Add(name);
    }

    /// <summary>Leaves a window: the first time with a touch beside it, if that can close the window, otherwise with Escape.</summary>
    private static void GoBack(string place)
    {
        string looks = Visitor.Looks();
        if (visits.Add(place) && Visitor.Beside is { } spot)
        {
            Visitor.Tap(spot);
            Visitor.Settle(Settling, last = place + Back);
            if (Visitor.Looks() == looks)
                Visitor.Faults.Add($"{place} is not left by a touch beside it");
            return;
        }
        Visitor.Press(Key.Escape);
        Visitor.Settle(Settling, last = place + Back);
        failedExits = Visitor.Looks() == looks ? failedExits + 1 : 0;
        if (failedExits < LongestEscape || place == "MainUI")
            return;
        Visitor.Faults.Add($"{place} is not left by Escape");
        MainSystem.GUIMgr.GetLastWindow()?.CloseWindow();
        failedExits = 0;
    }

    /// <summary>
    /// Order in which buttons are touched, the lowest number first. Some come late, such as those that turn a page or filter a list. Last
    /// come those after which the window may be gone, such as "close" or the price of an offer.
    /// </summary>
    private static int LeadsAway(string name) =>
        name.Split('/')[^1].TrimEnd('+') switch
        {
            "left" or "right" or "filter" or "sort" or "look" or "map" => 1,
            "close" or "back" or "battle" or "cancel" or "cover" or "price" => 2,
            _ => 0,
        };

    /// <summary>
    /// Buttons that lead, one after the other, to the nearest window with untouched buttons. Leaves out windows that it has already chosen
    /// with the same number of untouched buttons.
    /// </summary>
    private static List<string> RouteFrom(string home, Dictionary<string, Vec2> things)
    {
        Dictionary<string, List<string>> ways = new() { [home] = [] };
        Queue<string> places = new([home]);
        while (places.TryDequeue(out string? at))
        {
            foreach ((string door, string target) in doors)
            {
                if (
                    target is "" or "Battle"
                    || !door.StartsWith(at + "/", StringComparison.Ordinal)
                    || ways.ContainsKey(target)
                    || (at == home && !things.ContainsKey(door))
                )
                    continue;
                ways[target] = [.. ways[at], door];
                if (untouched.TryGetValue(target, out HashSet<string>? todo) && todo.Count > 0 && visits.Add($"{target} {todo.Count}"))
                    return ways[target];
                places.Enqueue(target);
            }
        }
        return [];
    }
}
