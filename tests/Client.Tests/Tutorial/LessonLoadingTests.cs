/*
 * Checks that a loading screen holds the game back until the player taps, what its bar and slots
 * show, and that a restart removes it. Each test starts the game through `Begin`, which signs a
 * player in, prepares the lessons and then runs the action of the test. Tests of the whole way let
 * the scenes change and tap with `GoOn`, while those that use `Show` put up the screen alone and
 * drive its loading by hand. The screen is reached through `MainSystem.ShownLesson`, which is null
 * again after the tap.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;
using RuneClash.Tests.Battle;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests.Tutorial;

/// <summary>Lessons, and their loading screens that wait for a tap. No lesson in the tables uses these screens yet.</summary>
public sealed class LessonLoadingTests : BattleTest
{
    private const float SlowFrame = 0.25f;

    /// <summary>
    /// Counts the calls of the action given to `SetAction`. xUnit creates a new instance for each
    /// test case, so it starts at 0.
    /// </summary>
    private int started;

    /// <summary>
    /// Read anew at each use, so it is valid only while a screen is shown. A test that needs the
    /// screen after the tap must keep it in a local variable.
    /// </summary>
    private static LessonLoading Screen => MainSystem.ShownLesson!;

    /// <summary>
    /// The pattern also covers the frames before the screen exists, so this can be called directly
    /// after a scene change has been requested.
    /// </summary>
    private static void GoOn()
    {
        StepUntil(static () => MainSystem.ShownLesson is { TapToNextObj.Active: true });
        // wait, so that this tap doesn't count as the second click of a double click
        Steps(10);
        Tap("go");
    }

    [Theory]
    [InlineData(1, "lesson")]
    [InlineData(2, "first_lesson")]
    public void The_battle_begins_only_after_a_tap_on_the_loading_screen_and_a_second_tap_does_nothing(int kind, string name)
    {
        Begin(static () => LessonDemos.Play(), kind: kind);
        StepUntil(static () => MainSystem.ShownLesson != null);
        Assert.Equal(name, Screen.Obj.Name);
        StepUntil(static () => Screen.TapToNextObj!.Active);
        // The prompt is visible already. These frames show that the battle doesn't begin without a
        // tap.
        Steps(60);
        Assert.False(Scene.IsPlayingGame);

        SceneObject screen = Screen.Obj;
        SceneObject prompt = Screen.TapToNextObj!;
        Finger.Tap(prompt);
        Finger.Tap(prompt);
        Steps(5);
        Assert.False(screen.IsAlive());
        Assert.False(MainSystem.IsLoadingActive());
        StepUntil(static () => Scene.IsPlayingGame);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_lesson_that_is_over_leads_to_the_next_one_and_then_to_the_lobby()
    {
        Begin(static () => LessonDemos.Play());
        GoOn();
        StepUntil(static () => Scene.IsPlayingGame);
        LessonDemos.Play(isNext: true);
        GoOn();
        StepUntil(static () => Scene.IsPlayingGame);

        Scene.EndToExit();
        GoOn();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
    }

    /// <summary>
    /// `UI_HR_CARD_TOGGLE` is 0 in this lesson, which hides the Herald's card. The card must stay hidden when it is dealt at the beginning
    /// of the battle.
    /// </summary>
    [Fact]
    public void A_lesson_can_hide_the_Heralds_card()
    {
        // `UI_HR_CARD_TOGGLE` isn't set here, which leaves it 0.
        Begin(static () =>
            MainSystem.PlayInGameTutorial(
                new()
                {
                    MY_DECK_USABLE = 1,
                    ENEMY_HR = 1201,
                    ENEMY_DECK_1 = 2103,
                    ENEMY_MAP_ID = 1,
                    BASIC_TIME = 180,
                    INIT_AUTO_DRAW = 1,
                    UI_CARD_HAND_UI_TOGGLE = 1,
                },
                changeScene: true
            )
        );
        GoOn();
        StepUntil(static () => Scene.IsPlayingGame);
        // Gives the battle time to deal the cards, which could show the hidden card again.
        Steps(60);
        Assert.False(Scene.bottomCardMgr!.heraldCardUI!.Obj.Active);
    }

    [Fact]
    public void The_result_of_a_lesson_names_the_Herald_who_taught()
    {
        // With kind 0 the battle begins without a tap, so there is no `GoOn` here.
        Begin(static () => LessonDemos.Play(), kind: 0);
        StepUntil(static () => Scene.IsPlayingGame);
        Scene.ShowGameResult();
        Steps(2);
        Assert.Contains(
            StringTable.Get("CARD_NAME_1201"),
            Engine.FindAll<BaseInGameEndUserInfo>().Select(static side => side.nameLabel!.text)
        );
    }

    [Fact]
    public void Two_taps_on_the_loading_screen_start_the_lesson_once()
    {
        Show(4, 2);
        Screen.SetAction(() => started++);
        Screen.LoadDone();
        // The first tap clears `ShownLesson`, so a second call through `Screen` would fail on
        // null.
        LessonLoading screen = Screen;
        screen.OnTapNext();
        screen.OnTapNext();
        Assert.Equal(1, started);
        Assert.Null(MainSystem.ShownLesson);
    }

    /// <summary>The bar moves from the last finished lesson to the next one. If all are finished, it fills from the beginning.</summary>
    [Theory]
    [InlineData(4, 2, "50\u00A0%", "75\u00A0%", "done done open shut")]
    [InlineData(4, 0, "0\u00A0%", "25\u00A0%", "open shut shut shut")]
    [InlineData(1, 0, "0\u00A0%", "100\u00A0%", "open")]
    [InlineData(2, 2, "0\u00A0%", "100\u00A0%", "done done")]
    [InlineData(0, 0, "0\u00A0%", "100\u00A0%", "")]
    public void The_loading_screen_shows_which_lessons_are_finished(int lessons, int learned, string from, string to, string slots)
    {
        Show(lessons, learned);
        Assert.Equal(from, TextOf("share"));
        Assert.Equal(slots, string.Join(' ', Screen.Obj.All<LoadingTutorialSlot>().Select(StateOf)));
        // The tip belongs to the next lesson: after 2 of 4 it is `TIP_3`. With none left the text
        // is "EMPTY".
        Assert.Equal(learned < lessons ? StringTable.Get($"TIP_{learned + 1}") : "EMPTY", TextOf("text"));
        // Both steps add up to 1.4, more than a full bar, yet the share must stop at its goal.
        // With 2 of 4 lessons finished it goes from 2/4 to 3/4 and no further.
        Screen.AddLoadingValue(0.7f);
        Screen.AddLoadingValue(0.7f);
        Assert.Equal(to, TextOf("share"));

        static string StateOf(LoadingTutorialSlot slot)
        {
            if (slot.completeObj!.Active)
                return "done";
            return slot.lockObj!.Active ? "shut" : "open";
        }
    }

    [Fact]
    public void Without_anything_to_load_the_bar_fills_by_itself()
    {
        Begin(static () => MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.LoadingTutorialWithFake));
        StepUntil(static () => MainSystem.ShownLesson != null);
        // The bar must fill even while the game's clock stands still. Nine steps of 0.25 make 2.25
        // in all, after which the clock must run again.
        Clock.Scale = 0;
        for (int i = 0; i < 9; i++)
            Engine.Step(SlowFrame);
        Assert.Equal(1, Clock.Scale);
        Assert.True(Screen.TapToNextObj!.Active);
        // A full bar isn't enough: the scene change must still be waiting for the tap.
        Steps(30);
        Assert.True(MainSystem.SceneChanging);

        Tap("go");
        StepUntil(static () => !MainSystem.SceneChanging);
        Steps(2);
        Assert.True(MainSystem.IsLobby);
        Assert.Empty(Engine.FindAll<LessonLoading>(true));
    }

    [Theory]
    [InlineData(LoadingUI.LoadingTutorial, 1)]
    [InlineData(LoadingUI.LoadingTutorialWithFake, 1)]
    [InlineData(LoadingUI.LoadingTutorialWithFake, 40)]
    [InlineData(LoadingUI.LoadingTutorialWithFake, 90)]
    [InlineData(LoadingUI.LoadingFirstTutorial, 2)]
    public void A_restart_leaves_nothing_on_the_screen(LoadingUI type, int frames)
    {
        Begin(() => MainSystem.ChangeScene(SceneEnum.Lobby, type));
        Steps(frames);
        // Only the case with 90 frames gets here, so there the restart comes after the tap and not
        // during the wait.
        if (frames > 60)
            Tap("go");
        MainSystem.Restart();
        StepUntil(static () =>
            (MainSystem.CurScene == SceneEnum.Logo || MainSystem.CurScene == SceneEnum.Title) && !MainSystem.SceneChanging
        );
        Assert.Empty(Engine.FindAll<LessonLoading>());
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
    }

    private static void Show(int lessons, int learned) => Begin(() => MainSystem.ShowLesson(LoadingUI.LoadingTutorial), lessons, learned);

    /// <summary>
    /// By default two of four lessons are finished. Kind 1 leads to the screen named "lesson" and
    /// kind 2 to "first_lesson".
    /// </summary>
    private static void Begin(Action then, int lessons = 4, int learned = 2, int kind = 1)
    {
        // Must be set before `LoadMain`. The player and the lessons have to be ready when `then`
        // runs, because it may show the screen at once.
        MainSystem.Begin = () =>
        {
            DemoPlayer.SignIn();
            LessonDemos.Prepare(kind, learned, lessons);
            then();
        };
        MainSystem.LoadMain();
        Steps(2);
    }
}
