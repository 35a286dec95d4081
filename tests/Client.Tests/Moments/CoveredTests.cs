using System.Text.RegularExpressions;
using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>
/// A page can open above any window of the lobby, also during an animation. When the page has closed, the window must show everything and
/// be usable.
/// </summary>
public sealed partial class CoveredTests : ScreenTest
{
    /// <summary>Maximum number of frames until the lobby is open.</summary>
    private const int Way = 10;

    /// <summary>Frames until the page is open.</summary>
    private const int Page = 14;

    /// <summary>Frames until the animations of most windows are over.</summary>
    private const int Rest = 70;

    /// <summary>Frames until a window has closed.</summary>
    private const int Closing = 20;

    /// <summary>Maximum number of steps back that a player may need to leave a window.</summary>
    private const int Windows = 5;

    /// <summary>Frames after which the page opens during an animation. The windows use these numbers in turn.</summary>
    private static readonly int[] Moments = [2, 12, 30];

    /// <summary>Windows that differ when the player is back, with the reason.</summary>
    private static readonly Dictionary<string, string> Exceptions = new()
    {
        ["BoxDemos.EachBox"] = "the routine that clicks through the boxes ends when a page covers the lobby",
        ["FilmDemo.StorySkipped"] = "the routine that clicks through the boxes ends when a page covers the lobby",
        ["EmoticonDemos.Editor"] = "it is the page that opens above the others",
        ["LobbyDemos.LastReward"] = "it closes by itself",
        ["LobbyDemos.Searching"] = "opening a page cancels the search for an opponent",
        ["FilmDemo.Story"] = "the film goes on meanwhile",
        ["PassDemos.Running"] = "the points wait for the player and are still counted up",
        ["ModeDemos.Search"] = "the tips change",
        ["LobbyDemos.Announced"] = "a player on another page is told of no battle",
        ["LobbyDemos.Locked"] = "the locks close only after the lobby has opened",
        ["LobbyDemos.NewName"] = "the text field loses the focus",
        ["TeamDemos.Notice"] = "the text field loses the focus",
        ["TeamDemos.ChatFaces"] = "the list of emoticons closes",
        ["TeamDemos.MatchesAsked"] = "an invitation ends when the player leaves",
    };

    private readonly List<string> faults = [];

    [Fact]
    public void A_window_is_unchanged_and_can_be_left_after_a_page_has_covered_it()
    {
        HashSet<Type?> asked = [];
        int turn = 0;
        foreach ((string name, Action demo) in LobbyWindows.All.Where(static window => !Exceptions.ContainsKey(window.Key)))
        {
            int moment = Moments[turn++ % Moments.Length];
            if (!Open(demo, moment))
                continue;
            HashSet<string> first = See();
            Steps(Rest);
            HashSet<string> wanted = See();
            if (asked.Add(MainSystem.GUIMgr.GetLastWindow()?.GetType()))
            {
                Cover();
                Compare(wanted, name);
                GoHome(name);
            }
            if (first.SetEquals(wanted))
                continue;
            Open(demo, moment);
            Cover();
            Compare(wanted, name + " while it moves");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A page covers the window and a popup above it.</summary>
    [Theory]
    [InlineData("ShopDemos.Herald")]
    [InlineData("CardDemos.NewHerald")]
    [InlineData("PassDemos.Upgrade")]
    public void The_figure_of_a_Herald_stands_behind_a_popup_again(string demo)
    {
        Open(Demos.All[demo], Rest);
        MainSystem.GUIMgr.ShowPopupOk("A message");
        Steps(Page);
        Assert.Equal(1, CountFigures());
        Cover();
        Steps(Rest);
        Assert.Equal((true, 1), (MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupOk>(), CountFigures()));

        static int CountFigures() =>
            Engine
                .FindAll<HRObjectModel>()
                .Sum(static model => model._hrObjectRoot!.Obj.All<UIObjComponent>().Count(static figure => figure.IsOn()));
    }

    [Fact]
    public void All_Heralds_are_turned_over_even_if_a_page_covers_them_meanwhile()
    {
        ModeDemos.Boxes();
        Steps(Way + Moments[^1]);
        SealedDeckEditor_UI editor = MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!;
        Assert.False(editor.endBtn!.Active);
        Cover();
        Steps(2 * Rest);
        Assert.All(editor.Obj.All<SealedDeckEditor_FirstProduce_HrCard>(), static herald => Assert.NotEqual("", herald.cardName!.text));
        Assert.True(editor.endBtn.Active);
    }

    /// <summary>
    /// A change of the scene closes the reward box. Usually the box then adds a notice that shows it again in the next lobby. But here a
    /// notice has opened the box, and this notice begins again by itself. So the box must not add a second one.
    /// </summary>
    [Fact]
    public void A_reward_that_a_new_scene_has_covered_is_shown_only_once_more()
    {
        LobbyDemos.Lobby();
        Steps(Rest);
        Notice_Gift.Post(static seen =>
            PopupRewardBox.Show(
                [
                    new()
                    {
                        type = K.Logic.REWARD_TYPE.ITEM,
                        id = UserData.GoldItemId,
                        amount = 140,
                        receive = 140,
                    },
                ],
                DB_OutGame.Instance.FindRandomBoxInfoProperty(2000003),
                seen
            )
        );
        Steps(Rest);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>());
        MainSystem.UnLoadScene();
        Steps(Rest);
        Assert.Equal(1, NoticeManager.Instance.PopupCount);
    }

    private void Compare(HashSet<string> wanted, string where)
    {
        Steps(Rest);
        HashSet<string> back = See();
        faults.AddRange(wanted.Except(back).Select(line => $"{where}: missing: {line}"));
        faults.AddRange(back.Except(wanted).Select(line => $"{where}: new: {line}"));
        faults.AddRange(Complaints.Select(complaint => $"{where}: {complaint}"));
    }

    /// <summary>Leaves the window with the back button. While it closes, the page opens once more.</summary>
    private void GoHome(string from)
    {
        for (
            int left = Windows;
            MainSystem.GUIMgr.GetLastWindow() is { } front and not GUIWindow_MainUI && !LobbyWindows.Held.Contains(front.GetType());
            left--
        )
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

    /// <returns>false for demos without a lobby.</returns>
    private static bool Open(Action demo, int moment)
    {
        FreshGame.Enter();
        demo();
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

    /// <summary>
    /// Visible texts and enabled touch areas. Numbers are left out because of countdowns. Texts of lessons are left out because lessons go
    /// on meanwhile.
    /// </summary>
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
