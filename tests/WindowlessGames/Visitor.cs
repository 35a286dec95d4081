using System.Diagnostics;
using System.Threading;
using Gantry;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Live;

/// <summary>Eyes and finger of a player without a window: what can be touched, what it looks like, and whether something complains.</summary>
internal static class Visitor
{
    /// <summary>What would end his visit.</summary>
    private static readonly string[] Untouched = ["PopupQuit/ok"];

    private const double LongestPicture = 0.1;

    /// <summary>Real seconds for which something may be on its way: longer than the game itself waits for an answer, and than a battle takes to load.</summary>
    private const int LongestAwait = 150;

    private static readonly K.HTTP.enumCmd[] Commands = Enum.GetValues<K.HTTP.enumCmd>();

    private static readonly Vec3[] Spots = [default, new(0, 0.46f, 0), new(0, -0.46f, 0), new(-0.46f, 0, 0), new(0.46f, 0, 0)];

    private static readonly HashSet<string> told = [];

    /// <summary>Texts that did not fit at the last look.</summary>
    private static UILabel[] cut = [];
    private static long lastStep = Stopwatch.GetTimestamp();

    /// <summary>How fast the time of the game goes by; the server's must, too.</summary>
    public static double Haste { get; set; } = 10;

    /// <summary>What was wrong, after the step that led there.</summary>
    public static List<string> Faults { get; } = [];

    /// <summary>What led to each window for the first time.</summary>
    public static Dictionary<string, string> Doors { get; } = [];

    /// <summary>The window in front, or the battle; each arena by itself.</summary>
    public static string Place =>
        !MainSystem.wasCreated || MainSystem.SceneChanging ? ""
        : MainSystem.GUIMgr.GetLastWindow() is { } top
            ? top.GetType().Name["GUIWindow_".Length..] + top.GetUI<GUIOutgameModeSystem>()?.ScrollIndex
        : SceneGame.Instance is { IsPlayingGame: true } ? "Battle"
        : "";

    /// <summary>Next to the window in front, when a touch there is to close it.</summary>
    public static Vec2? Beside =>
        MainSystem.GUIMgr.GetLastWindow() is { m_AllHide: false, m_OutsideClose: true } top
            ? Enumerable
                .Range(1, 9)
                .Select(static tenth => new Vec2(2, Gantry.Display.Height * tenth / 10f))
                .Cast<Vec2?>()
                .FirstOrDefault(spot => UICamera.Pick(spot!.Value) == top.RootCollider)
            : null;

    /// <summary>Where to touch what, by the window's name and the path in it; of things that are alike, such as rows of a list, two.</summary>
    public static Dictionary<string, Vec2> Touchable(string place)
    {
        Dictionary<string, Vec2> found = [];
        if (place == "Battle")
            Find(SceneGame.Instance?.inGameUI?.Obj, place, 2, found);
        else
            Find(MainSystem.GUIMgr.GetLastWindow()?.Obj, place, 2, found);
        Find(MainSystem.GetTopbar()?.topbarObj, place + "/purse", 0, found);
        return found;
    }

    /// <summary>An answer, another page or another scene: what is seen now is not what the player will see, and no touch of his arrives.</summary>
    private static bool IsAwaiting =>
        MainSystem.wasCreated
        && (
            MainSystem.SceneChanging
            || MainSystem.IsLoadingActive()
            || MainSystem.Instance?.loadingIndicator is { Active: true }
            || MainSystem.GUIMgr.Spr_Fade is { Obj.Active: true }
            || IsBeingTold
        );

    /// <summary>Nothing turns on the screen, but the window in front fills with what the server says. Behind an answer that is still being read the others wait for the player.</summary>
    private static bool IsBeingTold =>
        MainSystem.HttpClient is { } line && Array.Exists(Commands, line.HasRequestInQueue) && !Array.Exists(Commands, line.IsWaitedFor);

    /// <summary>Begins another visit.</summary>
    public static void Forget()
    {
        told.Clear();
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

    /// <summary>After a new start the title waits for a touch.</summary>
    public static void ComeBack()
    {
        if (MainSystem.SceneBase_ is SceneTitle { IsReady: true } title && !MainSystem.SceneChanging)
            title.OnLoginClick();
    }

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
            string own =
                $"{name}/{string.Join('/', part.Path[(root!.Path.Length + 1)..].Split('/').Skip(skipped).Select(static own => own.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9', ' ', '_')))}";
            if (!Array.Exists(Untouched, own.Contains) && !found.TryAdd(own, place))
                found[own + "+"] = place;
        }
    }

    /// <summary>In its middle, or beside what lies on it.</summary>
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

    /// <summary>Changes with whatever a player could see.</summary>
    public static string Looks() =>
        string.Join(
            '|',
            UiRoot
                .list.SelectMany(static root => root.Obj.All<UIWidget>())
                .Select(static widget =>
                    widget is UILabel label ? label.text
                    : widget is UISprite sprite ? sprite.spriteName
                    : widget.Obj.Name
                )
                .Append(Place)
        );

    public static void Press(Key key)
    {
        Feed.KeyDown(key);
        Feed.KeyUp(key);
    }

    /// <summary>Until nothing has been on its way for so long, however busy the machine is.</summary>
    /// <param name="step">What was done before.</param>
    public static void Settle(double seconds, string step)
    {
        long begun = Stopwatch.GetTimestamp();
        for (double calm = 0; calm < seconds; )
        {
            double picture = Draw(step);
            calm = IsAwaiting ? 0 : calm + picture;
            if (Stopwatch.GetElapsedTime(begun).TotalSeconds > LongestAwait)
            {
                Faults.Add($"{step}: what '{Place}' waits for never comes");
                break;
            }
        }
        Judge(step);
    }

    /// <summary>Lets the game's time go by.</summary>
    /// <param name="step">What was done before.</param>
    public static void Wait(double seconds, string step)
    {
        for (double passed = 0; passed < seconds; )
            passed += Draw(step);
        Judge(step);
    }

    /// <returns>Seconds of the game since the last picture.</returns>
    private static double Draw(string step)
    {
        Thread.Sleep(2);
        double picture = Math.Min(Stopwatch.GetElapsedTime(lastStep).TotalSeconds * Haste, LongestPicture);
        lastStep = Stopwatch.GetTimestamp();
        // the server's heart beats once a second for who sits in the lobby
        MainSystem.Manifest_.chat_pingtimeout_ms = MainSystem.Manifest_.match_pingtimeout_ms = 0;
        Engine.Step(picture);
        if (MainSystem.wasCreated && MainSystem.GUIMgr.GetLastWindow() is { } top)
            Doors.TryAdd(top.GetType().Name, step);
        return picture;
    }

    private static void Judge(string step)
    {
        foreach (LogEntry entry in Log.Recent)
            if (entry.Kind != LogKind.Info && told.Add(entry.Message))
                Faults.Add($"{step}: {entry.Message}");
        UILabel[] now = [.. UiRoot.list.SelectMany(static root => root.Obj.All<UILabel>()).Where(static label => !label.isWhole)];
        // one that has just appeared may not have its place yet
        foreach (UILabel label in now.Intersect(cut))
            if (told.Add(label.Obj.Path + label.text))
                Faults.Add($"cut in {Place}: {label.Obj.Path}: {label.text}");
        cut = now;
    }
}
