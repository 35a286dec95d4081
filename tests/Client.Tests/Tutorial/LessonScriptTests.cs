/*
 * Calls the command handlers on a behavior tree's root directly, so that a single script command
 * can be tested without playing a whole lesson. These tests build a screen with a demo, load a
 * script with LoadBT, invoke a handler, let frames pass and compare what is on the screen. Two
 * tests do without the tree and watch a lesson that belongs to the demo itself. Commands change
 * shared managers such as TutorialManager and TutorialObjectManager, so a test that loaded a
 * script ends with Clear.
 */
using Gantry;
using K.Logic;
using K.Logic.BT;
using RuneClash.Battle;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests;

/// <summary>Tests the commands in the scripts of lessons, and when a lesson is visible.</summary>
public sealed class LessonScriptTests : ScreenTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so the tree isn't shared between
    /// tests, unlike the static managers it changes.
    /// </summary>
    private readonly TutorialBehaviorTree lesson = new();

    [Fact]
    public void A_script_can_write_the_names_of_touches_in_several_ways()
    {
        Enter();
        // The prefix "On" and the capital may be missing, an empty name allows nothing, and "drag"
        // stands for six functions. The comparison includes their order.
        foreach (
            (string written, string[] allowed) in ((string, string[])[])
                [
                    ("click", ["OnClick"]),
                    ("onClick", ["OnClick"]),
                    ("OnClick", ["OnClick"]),
                    ("OnScroll", ["OnScroll"]),
                    ("", []),
                    ("drag", ["OnPress", "OnDragStart", "OnDragOver", "OnDrag", "OnDragOut", "OnDragEnd"]),
                ]
        )
        {
            // Each command has to replace the list instead of adding to it: after "OnScroll", the
            // empty name must leave no entry.
            lesson.btRoot_!.on_BT_OnlyInput!(new BT_OnlyInput(new() { useOnlyInput = true, funcList = [written] }));
            Assert.Equal(allowed, TutorialManager.NotifyAbleFunction);
        }
        // The list is static and would outlive this test, so a last command follows without
        // useOnlyInput.
        lesson.btRoot_!.on_BT_OnlyInput!(new BT_OnlyInput(new()));
        lesson.Clear();
    }

    [Fact]
    public void A_script_leads_from_the_lobby_to_the_Heralds_and_lays_out_a_deck_with_gaps()
    {
        Enter();
        BT_ActionUI open = new(new() { action = BT_ActionUITypes.OpenTarget_HREditUI });
        // The command object is kept because the handler reports completion on it, in btClear, and
        // the window needs some frames to open.
        lesson.btRoot_!.on_BT_ActionUI!(open);
        Steps(30);
        Assert.True(open.btClear);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_HrEditor>());

        MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial()!.onBack();
        Steps(30);
        lesson.btRoot_!.on_BT_DummyDeckUI!(new BT_DummyDeckUI(new() { hrid = 1401, cardIDs = "2401,2402" }));
        K.HTTP.SimpleDeck deck = MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!.CurDeckData!;
        Assert.Equal(1401, deck.hrId);
        // The two ids fill the first two of seven slots, and the other five hold 0.
        Assert.Equal([2401, 2402, 0, 0, 0, 0, 0], deck.slots!.Select(static slot => slot.cardBaseId));
        Assert.Empty(Complaints);
        lesson.Clear();
    }

    /// <summary>
    /// The lesson must still point at the card after the player has moved it or selected another deck, and when the lesson comes again.
    /// </summary>
    [Fact]
    public void A_script_points_at_a_card_at_each_place_of_the_deck()
    {
        Enter();
        // The second round opens the editor again and registers the same name again, which must
        // then lead to the card shown now.
        for (int visit = 0; visit < 2; visit++)
        {
            SceneLobby.ShowDeckEditorUI();
            Steps(30);
            // The deck comes first, because the next command searches it for card 2401.
            LayOut("2401,2402");
            // Type 5 looks for the card in the deck editor.
            lesson.btRoot_!.on_BT_FindOutGameObject!(
                new BT_FindOutGameObject(
                    new()
                    {
                        type = 5,
                        name = "Lesson_Card",
                        id = 2401,
                    }
                )
            );
            // The text is tied to the name registered just before, not to a fixed position, so it
            // has to move with the card.
            lesson.btRoot_!.on_BT_TutorialText!(
                new BT_TutorialText(
                    new()
                    {
                        visible = true,
                        text = "LESSON_UPGRADE_2",
                        fontSize = 28,
                        bg = true,
                        anchor = 2,
                        objectName = "Lesson_Card",
                        offsetX = 90,
                    }
                )
            );
            // Card 2401 stands at the first, second and seventh place in turn. Neither command
            // above is repeated, so the registered object and the text must follow by themselves.
            foreach (string deck in (string[])["2401,2402", "2403,2401", "2402,2403,2404,2405,2406,2407,2401"])
            {
                LayOut(deck);
                // the text must not leave the screen
                PopupTutorial overlay = PopupTutorial.Shown!;
                // Corners are measured in the overlay's own space, with 0 in the middle, so half
                // the screen width is the limit on both sides.
                float edge = MainSystem.GUIMgr.GetRealScreenSize().X / 2;
                foreach (Vec3 corner in overlay._tutorialTextArr.Single(static box => box!.Obj.Active)!._sprite!.worldCorners)
                    Assert.InRange(overlay.Transform.ToLocal(corner).X, -edge, edge);
                // Compares the card found through the editor with the object found by name. Equal
                // corners mean that the name leads to the right place.
                Assert.Equal(
                    0,
                    Vec3.Distance(
                        CardOf(2401).worldCorners[0],
                        TutorialObjectManager.Instance.FindObject("Lesson_Card")!.Get<UIWidget>()!.worldCorners[0]
                    ),
                    0.01f
                );
            }
            SceneLobby.ShowMainUI();
            Steps(30);
        }
        lesson.Clear();
        // Clear must also remove the name from the shared manager.
        Assert.Null(TutorialObjectManager.Instance.FindObject("Lesson_Card"));

        void LayOut(string cards)
        {
            lesson.btRoot_!.on_BT_DummyDeckUI!(new BT_DummyDeckUI(new() { hrid = 1401, cardIDs = cards }));
            Steps(2);
        }

        static UIWidget CardOf(int id) =>
            MainSystem
                .GUIMgr.GetUI<GUIWindow_DeckEditor>()!
                .Obj.All<OutGameCard>()
                .Find(card => card.outGameCardData?.OriginCardId == id)!
                .Obj.Below<UIWidget>()!;
    }

    /// <summary>
    /// The list of rewards for rank points has only few slots. When it scrolls, they show other rewards, at which the hand must not point.
    /// </summary>
    [Fact]
    public void The_hand_of_a_lesson_is_hidden_while_its_target_is_scrolled_out_of_view()
    {
        LessonWindowDemos.RoadGift();
        Steps(240);
        RankPointReward_UI road = MainSystem.GUIMgr.GetUI<GUIWindow_PopupRankPointReward>()!.GetUI<RankPointReward_UI>()!;
        // Returning to 0 after both 30 and 15 checks that the hand comes back, not just that it
        // disappears.
        foreach (int step in (int[])[0, 30, 0, 15, 0])
        {
            road.scrollView!.MoveToIndex(step, true);
            Steps(20);
            SceneObject? gift = road.GetSlot(1)?.rewardBtnObj;
            // Both values must be true at index 0 and false elsewhere. A missing slot counts as an
            // inactive button.
            Assert.Equal(
                (step == 0, step == 0),
                (gift is { Active: true }, PopupTutorial.Shown!.owner!.Obj.Get<Trellis.Panel>()!.alpha > 0)
            );
            if (step == 0)
                Assert.Equal(gift!.Transform.Position.X, PopupTutorial.Shown._fingerTab!.Transform.Position.X, 1f);
        }
    }

    [Fact]
    public void A_script_marks_the_right_square_of_the_board()
    {
        BattleDemos.Opening();
        Assert.True(lesson.LoadBT("marks.json", null));
        GameMain match = MainSystem.GameMain;
        PathNode square = match.NodeContainor_.GetPathNode(16, 12)!;
        // The square is passed with y in intParam2 and x in intParam3. Exchanging them would mark
        // another square.
        lesson.btRoot_!.on_BT_Visible!(
            new BT_Visible(
                new()
                {
                    type = BT_VisibleTypes.GuideToolTip,
                    prefabPath = "ui/tutorial/guide",
                    visible = true,
                    intParam2 = square.y,
                    intParam3 = square.x,
                }
            ),
            match
        );
        Vec3 seen = SceneGame.Instance!.Get2DPosition(square.position.ToVector3_Gantry(), Vec3.Zero);
        Assert.Equal(0, Vec3.Distance(seen, Engine.Find<GuideIndicator>()!.Transform.Position), 0.01f);
        lesson.Clear();
    }

    /// <summary>The first lesson marks the places to which the player should drag his cards.</summary>
    [Fact]
    public void A_mark_stays_at_its_place_on_the_board_when_the_player_zooms_in()
    {
        BattleDemos.Middle();
        Steps(60);
        Assert.True(lesson.LoadBT("marks.json", null));
        lesson.Paused = false;
        // The command receives the names of these values, not the numbers, so they are stored in
        // the tree first.
        lesson.btRoot_!.SetValue_Float("x", 6.5f);
        lesson.btRoot_.SetValue_Float("z", -5);
        lesson.btRoot_.on_BT_Position!(
            new BT_Position(
                new()
                {
                    objectName = "Lesson_Spot",
                    floatStringX = "x",
                    floatStringZ = "z",
                }
            )
        );
        Vec3 before = TutorialManager.Instance!.spot!.Transform.Position;
        SceneGame.Instance!.inGameUI!.zoomBtn!.Turn(true);
        Steps(60);
        // Updates the tree with no time elapsed, so that the mark is placed for the new zoom.
        lesson.OnUpdate(0);
        Vec3 seen = SceneGame.Instance.Get2DPosition(new Vec3(6.5f, 0, -5), Vec3.Zero);
        // Proves that zooming really moved the point on the screen. Otherwise a mark that stood
        // still would pass the next check.
        Assert.NotEqual(0, Vec3.Distance(before, seen), 0.01f);
        Assert.Equal(0, Vec3.Distance(seen, TutorialManager.Instance.spot.Transform.Position), 0.01f);
        lesson.Clear();
    }

    [Fact]
    public void A_script_hides_the_health_bars_of_one_side_and_shows_them_again()
    {
        BattleDemos.Middle();
        Steps(60);
        Assert.True(lesson.LoadBT("marks.json", null));
        foreach (bool isShown in (bool[])[false, true])
        {
            // `intParam2` is the side, and `intParam3` the milliseconds in which its bars fade in or out.
            lesson.btRoot_!.on_BT_Visible!(
                new BT_Visible(
                    new()
                    {
                        type = BT_VisibleTypes.UnitHud,
                        intParam2 = (int)enumTeam.Red,
                        intParam3 = 100,
                        visible = isShown,
                    }
                ),
                MainSystem.GameMain
            );
            Steps(10);
            // Blue must keep its bar in both rounds, since the command names only Red.
            Assert.Equal((isShown, true), (HasBar(enumTeam.Red), HasBar(enumTeam.Blue)));
        }
        lesson.Clear();

        // Alpha has to be exactly 1, so a bar that is still fading in doesn't count as shown.
        static bool HasBar(enumTeam team) =>
            MainSystem.GameMain.UnitManager_.UnitList.Find(unit => unit.Team == team && unit.UnitProp.IsMainGuardian())!.Actor
                is UnitActorForGantry { Actor.Hud.widgetRoot: { Obj.Active: true, alpha: 1 } };
    }

    [Fact]
    public void A_lesson_about_a_page_is_visible_only_there()
    {
        TeamDemos.SwapLesson();
        Steps(120);
        GUITeam_Main team = GUITeam.Shown!.Team_Main!;
        Assert.Equal((8, true), Seen());
        // Lesson 8 stays the current one while the chat is open; just its overlay becomes
        // invisible.
        team.OnClick_Chat();
        Steps(2);
        Assert.Equal((8, false), Seen());

        // This has to happen before the shop opens, where lesson 9 is expected to begin.
        LessonWindowDemos.Forget(9);
        team.OnClick_TeamShop();
        Steps(60);
        Assert.Equal((9, true), Seen());

        static (int Lesson, bool IsSeen) Seen() =>
            (
                TutorialManager.Instance!.CurrentTutorialId,
                PopupTutorial.Shown is { owner: { } window } && window.Obj.Get<Trellis.Panel>()!.alpha > 0
            );
    }

    /// <summary>
    /// Opens the lobby and loads a script, after which the callers can use btRoot_.
    /// </summary>
    private void Enter()
    {
        LobbyDemos.Lobby();
        Steps(40);
        Assert.True(lesson.LoadBT("arena.json", null));
    }
}
