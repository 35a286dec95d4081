using System.Diagnostics;
using System.Threading;
using Gantry;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Live;

/// <summary>
/// Plays without a window: finds and touches what a player could touch, tells whether the screen changes, and collects faults.
/// </summary>
internal static class Visitor
{
    /// <summary>Buttons that are never touched, because they end the game.</summary>
    private static readonly string[] Untouched = ["PopupQuit/ok"];

    /// <summary>Longest duration of a frame in seconds of the game.</summary>
    private const double LongestFrame = 0.1;

    /// <summary>
    /// Seconds of real time after which a reply counts as lost. The game itself waits less long for an answer, and a battle loads faster.
    /// </summary>
    private const int LongestWait = 150;

    private static readonly K.HTTP.enumCmd[] Commands = Enum.GetValues<K.HTTP.enumCmd>();

    /// <summary>Points of a touch area that are tried in turn, in shares of its size from its middle.</summary>
    private static readonly Vec3[] Spots = [default, new(0, 0.46f, 0), new(0, -0.46f, 0), new(-0.46f, 0, 0), new(0.46f, 0, 0)];

    /// <summary>Faults that were reported already.</summary>
    private static readonly HashSet<string> reported = [];

    /// <summary>Labels whose text didn't fit at the last check.</summary>
    private static UILabel[] cut = [];
    private static long lastStep = Stopwatch.GetTimestamp();

    /// <summary>Speed of the game's clock, as a factor. The server's clock must run equally fast.</summary>
    public static double Speed { get; set; } = 10;

    /// <summary>Faults, most of them with the step that led to them.</summary>
    public static List<string> Faults { get; } = [];

    /// <summary>The step that opened each window for the first time, by the window's type name.</summary>
    public static Dictionary<string, string> Doors { get; } = [];

    /// <summary>
    /// Name of the window in front, or "Battle" in a battle without an open window. Empty at other times, for example while scenes change.
    /// The pages of the arena window have different names.
    /// </summary>
    public static string Place
    {
        get
        {
            if (!MainSystem.wasCreated || MainSystem.SceneChanging)
                return "";
            if (MainSystem.GUIMgr.GetLastWindow() is { } top)
                return top.GetType().Name["GUIWindow_".Length..] + top.GetUI<GUIOutgameModeSystem>()?.ScrollIndex;
            return SceneGame.Instance is { IsPlayingGame: true } ? "Battle" : "";
        }
    }

    /// <summary>A point outside the window in front, if a touch there closes the window. Otherwise null.</summary>
    public static Vec2? Beside
    {
        get
        {
            if (MainSystem.GUIMgr.GetLastWindow() is not { m_AllHide: false, m_OutsideClose: true } top)
                return null;
            for (int tenth = 1; tenth < 10; tenth++)
            {
                Vec2 spot = new(2, Gantry.Display.Height * tenth / 10f);
                if (UICamera.Pick(spot) == top.RootCollider)
                    return spot;
            }
            return null;
        }
    }

    /// <summary>
    /// Points where buttons and input fields can be touched. Keys are the name of the window and the path in it, without numbers. Of
    /// buttons with the same path, such as those in rows of a list, only the first and the last are included.
    /// </summary>
    public static Dictionary<string, Vec2> Touchable(string place)
    {
        Dictionary<string, Vec2> found = [];
        if (place == "Battle")
            Find(SceneGame.Instance?.inGameUI?.Obj, place, skipped: 2, found);
        else
            Find(MainSystem.GUIMgr.GetLastWindow()?.Obj, place, skipped: 2, found);
        Find(MainSystem.GetTopbar()?.topbarObj, place + "/purse", skipped: 0, found);
        return found;
    }

    /// <summary>
    /// Whether a reply, a window or a scene is still on its way. Until then the game may ignore touches, and the screen may not be what the
    /// player will see.
    /// </summary>
    private static bool IsAwaiting =>
        MainSystem.wasCreated
        && (
            MainSystem.SceneChanging
            || MainSystem.IsLoadingActive()
            || MainSystem.Instance?.loadingIndicator is { Active: true }
            || MainSystem.GUIMgr.Spr_Fade is { Obj.Active: true }
            || IsAwaitingData
        );

    /// <summary>
    /// Whether the queue contains requests, but none with a loading icon. <see cref="IsAwaiting"/> notices the icons itself. A request with
    /// an icon can stay in the queue after its reply, until the window that the reply has opened is closed. Waiting for the queue would
    /// never end then, because somebody has to close that window first.
    /// </summary>
    private static bool IsAwaitingData =>
        MainSystem.HttpClient is { } line && Array.Exists(Commands, line.HasRequestInQueue) && !Array.Exists(Commands, line.IsWaitedFor);

    /// <summary>Clears the results of an earlier run.</summary>
    public static void Forget()
    {
        reported.Clear();
        cut = [];
        Faults.Clear();
        Doors.Clear();
    }

    public static void Tap(Vec2 place)
    {
        Feed.Move(place);
        Feed.Press();
        Feed.Release();
    }

    /// <summary>Signs in from the title, which waits for a touch after a restart.</summary>
    public static void ComeBack()
    {
        if (MainSystem.SceneBase_ is SceneTitle { IsReady: true } title && !MainSystem.SceneChanging)
            title.OnLoginClick();
    }

    /// <summary>
    /// Adds the points for <see cref="Touchable"/>. <paramref name="skipped"/> is the number of names that are left out at the start of
    /// each path.
    /// </summary>
    private static void Find(SceneObject? root, string name, int skipped, Dictionary<string, Vec2> found)
    {
        foreach (
            SceneObject part in root?.All<Component>()
                .Where(static part => part is IOnClick or InputField && part is not UIButton { isEnabled: false })
                .Select(static part => part.Obj)
                .Distinct()
                ?? []
        )
        {
            if (part.Name is "frame" or "RootCollider" || PlaceOf(part) is not { } place)
                continue;
            IEnumerable<string> path = part.Path[(root!.Path.Length + 1)..].Split('/').Skip(skipped);
            string own = $"{name}/{string.Join('/', path.Select(WithoutNumber))}";
            if (!Array.Exists(Untouched, own.Contains) && !found.TryAdd(own, place))
                found[own + "+"] = place;
        }
    }

    private static string WithoutNumber(string name) => name.TrimEnd([.. "0123456789 _"]);

    /// <summary>
    /// The middle of a touch area, or a point beside it if something covers the middle. null if the area can't be touched.
    /// </summary>
    private static Vec2? PlaceOf(SceneObject part)
    {
        if (part.Get<BoxArea>() is not { Enabled: true } area || UICamera.Of(part.Layer) is not { } camera)
            return null;
        foreach (Vec3 share in Spots)
        {
            Vec3 pixel = camera.cachedCamera.ToScreen(Vec3.Transform(area.bounds.Center + area.bounds.Size * share, part.Transform.Matrix));
            if (UICamera.Pick(new(pixel.X, pixel.Y)) == part)
                return new(pixel.X, pixel.Y);
        }
        return null;
    }

    /// <summary>Texts and names of sprites and other parts on the screen, to tell whether it has changed.</summary>
    public static string Looks()
    {
        IEnumerable<string> shown = UiRoot.list.SelectMany(static root => root.Obj.All<UIWidget>()).Select(LookOf);
        return string.Join('|', shown.Append(Place));

        static string LookOf(UIWidget widget) =>
            widget switch
            {
                UILabel label => label.text,
                UISprite sprite => sprite.spriteName,
                _ => widget.Obj.Name,
            };
    }

    public static void Press(Key key)
    {
        Feed.KeyDown(key);
        Feed.KeyUp(key);
    }

    /// <summary>Runs the game until <see cref="IsAwaiting"/> was false for this many seconds of the game, and reports new faults.</summary>
    /// <param name="step">The last action, for the report of faults.</param>
    public static void Settle(double seconds, string step)
    {
        long begun = Stopwatch.GetTimestamp();
        for (double calm = 0; calm < seconds; )
        {
            double frame = Draw(step);
            calm = IsAwaiting ? 0 : calm + frame;
            if (Stopwatch.GetElapsedTime(begun).TotalSeconds > LongestWait)
            {
                Faults.Add($"{step}: what '{Place}' waits for never comes");
                break;
            }
        }
        Judge(step);
    }

    /// <summary>Runs the game for this many seconds of its own clock, and reports new faults.</summary>
    /// <param name="step">The last action, for the report of faults.</param>
    public static void Wait(double seconds, string step)
    {
        for (double passed = 0; passed < seconds; )
            passed += Draw(step);
        Judge(step);
    }

    /// <returns>Duration of the frame in seconds of the game.</returns>
    private static double Draw(string step)
    {
        Thread.Sleep(2);
        double frame = Math.Min(Stopwatch.GetElapsedTime(lastStep).TotalSeconds * Speed, LongestFrame);
        lastStep = Stopwatch.GetTimestamp();
        // Turn off the timeouts of chat and matches, because they run with the faster clock of the game. The chat server sends its pings by
        // real time, so they would come too seldom.
        MainSystem.Manifest_.chat_pingtimeout_ms = MainSystem.Manifest_.match_pingtimeout_ms = 0;
        Engine.Step(frame);
        if (MainSystem.wasCreated && MainSystem.GUIMgr.GetLastWindow() is { } top)
            Doors.TryAdd(top.GetType().Name, step);
        return frame;
    }

    /// <summary>Adds new faults to <see cref="Faults"/>: warnings, errors, and texts that don't fit.</summary>
    private static void Judge(string step)
    {
        foreach (LogEntry entry in Log.Recent)
            if (entry.Kind != LogKind.Info && reported.Add(entry.Message))
                Faults.Add($"{step}: {entry.Message}");
        UILabel[] now = [.. UiRoot.list.SelectMany(static root => root.Obj.All<UILabel>()).Where(static label => !label.isWhole)];
        // A label that has just appeared may not be laid out yet, so report it only at the second check.
        foreach (UILabel label in now.Intersect(cut))
            if (reported.Add(label.Obj.Path + label.text))
                Faults.Add($"cut in {Place}: {label.Obj.Path}: {label.text}");
        cut = now;
    }
}
