/*
 * Uses windows, battles, trainings and lessons repeatedly and compares text pictures of the
 * screen, so that state left over from an earlier use fails a test. Each test takes its pictures
 * at fixed moments, leaves the thing and plays it again under the same conditions. For lobby
 * windows `Open`, `Show` and `Close` do this; they need `MainUI.Shown`, so `LobbyDemos.Lobby` runs
 * first. Battles are pictured by play time, through `LookAt` or the local `Look`. Demos hand over
 * how to open their window in the static `LobbyDemos.Opened`, which has to be cleared before each
 * demo.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;
using RuneClash.Tests.Hud;
using RuneClash.Tutorial;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Windows and the screen of a battle stay in memory and are used again. The second time they must look the same as the first time.
/// </summary>
public sealed class SecondTimeTests : PlayedBattle
{
    /// <summary>The server's time. It stands still, because windows show how long ago something was.</summary>
    private const long Now = 200_000;

    /// <summary>
    /// Steps that pass before a picture or the next action, so that a window or the end of a battle
    /// has come to rest.
    /// </summary>
    private const int Settling = 40;
    /// <summary>
    /// Steps that pass after a window is closed, or after the question about skipping appears or
    /// goes, before anything else is checked.
    /// </summary>
    private const int Closing = 12;

    /// <summary>Demos that are left out, with the reason.</summary>
    private static readonly Dictionary<string, string> Exceptions = new()
    {
        ["BoxDemos.EachBox"] = "the contents are random",
        ["EmoticonDemos.Boards"] = "a battle goes on in it",
        ["EmoticonDemos.OneBoard"] = "a battle goes on in it",
        ["FilmDemo.Story"] = "leaves the lobby",
        ["FilmDemo.StorySkipped"] = "leaves the lobby",
        ["LessonWindowDemos.RoadGift"] = "the lesson never ends",
        ["LessonWindowDemos.Training"] = "leaves the lobby",
        ["LessonWindowDemos.TrainingStars"] = "leaves the lobby",
        ["LessonWindowDemos.TrainingWithoutMana"] = "leaves the lobby",
        ["LobbyDemos.Searching"] = "the lobby goes on searching",
        ["ModeDemos.NextBox"] = "opens before its page is ready",
        ["TeamDemos.Chat"] = "the list estimates the height of rows that it hasn't shown yet",
        ["TeamDemos.ChatFaces"] = "the list estimates the height of rows that it hasn't shown yet",
    };

    /// <summary>
    /// Runs each suitable demo once, only to learn from `Opened` how its window is opened. The
    /// comparison then repeats that action itself. Differences are gathered over all demos, so one
    /// bad window doesn't hide the others.
    /// </summary>
    [Fact]
    public void Each_window_of_the_lobby_looks_the_same_the_second_time()
    {
        LobbyDemos.Lobby();
        Steps(60);
        List<string> changed = [];
        foreach ((string name, Action demo) in Demos.All)
        {
            // A demo takes part if its class lies in the namespace of `LobbyDemos` or is
            // `LessonWindowDemos`, and if it has no entry in `Exceptions`. The keys there must
            // therefore equal the names in `Demos.All`.
            if (
                Exceptions.ContainsKey(name)
                || (
                    demo.Method.DeclaringType!.Namespace != typeof(LobbyDemos).Namespace
                    && demo.Method.DeclaringType != typeof(LessonWindowDemos)
                )
            )
                continue;
            // Without this, a demo that stores nothing would be tested with the window of the demo
            // before it.
            LobbyDemos.Opened = null;
            StandStill(1);
            demo();
            if (LobbyDemos.Opened is not { } open)
                continue;
            // Open and close the window once before, because it marks new things only the first time.
            Open(open);
            Close();
            // Destroying the windows makes the first `Show` below build its window anew, while the
            // second gets the one that stayed in memory. The main window must survive, because
            // `Open` and `Show` use it.
            foreach (GUIWindow window in Engine.FindAll<GUIWindow>(true))
                if (window is not GUIWindow_MainUI)
                    MainSystem.GUIMgr.DestroyUI(window);
            Steps(2);
            // Arguments are evaluated from left to right, so the left picture is that of the new
            // window and the right one that of its second use.
            changed.AddRange(ScreenPicture.Changes(Show(open), Show(open)).Select(line => $"{name}: {line}"));
        }
        Assert.True(changed.Count == 0, string.Join('\n', changed.Take(50)));
    }

    /// <summary>
    /// The first battle, with seed 3, gives the reference. A second one with another seed is left
    /// in as much disorder as possible, and the third repeats seed 3 through `Again`.
    /// </summary>
    [Fact]
    public void A_battle_looks_like_the_first_one_however_the_last_one_was_left()
    {
        Begin(3);
        // The spread runs `Look` to its end at once. Kept as a lazy sequence, it would only step
        // through the battle when `Zip` reads it, and by then another battle is running.
        SortedDictionary<string, string>[] first = [.. Look()];
        FreshGame.Enter();
        Begin(9);
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 8000);
        Drag(Cards[0], OnField(-2, -6));
        Engine.Find<GameCameraZoom>()!.ZOOM_VALUE = 1;
        Engine.FindAll<GUIEmoticonQuickSlot>().ForEach(static faces => faces.SetOn());
        StepUntil(static () => Cards.Length > 1);
        // Unlike the first card, this one stays in the player's hand while the battle ends;
        // `Feed.Release` lets go of it only after the end window is there.
        Carry(Cards[1], OnField(-2, -6));
        // Without health in Red's main guardian the battle ends now, while the zoom is changed,
        // the emoticons are open and a card is held.
        Match.UnitManager_.UnitList.Find(static unit => unit.Team == enumTeam.Red && unit.UnitProp.IsMainGuardian())!.Status.SetHp(0);
        StepUntil(static () => Engine.Find<BaseInGameEndUI>() != null);
        Feed.Release();
        Steps(Settling);
        AiBattle.Choose(enumDifficulty.BEGINNER, 2); // `Again` uses the next seed, which is that of the first battle.
        Engine.Find<BaseInGameEndUI>()!.Obj.Above<GUIWindow>()!.CloseWindow();
        BaseInGameEndUI.Again!();
        StepUntil(static () => Scene.IsPlayingGame);
        // Here `Look` is read lazily: each moment of the new battle is reached, pictured and
        // compared before the next.
        Assert.Empty(first.Zip(Look()).SelectMany(static both => ScreenPicture.Changes(both.First, both.Second)));

        static IEnumerable<SortedDictionary<string, string>> Look()
        {
            // Seconds of play time, in rising order because the battle can't go back. For 4, the
            // picture is taken at the first step with 4000 ms or more.
            foreach (int second in (int[])[1, 4, 9])
            {
                StepUntil(() => Match.Simulator_.CurrentPlayTimeMs >= second * 1000);
                yield return ScreenPicture.OfWords("game/hud");
            }
        }
    }

    /// <summary>The player leaves the training while he holds a card.</summary>
    [Fact]
    public void Each_training_that_was_left_in_the_middle_begins_like_the_first_time()
    {
        LobbyDemos.Lobby();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        List<string> changed = [];
        foreach (TrainingData row in DB.Instance.CardTrainingTable.Values.SelectMany(static rows => rows))
            changed.AddRange(Changes(Play(row), Play(row)).Select(line => $"{row.CARD_ID} {line}"));
        Assert.True(changed.Count == 0, string.Join('\n', changed.Take(50)));

        // Plays one training up to 4 seconds and leaves it. The result has three pictures: 0 is
        // the page before the start, 1 and 2 are the battle at 1 and 4 seconds.
        static SortedDictionary<string, string>[] Play(TrainingData row)
        {
            Chance.Begin(1);
            TrainingStage.Play(row, static () => { });
            StepUntil(static () => MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>());
            Steps(Settling);
            // The condition for second 0 is already true, so this pictures the page as it is. The
            // spread has to run before `OnClickStart`, or the page would be gone.
            SortedDictionary<string, string>[] page = [.. LookAt(0)];
            MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!.OnClickStart();
            SortedDictionary<string, string>[] seen = [.. page, .. LookAt(1, 4)];
            Carry(Cards[0], OnField(-2, -6));
            TrainingStage.Current!.Leave();
            StepUntil(static () => SceneGame.Instance == null && !MainSystem.SceneChanging);
            // The card is let go only after the scene has gone, so leaving really happens with a
            // card in hand, and the next training begins without one.
            Feed.Release();
            return seen;
        }
    }

    /// <summary>In slow motion, while the player holds a card, he is asked whether to skip the lesson. Then the game restarts.</summary>
    [Fact]
    public void The_lesson_of_the_first_battle_begins_like_the_first_time_wherever_it_was_left()
    {
        LobbyDemos.Lobby();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        SortedDictionary<string, string>[]? first = null;
        // Each number is the second at which that pass leaves the lesson. The first pass supplies
        // the reference, so the second shows what leaving at 12 seconds has left behind. All
        // numbers lie after the last picture, at 10 seconds.
        foreach (int left in (int[])[12, 12, 25, 40])
        {
            MainSystem.Restart();
            StepUntil(static () => MainSystem.CurScene == SceneEnum.Title && !MainSystem.SceneChanging);
            // The pass before this one restarted the game with a card in hand.
            Feed.Release();
            DemoPlayer.SignIn();
            Chance.Begin(1);
            Assert.True(TutorialManager.Instance!.StartTutorial(1, false));
            MainSystem.PlayInGameTutorial(
                DB.Instance.FindTutorialConfigData(DB.Instance.FindTutorialProperty(1)!.TUTORIAL_EVENT_PARAM),
                changeScene: true
            );
            StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
            SortedDictionary<string, string>[] seen = [.. LookAt(0, 1, 5, 10)];
            // In the first pass `first` becomes `seen` itself, so the comparison holds trivially;
            // later passes are compared with that first array.
            Assert.Empty(Changes(first ??= seen, seen));
            // Asks once and declines with the back button, which must set the speed from 0 back to
            // 1.
            Ask();
            MainSystem.ProcessBackButton();
            Steps(Closing);
            Assert.Equal(1, Match.Simulator_.GameSpeed);

            StepUntil(() => Match.Simulator_.CurrentPlayTimeMs >= left * 1000);
            // The question then stops a battle in slow motion, not one at normal speed, and it is
            // still open when the next pass restarts the game.
            Match.Simulator_.GameSpeed = 0.5f;
            Carry(Cards[0], OnField(-2, -6));
            Ask();
        }

        static void Ask()
        {
            TutorialManager.Instance!.OnClickSkip();
            Steps(Closing);
            Assert.Equal(0, Match.Simulator_.GameSpeed);
        }
    }

    [Fact]
    public void Each_lesson_about_a_window_that_was_left_in_the_middle_begins_like_the_first_time()
    {
        LobbyDemos.Lobby();
        Steps(60);
        List<string> changed = [];
        foreach (TutorialProperty row in DB.Instance.tutorialTable.Values.Where(static row => row.TUTORIAL_EVENT == enumTutorialEvent.None))
        {
            // The fallback below depends on null: a leftover action would begin the lesson of an
            // earlier row.
            LobbyDemos.Opened = null;
            Action demo = row.ID switch
            {
                4 => LessonWindowDemos.Deck,
                5 => LessonWindowDemos.Shop,
                6 => ModeDemos.Lesson,
                7 => TeamDemos.Lesson,
                8 => TeamDemos.SwapLesson,
                9 => TeamDemos.ShopLesson,
                _ => LobbyDemos.Lobby,
            };
            demo();
            // A demo of a lesson has stored in `Opened` how to begin the lesson again. The other lessons begin at their check point.
            Action<MainUI> open = LobbyDemos.Opened ?? (_ => Assert.True(Lessons.CheckTutorialStart(row.CHECK_POINT), row.SCRIPT));
            // This pass isn't compared. It makes both compared passes follow a lesson that was
            // closed in the middle.
            Play(row, open);
            changed.AddRange(Changes(Play(row, open), Play(row, open)).Select(line => $"{row.ID} {line}"));
        }
        Assert.True(changed.Count == 0, string.Join('\n', changed.Take(50)));

        // All lessons but this one are finished. Three Heralds can be won, but the player has none of them yet.
        static void KnowAllElse(TutorialProperty row)
        {
            UserData player = MainSystem.userData;
            player.ResetTutorial();
            // Only the entry of the tested lesson becomes false. For row 4, key 4 gets false and
            // key 5 gets true.
            foreach (int lesson in DB.Instance.tutorialTable.Keys)
                player.tutorialClearDic[lesson] = lesson != row.ID;
            // If the player has no entry for a Herald, the assignment is skipped.
            foreach (int herald in (int[])[1301, 1401, 1501])
                player.GetCard(herald)?.state = (int)CardDataState.Unlock;
        }

        static SortedDictionary<string, string>[] Play(TutorialProperty row, Action<MainUI> open)
        {
            // `KnowAllElse` runs inside the action, thus after `Open` has signed in and just
            // before the lesson is started, which needs the list of finished lessons.
            Open(lobby =>
            {
                KnowAllElse(row);
                open(lobby);
            });
            Assert.Equal(
                (row.ID, true),
                (TutorialManager.Instance!.CurrentTutorialId, PopupTutorial.Shown is { _tutorialText.OwnActive: true })
            );
            List<SortedDictionary<string, string>> seen = [];
            // The waits add up. With the 40 steps at the end of `Open`, the pictures show steps
            // 41, 131 and 221 after the opening.
            foreach (int frames in (int[])[1, 90, 90])
            {
                StandStill(frames);
                seen.Add(LookAround());
            }
            Close();
            return [.. seen];
        }
    }

    /// <summary>
    /// Steps the running battle to each second and pictures it there. The sequence is lazy, so
    /// callers spread it into an array at the point where the battle should advance; the seconds
    /// must rise.
    /// </summary>
    private static IEnumerable<SortedDictionary<string, string>> LookAt(params int[] seconds)
    {
        foreach (int second in seconds)
        {
            StepUntil(() => Match.Simulator_.CurrentPlayTimeMs >= second * 1000);
            SortedDictionary<string, string> lines = LookAround();
            // The speed can't be seen in a still picture, so it is added as a line of its own.
            lines["speed"] = $"{Match.Simulator_.GameSpeed}";
            yield return lines;
        }
    }

    /// <summary>
    /// What is shown, and the values that a lesson or battle can change and forget to reset, see <see cref="RaisedThings"/>.
    /// </summary>
    private static SortedDictionary<string, string> LookAround()
    {
        // Leave out the bars above units, because they move.
        SortedDictionary<string, string> lines = ScreenPicture.OfWhatStands(Engine.Find<HUDRoot>()?.Obj);
        foreach ((string thing, string state) in RaisedThings.Now())
            lines[thing] = state;
        return lines;
    }

    /// <summary>
    /// Pairs the pictures by position and puts the position before each difference: one in the
    /// third picture begins with "(2)". `Zip` ends with the shorter array, so both must have the
    /// same number of pictures.
    /// </summary>
    private static IEnumerable<string> Changes(SortedDictionary<string, string>[] first, SortedDictionary<string, string>[] second) =>
        first
            .Zip(second)
            .SelectMany(static (both, moment) => ScreenPicture.Changes(both.First, both.Second).Select(line => $"({moment}) {line}"));

    /// <summary>
    /// The picture has to be taken before `Close`. The window isn't destroyed here, so the next
    /// call meets it as this one left it.
    /// </summary>
    private static SortedDictionary<string, string> Show(Action<MainUI> open)
    {
        Open(open);
        // Leave out the lobby behind the window. It is created only once, and much in it moves all the time.
        SortedDictionary<string, string> picture = ScreenPicture.OfWhatStands(MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()!.Obj);
        Close();
        return picture;
    }

    /// <summary>
    /// Brings the lobby to the same state before each opening: the same seed, a new sign-in and the
    /// main window shown. If one of these were left out, pictures could differ for reasons that
    /// have nothing to do with the window.
    /// </summary>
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
        // Asks for the last window anew after each closing, because several can lie above each
        // other. It ends when only the main window, or none, is left.
        while (MainSystem.GUIMgr.GetLastWindow() is { } last and not GUIWindow_MainUI)
        {
            last.CloseWindow();
            Steps(Closing);
        }
    }

    private static void StandStill(int frames)
    {
        // The time is set before each single step, not once, so that it can't run on during a long
        // wait and change the ages shown in windows.
        for (int i = 0; i < frames; i++)
        {
            KServerTime.SetServerTime(Now);
            Steps(1);
        }
    }
}
