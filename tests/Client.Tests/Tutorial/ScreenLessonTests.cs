using Gantry;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests;

/// <summary>
/// Short lessons about a window. Each is shown when the player first needs the window, and never again after it is finished.
/// </summary>
public sealed class ScreenLessonTests : ServerTest
{
    /// <summary>
    /// Arguments of `json_set` that mark the lessons about rewards for rank points as finished. Otherwise these lessons would begin in
    /// tests whose player has enough points.
    /// </summary>
    internal const string KnowsRoad =
        "'$.tutorials[#]', json('{\"id\":10}'), '$.tutorials[#]', json('{\"id\":11}'), '$.tutorials[#]', json('{\"id\":12}')";

    private static UIButton Fight => MainUI.Shown!.Obj.All<UIButton>().Single(static button => button.Obj.Name == "battle");

    /// <summary>Frames in which the player can read a sentence. If he leaves sooner, the lesson begins again.</summary>
    internal const int LongEnough = 70;

    private static int Lesson => TutorialManager.Instance!.CurrentTutorialId;

    private protected override void Prepare(HomeSettings settings) => (settings.lessons, settings.opponentWait) = (true, 4);

    [Fact]
    public void Each_window_has_its_lesson_once_and_can_be_left()
    {
        ComeHome();

        // the state of the player after two victories
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.totalWinCount', 2, "
                + "'$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'), '$.mail', json('[]'))"
        );
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);
        SceneLobby.ShowDeckEditorUI();
        Until(static () => TutorialObjectManager.Instance.FindObject("Lesson_Card") != null);
        Steps(30);
        DeckEditorUI editor = MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!;
        Finger.Press(editor.Obj.All<OutGameEditorCard>().First(static card => !card.isDeck && card.Data != null).Obj);
        Steps(1);
        Finger.Move(editor.deckCardArray[2].Obj);
        Feed.Release();
        SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(2101), enumPrevUIType.deckedit);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>());
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static info => info.OnTryUpgrade());
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static info => info.OnConfirmUpgrade());
        Until(static () => Player.IsCleardTutorial(2));
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>());

        // The deck editor is still open, so its lesson comes next. The player has replaced a card already, although this isn't saved yet.
        Until(static () => Lesson == 4 && PopupTutorial.Shown is { HasText: true });
        Assert.Contains(PopupTutorial.Shown!._tutorialTextArr, static box => box!._label!.text == StringTable.Get("LESSON_DECK_2"));
        Steps(LongEnough);
        SceneLobby.ShowMainUI();
        Until(static () => Player.IsCleardTutorial(4) && Lesson == 0);
        SceneLobby.ShowShopUI();
        Until(static () => Lesson == 5 && PopupTutorial.Shown != null);
        AnswerMessages();
        Steps(LongEnough);
        Until(static () => !MainSystem.Instance!.loadingIndicator!.Active);
        // the keys work as they do without a lesson
        Feed.KeyDown(Key.Tab);
        Steps(1);
        Feed.KeyUp(Key.Tab);
        Steps(2);
        Assert.True(MainSystem.GUIMgr.keyboardMark!.Obj.Active);
        Feed.KeyDown(Key.Escape);
        Feed.KeyUp(Key.Escape);
        Until(static () => Player.IsCleardTutorial(5) && Lesson == 0);

        MainSystem.Restart();
        GoToLobby();
        SceneLobby.ShowDeckEditorUI();
        Steps(60);
        SceneLobby.ShowShopUI();
        Steps(60);
        Assert.Equal(0, Lesson);
    }

    [Fact]
    public void A_lost_connection_after_the_first_lesson_leads_to_a_restart()
    {
        EndFirstLesson();
        LoseServer();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        GoToLobby();
    }

    [Fact]
    public void Lessons_leave_out_what_the_player_has_done_already()
    {
        ComeHome();
        // the state of the player after two victories, with card 2101 at level 2 and another card in his deck
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.totalWinCount', 2, "
                + "'$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'), '$.mail', json('[]'), "
                + "'$.decks[0].slots[2].cardBaseId', 2103, (SELECT "
                + "own.fullkey || '.level' FROM json_each(state, '$.cards') own WHERE own.value ->> 'cardBaseId' = 2101), 2)"
        );
        Until(static () => Player.IsCleardTutorial(2));
        Steps(60);
        Assert.Equal(0, Lesson);

        SceneLobby.ShowDeckEditorUI();
        Until(static () => PopupTutorial.Shown is { HasText: true });
        Assert.Contains(PopupTutorial.Shown!._tutorialTextArr, static box => box!._label!.text == StringTable.Get("LESSON_DECK_2"));
    }

    /// <summary>If a lesson ends during a practice battle, the battle must go on.</summary>
    [Fact]
    public void A_lesson_goes_on_after_a_practice_battle_unless_it_was_finished()
    {
        ComeHome();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.totalWinCount', 2)");
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);
        Practise();
        Assert.Equal(0, Lesson);
        SceneGame.Instance!.EndToExit();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        SceneLobby.ShowMainUI();
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);

        Player.TutorialClearDic[2] = true;
        MainSystem.userData.ResetTutorial();
        SceneLobby.ShowDeckEditorUI();
        Until(static () => Lesson == 4 && PopupTutorial.Shown != null);
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.CardEquip);
        Steps(1);
        Practise();
        Until(static () => Player.IsCleardTutorial(4));
        Assert.Equal(K.Logic.enumGameResult.None, MainSystem.GameMain.Rule_.GameResult);

        static void Practise()
        {
            MainSystem.trainingAI.PlayTraining(1, 1201, K.Logic.enumDifficulty.BEGINNER);
            Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        }
    }

    /// <summary>A new player may search for an opponent instead of following the lesson.</summary>
    [Fact]
    public void A_lesson_goes_on_after_a_battle_or_a_canceled_search()
    {
        ComeHome();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.totalWinCount', 2)");
        BeTaught();
        Search(static () => Finger.Tap(Fight.Obj));
        MainUI.Shown!.OnClick_MatchCancel();
        BeTaught();

        Search(static () => Finger.Tap(Fight.Obj));
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        SceneGame.Instance!.EndToExit();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        BeTaught();

        // a player who wants another battle gets it before the lesson
        Search(MainUI.BattleAgain);
        MainUI.Shown!.OnClick_MatchCancel();
        BeTaught();

        // some players never do what the lesson says
        Steps(60 * 30);
        Finger.Tap(Fight.Obj);
        Until(static () => Player.IsCleardTutorial(2));

        static void BeTaught()
        {
            Until(static () => Lesson == 2 && PopupTutorial.Shown is { _tutorialText.OwnActive: true });
            // After these messages are closed, the lobby looks for other news to show. The lesson must still go on.
            AnswerMessages();
        }

        static void Search(Action begin)
        {
            begin();
            Until(static () => MainUI.Shown is { battleProduce.isMatching: true } && MainSystem.NetClientForMatch_.IsConnected);
            Steps(2);
            Assert.Equal((0, null), (Lesson, PopupTutorial.Shown));
        }
    }

    /// <summary>
    /// The windows in this test break off a lesson about the lobby. It begins again when the player returns to the lobby.
    /// </summary>
    [Fact]
    public void A_lesson_about_the_lobby_goes_on_after_those_of_other_windows()
    {
        ComeHome();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.seasonPoint', 250, '$.pvp.seasonRank', 3, "
                + "'$.pvp.topRank', 3, '$.pvp.topPoint', 250, '$.pvp.titleReward', 250, '$.attendance.canReceive', json('false'), "
                + "'$.welcome.canReceive', json('false'), '$.mail', json('[]'), '$.tutorials[#]', json('{\"id\":2}'))"
        );
        (int Lesson, Action Go)[] ways =
        [
            (5, static () => SceneLobby.ShowShopUI()),
            (6, GUIOutgameModeSystem.OpenArena),
            (7, LookForTeam),
            (0, SceneLobby.ShowDeckEditorUI),
            (0, static () => SceneLobby.ShowLumenPassUI()),
        ];
        foreach ((int taught, Action go) in ways)
        {
            Until(static () => Lesson == 10 && PopupTutorial.Shown is { _tutorialText.OwnActive: true });
            Assert.False(Player.IsCleardTutorial(10));
            go();
            Until(() => Lesson == taught && (taught == 0 || PopupTutorial.Shown is { _tutorialText.OwnActive: true }));
            SceneLobby.ShowMainUI();
        }
        Until(static () => Lesson == 10);
        Assert.False(Player.IsCleardTutorial(10));

        static void LookForTeam()
        {
            GUITeam.Open();
            Until(static () => GUITeam.Shown != null && Lesson == 0);
            GUITeam.Shown!.Team_Search!.Show([new() { tag = "LAMP", name = "Lanterns" }]);
        }
    }

    /// <summary>
    /// The lesson about upgrading a card comes again until the player has upgraded one or the lesson has ended by itself.
    /// </summary>
    [Fact]
    public void The_lesson_about_upgrades_goes_on_after_that_of_another_window()
    {
        ComeHome();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto')");
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);
        // the lesson about the gift has to wait until the player opens the tab with the gift
        SceneLobby.ShowShopUI_Goods(K.Shop.CATEGORY_TYPE.GOLD_PACKGE);
        Steps(60);
        Assert.Equal(0, Lesson);
        MainSystem.GUIMgr.GetUI<GUIWindow_Shop>()!.GetUI<ShopUI>()!.SetTab(K.Shop.CATEGORY_TYPE.DAILY);
        Until(static () => Lesson == 5 && PopupTutorial.Shown is { _tutorialText.OwnActive: true });
        // After the gift was taken, the lesson must not point at its place, because something that costs gold is there now.
        Finger.Tap(TutorialObjectManager.Instance.FindObject(ShopObjects.Gift)!);
        Until(static () => Rewards != null);
        Steps(5);
        Assert.Null(PopupTutorial.Shown);
        TakeRewards();
        SceneLobby.ShowMainUI();
        Until(static () => Player.IsCleardTutorial(5) && Lesson == 2 && PopupTutorial.Shown != null);

        // the lesson also comes back after the player has opened the deck editor and left it
        SceneLobby.ShowDeckEditorUI();
        Until(static () => TutorialObjectManager.Instance.FindObject("Lesson_Card") != null);
        Steps(60);
        SceneLobby.ShowMainUI();
        Steps(60);
        Until(static () => Lesson == 2 && PopupTutorial.Shown is { _tutorialText.OwnActive: true });
        Assert.False(Player.IsCleardTutorial(2));
    }

    [Fact]
    public void A_lesson_about_the_lobby_pauses_while_another_window_is_open_or_the_game_is_minimised()
    {
        ComeHome();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto')");
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);
        Feed.Pause(true);
        Steps(100 * 30);
        Feed.Pause(false);
        Steps(30);
        Assert.True(PopupTutorial.Shown is { _tutorialText.OwnActive: true });
        SceneLobby.ShowReplayUI();
        Steps(100 * 30);
        MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.onBack();
        Steps(30);
        Assert.Equal((2, OutGameBg.BGType.TierBG, true), (Lesson, OutGameBg.lastBgType, MainUI.Shown!.hrMastery!.Obj.Active));
        Assert.True(PopupTutorial.Shown is { _tutorialText.OwnActive: true });
        Steps(88 * 30);
        Until(static () => Player.IsCleardTutorial(2) && Lesson == 0);
    }

    /// <summary>
    /// The server has stored the end of lesson 2, but the game was restarted before the reply. Lesson 5 must still come to its end.
    /// </summary>
    [Fact]
    public void A_lesson_ends_even_if_the_reply_about_the_last_one_was_lost()
    {
        ComeHome();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto')");
        Until(static () => Lesson == 2 && PopupTutorial.Shown != null);
        Steps(88 * 30);
        Until(static () => K.Utils.Prefs.GetString($"tutorial/unsaved/{Player.userId}", "") != "");
        ReturnAfter("UPDATE player SET state = json_set(state, '$.tutorials[#]', json('{\"id\":2}'))");
        SceneLobby.ShowShopUI();
        Until(static () => Lesson == 5 && PopupTutorial.Shown != null);
        Steps(LongEnough);
        SceneLobby.ShowMainUI();
        Until(static () => Player.IsCleardTutorial(5) && Lesson == 0);
    }

    [Fact]
    public void A_lesson_is_learned_only_if_the_player_could_read_it()
    {
        ComeHome();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.totalWinCount', 1, '$.attendance.canReceive', "
                + "json('false'), '$.welcome.canReceive', json('false'), '$.mail', json('[]'), '$.tutorials[#]', json('{\"id\":2}'))"
        );
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);

        // a message or another page covers the text for longer than the lesson takes
        Assert.True(Lessons.CheckTutorialStart(K.Logic.enumTutorialCheckPoint.CloseUI_RewardBox));
        Until(IsToldAnything);
        foreach (
            Action cover in (Action[])
                [static () => MainSystem.ShowPopupOk("It is back."), static () => SceneLobby.ShowReplayUI(), static () => Feed.Pause(true)]
        )
        {
            cover();
            Steps(10 * 30);
            Feed.Pause(false);
            if (MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial() is { } above and not GUIWindow_MainUI)
                MainSystem.GUIMgr.CloseUI(above);
            Steps(30);
            Assert.True(IsToldAnything());
        }
        // a player who has read it can go on before the lesson ends by itself
        Finger.Tap(Fight.Obj);
        Until(static () => Player.IsCleardTutorial(3) && Lesson == 0 && MainSystem.NetClientForMatch_.IsConnected);
        MainUI.Shown!.OnClick_MatchCancel();

        // the player leaves before the text appears, then right after it
        foreach (Func<bool> isSo in (Func<bool>[])[static () => Lesson == 5, IsToldAnything])
        {
            SceneLobby.ShowShopUI();
            Until(isSo);
            SceneLobby.ShowMainUI();
            Until(static () => Lesson == 0);
            Assert.False(Player.IsCleardTutorial(5));
        }

        static bool IsToldAnything() => PopupTutorial.Shown is { HasText: true };
    }

    /// <summary>The player opens the arena with its button in the lobby and goes back with the button at the top.</summary>
    [Fact]
    public void The_arena_opens_at_the_third_rank_and_has_its_lesson_once()
    {
        ComeHome();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.seasonPoint', 250, '$.pvp.seasonRank', 3, "
                + "'$.pvp.topRank', 3, '$.pvp.topPoint', 250, '$.pvp.titleReward', 250, '$.attendance.canReceive', json('false'), "
                + "'$.welcome.canReceive', json('false'), '$.mail', json('[]'), "
                + KnowsRoad
                + ")"
        );
        EnterArena();
        Until(static () => Lesson == 6 && PopupTutorial.Shown is { _highlight.OwnActive: true, _tutorialText.OwnActive: true });
        Steps(LongEnough);
        LeaveArena();
        Until(static () => Player.IsCleardTutorial(6) && Lesson == 0);

        EnterArena();
        Steps(60);
        Assert.Equal(0, Lesson);
        LeaveArena();
    }

    /// <summary>Messages must stay usable during a lesson that restricts what the player can touch.</summary>
    private static void AnswerMessages()
    {
        TutorialManager.SetNotifyAble(true);
        MainSystem.ShowPopupOk("The line is gone.");
        MainSystem.ShowPopupOk("It is back.");
        for (int i = 0; i < 2; i++)
        {
            Steps(30);
            GUIWindow_PopupOk message = Assert.IsType<GUIWindow_PopupOk>(MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial());
            Finger.Tap(message.Obj.All<UIButton>().Single(static button => button.Obj.Name == "ok").Obj);
        }
        Until(static () => MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial() is not GUIWindow_PopupOk);
        TutorialManager.SetNotifyAble(false);
    }

    /// <summary>Starts as a new player and skips the first lesson.</summary>
    internal static void ComeHome()
    {
        EndFirstLesson();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
    }

    private static void EndFirstLesson()
    {
        Begin();
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        TutorialManager.Instance!.OnClickSkip();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
        Press<GUIWindow_PopupTutorialSkip, PopupTutorialSkip>(static popup => popup.OnClickOk());
        TakeRewards();
    }

    internal static void EnterArena()
    {
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
        Steps(60);
        // an animation may still be unlocking the arena's button
        Until(static () => NoticeManager.Instance.PopupCount == 0);
        Finger.Tap(Engine.Find<UIBadgeBtnLobbyArena>()!.Obj);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_OutgameModeSystem>);
        Steps(60);
    }

    internal static void LeaveArena()
    {
        Finger.Tap(MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!.Obj_LeftTopBtn!);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>() && !MainSystem.GUIMgr.IsShow<GUIWindow_OutgameModeSystem>());
    }
}
