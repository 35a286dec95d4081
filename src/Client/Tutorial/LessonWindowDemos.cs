/*
 * Sets up game states in which a lesson or training window can be looked at without playing up to
 * it. Most of the work sits in callbacks given to the Enter methods of the lobby and shop demos;
 * Marks uses a battle instead. Steps that must wait for a window run as routines on MainSystem,
 * and LoseStar and MissMana both build on BeginTraining. Play loads a lesson script and hands it
 * to Run, which updates it frame by frame.
 */
namespace RuneClash.Tutorial;

/// <summary>Shows windows of lessons and card trainings.</summary>
internal static class LessonWindowDemos
{
    [Demo]
    public static void TrainingStart() => Show(2102, InGameCardTrainingInfo.Page.Start, 0);

    /// <summary>
    /// Opens the result page directly with two stars, so no training has to be won first.
    /// </summary>
    [Demo]
    public static void TrainingWon() => Show(2205, InGameCardTrainingInfo.Page.Success, 2);

    [Demo]
    public static void TrainingLost() => Show(1401, InGameCardTrainingInfo.Page.Fail, 0);

    /// <summary>The beginning of a card training.</summary>
    [Demo]
    public static void Training() =>
        LobbyDemos.Enter(static _ => TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(2102)!, SceneLobby.ShowMainUI));

    /// <summary>A challenge, which is a training battle against a Herald. One of its three stars is already lost.</summary>
    [Demo]
    public static void TrainingStars() =>
        LobbyDemos.Enter(static _ =>
        {
            TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(1401)!, SceneLobby.ShowMainUI);
            // Runs as a routine because the star can be taken away only after the training's start
            // window has appeared and been confirmed.
            MainSystem.Instance!.RunRoutine(LoseStar());
        });

    /// <summary>A card training tells the player that his mana doesn't grow.</summary>
    [Demo]
    public static void TrainingWithoutMana() =>
        LobbyDemos.Enter(static _ =>
        {
            TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(2105)!, SceneLobby.ShowMainUI);
            MainSystem.Instance!.RunRoutine(MissMana());
        });

    /// <summary>
    /// Both actions are null, so the demo attaches nothing to either answer.
    /// </summary>
    [Demo]
    public static void Skip() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorialSkip>(static window =>
                window
                    .GetUI<PopupTutorialSkip>()
                    ?.Show(
                        ok: null,
                        cancel: null,
                        "TXT_TUTORIAL_SKIP_POPUP_LABEL",
                        "TXT_TUTORIAL_SKIP_POPUP_INFO",
                        "TXT_TUTORIAL_SKIP_POPUP_YES",
                        "TXT_TUTORIAL_SKIP_POPUP_NO"
                    )
            )
        );

    /// <summary>A lesson highlights a button, and points to it with a text and a finger.</summary>
    [Demo]
    public static void Pointing() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorial>(static window =>
            {
                // Cutout, finger and text all need the same target. Without the view or the object
                // registered as Main_Cards, none of them is shown.
                if (
                    window.GetUI<PopupTutorial>() is not { } view
                    || TutorialObjectManager.Instance.FindObject("Main_Cards") is not { } cards
                )
                    return;
                view.Cutout([cards], addSize: [new(24, 62)], textures: [], time: 0.4f, fixWidget: false, edge: false, removed: []);
                view.Finger_Tab(cards, default);
                view.Text(StringTable.Get("LESSON_UPGRADE_1"), cards, offset: new(60, 90), fontSize: 28, anchor: 3, hasGround: true);
            })
        );

    /// <summary>Several marks that a lesson can show on the board. Runs lessons/marks.json.</summary>
    [Demo]
    public static void Marks()
    {
        // The battle is prepared before the script, because Run notes the current SceneGame when
        // it starts and ends the lesson once that changes.
        Battle.BattleDemos.Middle();
        Play("marks.json");
    }

    /// <summary>A lesson leads the player to the first reward for his rank points.</summary>
    [Demo]
    public static void RoadGift() =>
        LobbyDemos.Enter(static _ =>
        {
            UserData player = MainSystem.userData;
            // The player's state is prepared before the script starts: the card is unlocked if he
            // has it, and he has 12 points while the last reward is still 0.
            player.GetCard(1401)?.state = (int)CardDataState.Unlock;
            player.PvpInfo!.seasonPoint = 12;
            player.PvpInfo.seasonTopPoint = 12;
            player.PvpInfo.lastRankPointReward = 0;
            Play("road.json");
            // Opens the reward window in place of the player, once the lesson has shown its text.
            MainSystem.Instance!.RunRoutine(GoToRoad());
        });

    [Demo]
    public static void Deck() =>
        LobbyDemos.Enter(static _ =>
        {
            // Leaves lesson 4 as the only unfinished one before the deck editor opens. Shop does
            // the same with lesson 5.
            Forget(4);
            SceneLobby.ShowDeckEditorUI();
        });

    [Demo]
    public static void Shop() =>
        ShopDemos.Enter(static () =>
        {
            Forget(5);
            SceneLobby.ShowShopUI();
        });

    /// <summary>Marks all lessons as finished except <paramref name="lesson"/>. Otherwise the lobby could begin another one first.</summary>
    internal static void Forget(int lesson)
    {
        // With lessons 1 to 5 in the table, Forget(4) sets 1, 2, 3 and 5 to true and 4 to false.
        // An id that is not in the table leaves every listed lesson finished.
        foreach (int id in DB.Instance.tutorialTable.Keys)
            MainSystem.userData.tutorialClearDic[id] = id != lesson;
    }

    private static System.Collections.IEnumerator MissMana()
    {
        yield return BeginTraining();
        MainSystem.ShowInGameCenterToast(StringTable.Get("TXT_TRAINING_NO_MANA"));
    }

    /// <summary>
    /// Checks once per frame until the training window is shown, then calls the handler of its
    /// start button. The callers yield this routine first, so their own step comes after the start.
    /// </summary>
    private static System.Collections.IEnumerator BeginTraining()
    {
        while (!MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>())
            yield return null;
        MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()?.GetUI<InGameCardTrainingInfo>()?.OnClickStart();
    }

    private static System.Collections.IEnumerator LoseStar()
    {
        yield return BeginTraining();
        // Switches off the star with index 2. Nothing happens if there is no battle or it has no
        // UI.
        Battle.SceneGame.Instance?.inGameUI?.SetTrainingStarIdx(2, false);
    }

    private static System.Collections.IEnumerator GoToRoad()
    {
        // The pattern fails both when no tutorial popup is shown and when its text is still
        // inactive, so the loop waits through both cases.
        while (PopupTutorial.Shown is not { _tutorialText.OwnActive: true })
            yield return null;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankPointReward>(static window => window.GetUI<RankPointReward_UI>()?.init(0, false));
    }

    private static void Play(string script)
    {
        TutorialBehaviorTree lesson = new();
        // If the script can't be loaded, no routine is started and the screen stays as it is.
        if (!lesson.LoadBT(script, null))
            return;
        // Preload and the end of the pause come before Run, so they are done when the first update
        // arrives.
        lesson.Preload(MainSystem.GameMain);
        lesson.Paused = false;
        MainSystem.Instance!.RunRoutine(Run(lesson));
    }

    private static System.Collections.IEnumerator Run(TutorialBehaviorTree lesson)
    {
        // Null is a valid value here: a lesson begun outside a battle runs until one exists, and a
        // lesson begun in a battle runs until that instance is replaced or gone. Clear then
        // follows once, after the last update.
        Battle.SceneGame? battle = Battle.SceneGame.Instance;
        while (Battle.SceneGame.Instance == battle)
        {
            lesson.OnUpdate(Clock.Delta);
            yield return null;
        }
        lesson.Clear();
    }

    /// <summary>
    /// The card needs an entry in the training data, since the result is passed on as not null.
    /// </summary>
    private static void Show(int card, InGameCardTrainingInfo.Page page, int stars) =>
        LobbyDemos.Enter(_ => InGameCardTrainingInfo.Open(DB.Instance.FindCardTrainingDataAtFirst(card)!, page, stars, null));
}
