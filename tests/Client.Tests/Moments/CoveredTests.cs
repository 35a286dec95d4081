using System.Reflection;
using System.Text.RegularExpressions;
using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>A page comes over whatever the lobby shows, also while it moves. When the player is back all is told, and nothing is locked.</summary>
public sealed partial class CoveredTests : ScreenTest
{
    /// <summary>Frames until the lobby stands, until the page has come, until all has come to rest, and until a window has closed.</summary>
    private const int Way = 10, Page = 14, Rest = 50, Closing = 20;

    /// <summary>Nobody needs more steps out of one.</summary>
    private const int Windows = 5;

    /// <summary>In which frame the page comes; each window has one of them.</summary>
    private static readonly int[] Moments = [2, 12, 30];

    /// <summary>What is another one when the player is back, and why.</summary>
    private static readonly Dictionary<string, string> Others = new()
    {
        ["BoxDemos.EachBox"] = "the hand that opens the boxes belongs to the lobby",
        ["FilmDemo.StorySkipped"] = "the same",
        ["EmoticonDemos.Editor"] = "is the page that comes",
        ["LobbyDemos.Searching"] = "whoever goes elsewhere does not look for an opponent any more",
        ["FilmDemo.Story"] = "it goes on meanwhile",
        ["PassDemos.Running"] = "the sparks wait for him, and still run",
        ["ModeDemos.Search"] = "its tips change",
        ["LobbyDemos.Announced"] = "who has gone elsewhere is told of no battle",
        ["LobbyDemos.Locked"] = "its locks are shut when the lobby is there already",
        ["LobbyDemos.NewName"] = "its field lets go of the keyboard",
        ["TeamDemos.Notice"] = "the same",
        ["TeamDemos.ChatFaces"] = "they are put away",
        ["TeamDemos.MatchesAsked"] = "an invitation ends when its owner goes",
    };

    /// <summary>Nobody walks away from these, or only when the server has answered.</summary>
    private static readonly Type[] Held =
    [
        typeof(GUIWindow_Draft), typeof(GUIWindow_PopupFullscreenVideo), typeof(GUIWindow_PopupSelectRewardList), typeof(GUIWindow_SealedDeckEditor),
        typeof(GUIWindow_RankSeasonReward), typeof(GUIWindow_TeamMissionRewardPopup),
    ];

    private readonly List<string> faults = [];

    [Fact]
    public void Whatever_a_page_has_covered_is_there_again_and_can_be_left()
    {
        MethodInfo[] demos = [.. typeof(LobbyDemos).Assembly.GetTypes().Where(static type => type.Namespace == typeof(LobbyDemos).Namespace)
            .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(static method => method.GetCustomAttribute<DemoAttribute>() != null && !Others.ContainsKey(NameOf(method)))];
        HashSet<Type?> asked = [];
        for (int i = 0; i < demos.Length; i++)
        {
            int moment = Moments[i % Moments.Length];
            if (!Open(demos[i], moment))
                continue;
            HashSet<string> first = See();
            Steps(Rest);
            HashSet<string> wanted = See();
            if (asked.Add(MainSystem.GUIMgr.GetLastWindow()?.GetType()))
            {
                Cover();
                Compare(wanted, NameOf(demos[i]));
                GoHome(NameOf(demos[i]));
            }
            if (first.SetEquals(wanted))
                continue;
            Open(demos[i], moment);
            Cover();
            Compare(wanted, NameOf(demos[i]) + " while it moves");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Heralds_are_turned_over_to_the_last_when_a_page_comes_between()
    {
        ModeDemos.Boxes();
        Steps(Rest);
        SealedDeckEditor_UI editor = MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!;
        editor.OnClickFirstProduce();
        Steps(Moments[1]);
        Cover();
        Steps(2 * Rest);
        Assert.All(editor.Obj.All<SealedDeckEditor_FirstProduce_HrCard>(), static herald => Assert.NotEqual("", herald.cardName!.text));
        Assert.True(editor.endBtn!.Active);
    }

    private void Compare(HashSet<string> wanted, string where)
    {
        Steps(Rest);
        HashSet<string> back = See();
        faults.AddRange(wanted.Except(back).Select(line => $"{where}: gone is {line}"));
        faults.AddRange(back.Except(wanted).Select(line => $"{where}: new is {line}"));
        faults.AddRange(Complaints.Select(complaint => $"{where}: {complaint}"));
    }

    /// <summary>The page comes once more while the window goes.</summary>
    private void GoHome(string from)
    {
        for (int left = Windows; MainSystem.GUIMgr.GetLastWindow() is { } front and not GUIWindow_MainUI && !Held.Contains(front.GetType()); left--)
        {
            if (left == 0)
            {
                faults.Add($"{from}: no way leads out of {front.GetType().Name}");
                return;
            }
            MainSystem.GUIMgr.OnBack(false);
            Steps(Moments[0]);
            if (left == Windows)
                Cover();
            Steps(Closing);
        }
    }

    private static string NameOf(MethodInfo demo) => $"{demo.DeclaringType!.Name}.{demo.Name}";

    /// <returns>false: without a lobby.</returns>
    private static bool Open(MethodInfo demo, int moment)
    {
        FreshGame.Enter();
        demo.Invoke(null, null);
        for (int i = 0; i < Way && !(MainSystem.wasCreated && MainUI.Shown != null); i++)
            Steps(1);
        Steps(moment);
        return MainSystem.wasCreated && MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>() != null;
    }

    private static void Cover()
    {
        SceneLobby.ShowEmoticonUI();
        Steps(Page);
        MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.CloseWindow();
    }

    /// <summary>Words, and what can be pressed. Clocks go on, and whoever teaches speaks as soon as the page has gone.</summary>
    private static HashSet<string> See()
    {
        HashSet<string> seen = [];
        foreach (Component part in UiRoot.list.SelectMany(static root => root.Obj.All<Component>()))
        {
            if (part is UILabel { text: not "" } label && label.Obj.Above<GUIWindow_PopupTutorial>() == null)
                seen.Add($"{label.Obj.Path} \"{Digits().Replace(label.text, "#")}\"");
            else if (part is BoxArea { Enabled: true })
                seen.Add(part.Obj.Path);
        }
        return seen;
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
}
