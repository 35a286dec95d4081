using System.Diagnostics;
using Gantry;
using K.Logic;
using RuneClash.Net;

namespace RuneClash.Tests.Live;

/// <summary>A player who touches everything once, each button of each window that he comes to, and goes back from each.</summary>
public static class CuriousGame
{
    /// <summary>Seconds of the game for which nothing comes any more: after a touch, and before each look.</summary>
    private const double Settling = 0.8;
    private const double Glance = 0.2;
    private const string Back = "/back";

    /// <summary>Touches of Escape until a window counts as one that can't be left, moments in which the lobby may have news, seconds without any window, looks around until a battle is left, and touches of one tab.</summary>
    private const int Patience = 4;
    private const int News = 48;
    private const int Emptiness = 150;
    private const int Sightseeing = 10;
    private const int Pages = 3;

    /// <summary>How often each thing was touched, and where it led. Its name is that of the window and its path in it.</summary>
    private static readonly Dictionary<string, int> touched = [];
    private static readonly Dictionary<string, string> doors = [];

    private static readonly HashSet<string> visits = [];

    /// <summary>Places from which he has looked for an opponent and met one.</summary>
    private static readonly HashSet<string> met = [];

    /// <summary>Things that were seen in a window and are still to be touched.</summary>
    private static readonly Dictionary<string, HashSet<string>> left = [];

    /// <summary>Doors on the way to where something is left.</summary>
    private static Queue<string> route = [];

    /// <summary>What he did last, and how often he went back in vain since he got anywhere.</summary>
    private static string last = "start";
    private static int vain;

    /// <param name="language">As the game names it.</param>
    /// <param name="seconds">For so long at most.</param>
    /// <param name="tell">Hears of each touch, and what came of it; at the end of each window, and by what it was opened.</param>
    /// <param name="wrong">Gets what was wrong, after the step that led there.</param>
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

    /// <summary>Another may have walked in this world before, in another language.</summary>
    private static void Forget()
    {
        Visitor.Forget();
        touched.Clear();
        doors.Clear();
        visits.Clear();
        met.Clear();
        left.Clear();
        route.Clear();
        (last, vain) = ("start", 0);
    }

    private static void Walk(int seconds, Action<string> tell)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch nowhere = Stopwatch.StartNew();
        int sights = 0;
        string sought = "";
        System.Random whims = new(7);
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            Visitor.Settle(Glance, last);
            Visitor.ComeBack();
            if (Visitor.Place is not { Length: > 0 } place)
            {
                if (nowhere.Elapsed.TotalSeconds < Emptiness)
                    continue;
                Visitor.Faults.Add($"{last} leads nowhere, to scene {MainSystem.CurScene}");
                return;
            }
            // he watches his points run; the page takes no orders until that is over
            if (
                MainSystem.GUIMgr.GetLastWindow() is GUIWindow_LumenPass page
                && page.GetUI<LumenPassWindow>() is { IsBlocking: true }
                && nowhere.Elapsed.TotalSeconds < Emptiness
            )
                continue;
            nowhere.Restart();
            sights = SceneGame.Instance == null ? 0 : sights + 1;
            Dictionary<string, Vec2> things = Visitor.Touchable(place);
            if (place == "Battle")
                met.Add(sought);
            if (things.Keys.Any(static name => name.Contains("/search/root/", StringComparison.Ordinal)))
            {
                sought = place;
                // who calls off his first search sees nothing of what a battle brings
                if (
                    !met.Contains(place)
                    && things.Keys.All(static name => touched.ContainsKey(name) || name.EndsWith("/cancel", StringComparison.Ordinal))
                )
                    continue;
            }
            if (place == "Battle" && (sights > Sightseeing || things.Keys.All(touched.ContainsKey)))
            {
                if (
                    things.Keys.FirstOrDefault(static name =>
                        name.EndsWith("/exit", StringComparison.Ordinal) || name.EndsWith("/leave replay", StringComparison.Ordinal)
                    ) is
                    { } exit
                )
                    Go(exit, things[exit]);
                else if (!MainSystem.GameMain.IsGameOver)
                    WindowlessGame.PlayCard(whims, false, [], static (_, _) => { });
            }
            // who is asked because he leaves means it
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
                tell(
                    $"{watch.Elapsed.TotalSeconds:0} {next} > "
                        + $"{(doors[next] != place ? doors[next] : Visitor.Looks() == looks ? "nothing" : "")}"
                );
                if (doors[next] != place)
                    vain = 0;
            }
            // in the lobby news may come yet
            else if (place != "MainUI" || ++vain == News)
            {
                GoBack(place);
                if (place == "MainUI")
                    return;
            }
        }
        Visitor.Faults.Add(
            $"not done after {seconds} s; left: "
                + $"{string.Join(", ", left.Where(static own => own.Value.Count > 0).Select(static own => $"{own.Key} {own.Value.Count}"))}"
        );
    }

    /// <returns>None: he has seen it all and goes.</returns>
    private static string? Choose(string place, Dictionary<string, Vec2> things)
    {
        if (!left.TryGetValue(place, out HashSet<string>? todo))
            todo = left[place] = [];
        todo.UnionWith(things.Keys.Where(static name => !touched.ContainsKey(name)));
        if (route.TryPeek(out string? door) && things.ContainsKey(door))
            return route.Dequeue();
        string? next = things.Keys.Where(static name => !touched.ContainsKey(name)).OrderBy(LeadsAway).FirstOrDefault();
        // another page of the window may show the rest
        if (next == null && todo.Count > 0)
            next = things
                .Keys.Where(name => doors.GetValueOrDefault(name) == place && touched[name] < Pages)
                .MinBy(static name => touched[name]);
        if (next != null)
            return next;
        // what is not found by now has gone, such as news that were read
        todo.Clear();
        if (place == "MainUI" && (route = new(RouteFrom(place, things))).TryDequeue(out string? first))
            return first;
        // where news came between, a door seemed to lead to them
        if (place == "MainUI" && left.Values.Any(static own => own.Count > 0))
            return things.Keys.FirstOrDefault(static name => touched[name] == 1 && LeadsAway(name) < 2);
        // who can't go back goes on
        return SceneGame.Instance != null || (vain > 0 && place != "MainUI")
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
        left.GetValueOrDefault(Visitor.Place)?.Remove(name);
        Go(name, at);
        if (Trellis.InputField.selection != null)
        {
            Feed.Type("Otto");
            Visitor.Settle(Settling, name);
        }
        doors[name] = Visitor.Place;
        // what his team is shown he sees there, too
        if (name.EndsWith("/share", StringComparison.Ordinal))
            left.GetValueOrDefault("Team")?.Add(name);
    }

    /// <summary>By a touch beside the window the first time, where that is a way, else by Escape.</summary>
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
        vain = Visitor.Looks() == looks ? vain + 1 : 0;
        if (vain < Patience || place == "MainUI")
            return;
        Visitor.Faults.Add($"{place} is not left by Escape");
        MainSystem.GUIMgr.GetLastWindow()?.CloseWindow();
        vain = 0;
    }

    /// <summary>What shows other things is touched late, and what ends the visit, or its reason, last.</summary>
    private static int LeadsAway(string name) =>
        name.Split('/')[^1].TrimEnd('+') switch
        {
            "left" or "right" or "filter" or "sort" or "look" or "map" => 1,
            "close" or "back" or "battle" or "cancel" or "cover" or "price" => 2,
            _ => 0,
        };

    /// <summary>The doors that led, one after the other, to a window where something is left. Who finds nothing there any more does not come again.</summary>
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
                if (left.TryGetValue(target, out HashSet<string>? todo) && todo.Count > 0 && visits.Add($"{target} {todo.Count}"))
                    return ways[target];
                places.Enqueue(target);
            }
        }
        return [];
    }
}
