using Gantry;
using K.Logic;
using RuneClash.Battle;
using RuneClash.Tests.Hud;
using RuneClash.Tutorial;

namespace RuneClash.Tests.Moments;

/// <summary>Windows and the table of a battle are kept, and their parts are used again: nothing may be left in them.</summary>
public sealed class SecondTimeTests : PlayedBattle
{
    /// <summary>The server's clock stands still: windows tell how long ago something was.</summary>
    private const long Now = 200_000;

    private const int Settling = 40, Closing = 12;

    private static readonly Dictionary<string, string> Others = new()
    {
        ["BoxDemos.EachBox"] = "what comes out is left to chance",
        ["EmoticonDemos.Boards"] = "a battle goes on in it",
        ["EmoticonDemos.OneBoard"] = "a battle goes on in it",
        ["FilmDemo.Story"] = "leaves the lobby",
        ["FilmDemo.StorySkipped"] = "leaves the lobby",
        ["LessonWindowDemos.RoadGift"] = "its lesson never ends",
        ["LessonWindowDemos.Training"] = "leaves the lobby",
        ["LessonWindowDemos.TrainingStars"] = "leaves the lobby",
        ["LobbyDemos.Searching"] = "the lobby goes on searching",
        ["ModeDemos.NextBox"] = "is asked for before its page stands",
        ["TeamDemos.Chat"] = "the list guesses at the height of rows that it has never shown",
        ["TeamDemos.ChatFaces"] = "the list guesses at the height of rows that it has never shown",
    };

    [Fact]
    public void Each_window_of_the_lobby_is_the_second_time_what_it_was_the_first()
    {
        LobbyDemos.Lobby();
        Steps(60);
        List<string> changed = [];
        foreach ((string name, Action demo) in Demos.All)
        {
            if (Others.ContainsKey(name) || (demo.Method.DeclaringType!.Namespace != typeof(LobbyDemos).Namespace && demo.Method.DeclaringType != typeof(LessonWindowDemos)))
                continue;
            LobbyDemos.Opened = null;
            StandStill(1);
            demo();
            if (LobbyDemos.Opened is not { } open)
                continue;
            // what was seen once is no longer new
            Open(open);
            Close();
            foreach (GUIWindow window in Engine.FindAll<GUIWindow>(true))
                if (window is not GUIWindow_MainUI)
                    MainSystem.GUIMgr.DestroyUI(window);
            Steps(2);
            changed.AddRange(ScreenPicture.Changes(Show(open), Show(open)).Select(line => $"{name}: {line}"));
        }
        Assert.True(changed.Count == 0, string.Join('\n', changed.Take(50)));
    }

    [Fact]
    public void A_battle_on_a_table_that_was_left_in_disorder_looks_like_the_first_there()
    {
        Begin(3);
        SortedDictionary<string, string>[] first = [.. Look()];
        FreshGame.Enter();
        Begin(9);
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 8000);
        Drag(Cards[0], OnField(-2, -6));
        Engine.Find<GameCameraZoom>()!.ZOOM_VALUE = 1;
        Engine.FindAll<GUIEmoticonQuickSlot>().ForEach(static faces => faces.SetOn());
        StepUntil(static () => Cards.Length > 1);
        Carry(Cards[1], OnField(-2, -6));
        Match.UnitManager_.UnitList.Find(static unit => unit.Team == enumTeam.Red && unit.UnitProp.IsMainGuardian())!.Status.SetHp(0);
        StepUntil(static () => Engine.Find<BaseInGameEndUI>() != null);
        Feed.Release();
        Steps(Settling);
        AiBattle.Choose(enumDifficulty.BEGINNER, 2); // the next two come
        Engine.Find<BaseInGameEndUI>()!.Obj.Above<GUIWindow>()!.CloseWindow();
        BaseInGameEndUI.Again!();
        StepUntil(static () => Scene.IsPlayingGame);
        Assert.Empty(first.Zip(Look()).SelectMany(static both => ScreenPicture.Changes(both.First, both.Second)));

        static IEnumerable<SortedDictionary<string, string>> Look()
        {
            foreach (int second in (int[])[1, 4, 9])
            {
                StepUntil(() => Match.Simulator_.CurrentPlayTimeMs >= second * 1000);
                yield return ScreenPicture.OfWords("game/hud");
            }
        }
    }

    private static SortedDictionary<string, string> Show(Action<MainUI> open)
    {
        Open(open);
        // the room below is made once, and much in it never rests
        SortedDictionary<string, string> picture = ScreenPicture.OfWhatStands(MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()!.Obj);
        Close();
        return picture;
    }

    private static void Open(Action<MainUI> open)
    {
        Chance.Begin(1);
        StandStill(1);
        DemoPlayer.SignIn();
        MainUI.Shown!.Show();
        StandStill(1);
        open(MainUI.Shown!);
        StandStill(Settling);
    }

    private static void Close()
    {
        while (MainSystem.GUIMgr.GetLastWindow() is { } last and not GUIWindow_MainUI)
        {
            last.CloseWindow();
            Steps(Closing);
        }
    }

    private static void StandStill(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            KServerTime.SetServerTime(Now);
            Steps(1);
        }
    }
}
