namespace RuneClash.Tutorial;

/// <summary>
/// Shows the loading screens of lessons. No lesson in the tables uses these screens yet, so the demos replace all lessons with their own.
/// </summary>
internal static class LessonDemos
{
    private static readonly string[] Pictures = ["lesson_mana", "lesson_cards", "lesson_herald", "lesson_towers"];

    /// <summary>Two lessons are finished, and the third one is loading.</summary>
    [Demo]
    public static void LessonLoads() => Show(LoadingUI.LoadingTutorial, static screen => screen.LoadSetValue(0.6f));

    [Demo]
    public static void LessonReady() => Show(LoadingUI.LoadingTutorial, static screen => screen.LoadDone());

    [Demo]
    public static void FirstLessonLoads() => Show(LoadingUI.LoadingFirstTutorial, static screen => screen.LoadSetValue(0.6f));

    [Demo]
    public static void FirstLessonReady() => Show(LoadingUI.LoadingFirstTutorial, static screen => screen.LoadDone());

    /// <summary>Starts a lesson from the lobby.</summary>
    [Demo]
    public static void WholeLesson() => Start(1, 2);

    [Demo]
    public static void WholeFirstLesson() => Start(2, 0);

    /// <summary>Returns to the lobby after a lesson.</summary>
    [Demo]
    public static void AfterLesson()
    {
        MainSystem.Begin = static () =>
        {
            DemoPlayer.SignIn();
            Prepare(1, 2);
            MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.LoadingTutorialWithFake);
        };
        MainSystem.LoadMain();
    }

    /// <param name="kind">
    /// Value of `SEQUANCE_CHECK` for all lessons. It selects the loading screen: 1 is <see cref="LoadingTutorialBg"/>, 2 is
    /// <see cref="LoadingTapToStartBg"/>.
    /// </param>
    internal static void Prepare(int kind, int learned, int count = 5)
    {
        DB.Instance.tutorialTable.Clear();
        for (int i = 0; i < count; i++)
        {
            DB.Instance.tutorialTable[i + 1] = new()
            {
                ID = i + 1,
                INDEX = i,
                SEQUANCE_CHECK = kind,
                CHECK_THUMNAIL = Pictures[i % Pictures.Length],
                LOADING_DESC = $"TIP_{i + 1}",
            };
            MainSystem.userData.tutorialClearDic[i + 1] = i < learned;
        }
    }

    /// <param name="isNext">true when this lesson follows another one in the same scene.</param>
    internal static void Play(bool isNext = false) =>
        MainSystem.PlayInGameTutorial(
            new()
            {
                MY_DECK_USABLE = 1,
                ENEMY_HR = 1201,
                ENEMY_DECK_1 = 2103,
                ENEMY_DECK_2 = 2201,
                ENEMY_DECK_3 = 2202,
                ENEMY_DECK_4 = 2203,
                ENEMY_MAP_ID = 1,
                BASIC_TIME = 180,
                INIT_AUTO_DRAW = 1,
                UI_BATTLE_START_TOGGLE = 1,
                UI_CARD_HAND_UI_TOGGLE = 1,
                UI_HR_CARD_TOGGLE = 1,
            },
            changeScene: !isNext
        );

    private static void Start(int kind, int learned) =>
        LobbyDemos.Enter(_ =>
        {
            Prepare(kind, learned);
            Play();
        });

    private static void Show(LoadingUI type, Action<LessonLoading> then)
    {
        MainSystem.Begin = () =>
        {
            DemoPlayer.SignIn();
            Prepare(1, 2);
            MainSystem.ShowLesson(type);
            then(MainSystem.ShownLesson!);
        };
        MainSystem.LoadMain();
    }
}
