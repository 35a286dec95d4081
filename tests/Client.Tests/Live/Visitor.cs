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

    private static readonly HashSet<string> told = [];
    private static long lastStep = Stopwatch.GetTimestamp();

    /// <summary>How fast the time of the game goes by; the server's must, too.</summary>
    public static double Haste { get; set; } = 10;

    /// <summary>What was wrong, after the step that led there.</summary>
    public static List<string> Faults { get; } = [];

    /// <summary>The window in front, or the battle.</summary>
    public static string Place => !MainSystem.wasCreated || MainSystem.SceneChanging ? ""
        : MainSystem.GUIMgr.GetLastWindow() is { } top ? top.GetType().Name["GUIWindow_".Length..]
        : SceneGame.Instance is { IsPlayingGame: true } ? "Battle" : "";

    /// <summary>By the window's name and the path in it; of things that are alike, such as rows of a list, two.</summary>
    public static Dictionary<string, SceneObject> Touchable(string place)
    {
        Dictionary<string, SceneObject> found = [];
        if ((place == "Battle" ? SceneGame.Instance?.inGameUI?.Obj : MainSystem.GUIMgr.GetLastWindow()?.Obj) is not { } root)
            return found;
        foreach (Component part in root.All<Component>())
        {
            if (part is not (IOnClick or InputField) or UIButton { isEnabled: false } || part.Obj.Name is "frame" || part.Obj.Name == "RootCollider" || !UICamera.IsWithinReach(part.Obj))
                continue;
            string name = $"{place}/{string.Join('/', part.Obj.Path[(root.Path.Length + 1)..].Split('/').Skip(2).Select(static own => own.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9', ' ', '_')))}";
            if (Array.Exists(Untouched, name.Contains) || found.GetValueOrDefault(name) == part.Obj)
                continue;
            if (!found.TryAdd(name, part.Obj))
                found[name + "+"] = part.Obj;
        }
        return found;
    }

    /// <summary>Changes with whatever a player could see.</summary>
    public static string Looks() => string.Join('|', UiRoot.list.SelectMany(static root => root.Obj.All<UIWidget>()).Select(static widget => widget is UILabel label ? label.text : widget is UISprite sprite ? sprite.spriteName : widget.Obj.Name).Append(Place));

    public static void Press(Key key)
    {
        Feed.KeyDown(key);
        Feed.KeyUp(key);
    }

    /// <summary>Lets the game's time go by.</summary>
    /// <param name="step">What was done before.</param>
    public static void Wait(double seconds, string step)
    {
        for (double passed = 0; passed < seconds;)
        {
            Thread.Sleep(2);
            double picture = Math.Min(Stopwatch.GetElapsedTime(lastStep).TotalSeconds * Haste, LongestPicture);
            lastStep = Stopwatch.GetTimestamp();
            // the server's heart beats once a second for who sits in the lobby
            MainSystem.Manifest_.chat_pingtimeout_ms = MainSystem.Manifest_.match_pingtimeout_ms = 0;
            Engine.Step(picture);
            passed += picture;
        }
        foreach (LogEntry entry in Log.Recent)
            if (entry.Kind != LogKind.Info && told.Add(entry.Message))
                Faults.Add($"{step}: {entry.Message}");
        foreach (UILabel label in UiRoot.list.SelectMany(static root => root.Obj.All<UILabel>()))
            if (!label.isWhole && told.Add(label.Obj.Path + label.text))
                Faults.Add($"cut in {Place}: {label.Obj.Path}: {label.text}");
    }
}
