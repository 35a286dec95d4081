/*
 * Drives the deck editors for the normal and the sealed mode through their real windows and checks
 * what the player would see. A test opens a demo screen, lets time pass with Steps, acts by finger
 * input or by calling a handler, and then reads the window or the user data again. Windows and
 * cards react over several steps, so an action and the check of its effect usually have Steps
 * between them. State such as MainSystem, DragItem.draggedItems and the demo's user data is
 * static, and the checks read it directly.
 */
using Gantry;
using K.Logic;
using RuneClash.Lobby;
using RuneClash.Tutorial;
using RuneClash.Ui;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Edits decks without a server.</summary>
public sealed class DeckEditorTests : ScreenTest
{
    /// <summary>
    /// Number of steps that a demo gets before a test looks up cards or takes a snapshot of the
    /// deck.
    /// </summary>
    private const int Arrival = 60;

    /// <summary>
    /// The window is looked up again at each use. It must exist at that moment, otherwise the
    /// access fails with a null reference.
    /// </summary>
    private static DeckEditorUI Editor => MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!;

    /// <summary>
    /// Scroll items can be inactive or hold no card, so both kinds are left out before a card is
    /// read. The array is built anew at each call: after a drag, an index may stand for another
    /// card, which is why tests keep the card id.
    /// </summary>
    private static OutGameEditorCard[] Listed =>
        [
            .. Editor
                .cardListScrollView!.mList.Where(static item => item.Target!.Active)
                .Select(static item => item.Target!.Get<OutGameEditorCard>()!)
                .Where(static row => row.Data != null),
        ];

    /// <summary>
    /// A new array of card ids in the order of the places. A copy kept in a variable therefore
    /// still shows the old deck after a drag.
    /// </summary>
    private static int[] Deck => [.. Editor.CurDeckData!.slots!.Select(static slot => slot.cardBaseId)];

    /// <summary>
    /// Covers the four ways a drag can end: list to deck, deck to list, deck to deck, and on
    /// something that takes no card.
    /// </summary>
    [Fact]
    public void Cards_change_places_when_they_are_dragged()
    {
        CardDemos.Decks();
        Steps(Arrival);
        int[] before = Deck;
        // The id is read before the drag, because this row may show another card afterwards.
        OutGameEditorCard coming = Listed[1];
        int card = coming.Data!.OriginCardId;
        int listed = Listed.Length;
        int learned = 0;
        MainSystem.GameMain.Trigger_.UiEvent_.onTriggerUI += kind => learned += kind == K.Logic.BT.BT_TriggerUITypes.CardEquip ? 1 : 0;

        Carry(coming.Obj, Editor.deckCardArray[2].Obj);
        // Only place 2 changes. With a deck A B C D E F G and the dragged card X, the result is A
        // B X D E F G.
        Assert.Equal([before[0], before[1], card, .. before[3..]], Deck);
        Steps(30);
        // One card left the list and the replaced one came in, so the number of rows stays the
        // same.
        Assert.Equal(listed, Listed.Length);
        Assert.Contains(Listed, row => row.Data!.OriginCardId == before[2]);
        Assert.DoesNotContain(Listed, row => row.Data!.OriginCardId == card);

        // Drag it from the deck to the list. The card in the list takes its place in the deck.
        Carry(Editor.deckCardArray[2].Obj, Listed.First(row => row.Data!.OriginCardId == before[2]).Obj);
        Assert.Equal(before, Deck);
        // Two drags have ended by now, and the root for dragged cards must still hold exactly one
        // card, not one for each drag.
        Assert.Single(Editor.dragRoot!.Obj.All<OutGameEditorCard>());

        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        // Three drags have succeeded so far, but CardEquip was raised only twice. The count is
        // checked as a total, so it does not tell which drag raised none.
        Assert.Equal(2, learned);
        // Both places are in the deck, so they swap. A B C D E F G becomes G B C D E F A, which
        // also shows that the deck has seven cards.
        Assert.Equal([before[6], .. before[1..6], before[0]], Deck);

        // dropped on a label, the card returns to its place
        Carry(Editor.deckCardArray[0].Obj, Editor.costAvgLabel!.Obj);
        Assert.Equal([before[6], .. before[1..6], before[0]], Deck);
        Assert.True(Editor.deckCardArray[0].card!.rootObject!.Active);
        Assert.Empty(DragItem.draggedItems);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_right_mouse_button_puts_a_dragged_card_back()
    {
        CardDemos.Decks();
        Steps(Arrival);
        int[] before = Deck;
        // One card comes from the list and one from the deck, since they start from different
        // places. Both are looked up before the loop, and the unchanged deck lets the second round
        // use the same expectation.
        foreach (OutGameEditorCard dragged in (OutGameEditorCard[])[Listed[1], Editor.deckCardArray[0]])
        {
            // Feed.GiveUp replaces the normal end of the drag, so the card is above a valid place
            // when the drag is cancelled.
            Carry(dragged.Obj, Editor.deckCardArray[2].Obj, Feed.GiveUp);
            Assert.Equal(before, Deck);
            // The card at the source must be visible again, and no dragged item may be left over.
            Assert.True(dragged.card!.rootObject!.Active);
            Assert.Empty(DragItem.draggedItems);
        }
    }

    [Fact]
    public void A_lesson_does_not_darken_the_card_that_the_player_drags()
    {
        LessonWindowDemos.Deck();
        // Waits twice as long as the other tests, because the lesson's window must be on top of
        // the editor before it is fetched as the last window.
        Steps(2 * Arrival);
        GUIWindow lesson = MainSystem.GUIMgr.GetLastWindow()!;
        Assert.IsType<GUIWindow_PopupTutorial>(lesson);
        // Press and move without a release keep the drag going, since the depth can only be
        // compared while the card hangs on the finger.
        Finger.Press(Listed[0].Obj);
        Finger.Move(Editor.deckCardArray[2].Obj);
        Steps(2);
        // A panel with a greater depth is drawn later. The dragged card must therefore lie above
        // the deepest panel of the lesson, or the lesson's shade would cover it.
        Assert.True(Assert.Single(DragItem.draggedItems).Obj.Above<Panel>()!.depth > lesson.GetMaxDepth());
        // Ends the drag, so that no dragged item remains in the static list after this test.
        Feed.Release();
        Steps(3);
    }

    /// <summary>The way to this place is nearly horizontal, like a drag that scrolls the list.</summary>
    [Fact]
    public void The_first_card_of_the_list_can_be_dragged_to_the_last_place_of_the_deck()
    {
        CardDemos.Decks();
        Steps(Arrival);
        OutGameEditorCard coming = Listed[0];
        int card = coming.Data!.OriginCardId;
        // Index 6 is the seventh and last place of the deck.
        Carry(coming.Obj, Editor.deckCardArray[6].Obj);
        Assert.Equal(card, Deck[6]);
        Assert.Empty(DragItem.draggedItems);
    }

    /// <summary>Rows that scroll out of view are used again for other cards.</summary>
    [Fact]
    public void A_dragged_card_stays_the_same_while_its_list_scrolls()
    {
        ModeDemos.Deck();
        Steps(Arrival);
        SealedDeckEditor_UI editor = MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!;
        OutGameEditorCard coming = editor.cardListScrollView!.mList[0].Target!.Get<OutGameEditorCard>()!;
        // The variable above holds a row and not a card, so the id must be remembered before the
        // row is used for another card.
        int card = coming.Data!.OriginCardId;
        HoldWhileTheListTurns(coming.Obj);
        // Proves that the row really shows another card now. If the list had not turned, the check
        // at the end would pass without testing anything.
        Assert.NotEqual(card, editor.cardListScrollView.mList[0].Target!.Get<OutGameEditorCard>()!.Data!.OriginCardId);
        Finger.Move(editor.deckCardArray[5].Obj);
        Steps(2);
        Feed.Release();
        Steps(3);
        // The deck must get the card that was picked up, not the one that its former row shows at
        // the time of the drop.
        Assert.Equal(card, editor.deckCardArray[5].Data!.OriginCardId);
        Assert.Empty(DragItem.draggedItems);
    }

    [Fact]
    public void The_tab_of_a_deck_shows_whether_one_of_its_cards_can_be_upgraded()
    {
        CardDemos.Decks();
        Steps(Arrival);
        // Index 1 is the second tab. The mark object is fetched once, and its Active state is read
        // again after the refresh.
        SceneObject mark = Editor.DeckSlots[1].Obj_Rise!;
        Assert.True(mark.Active);

        // Without copies no card can be upgraded, so the mark has no reason left. The tab only
        // follows after AllRefresh.
        foreach (K.HTTP.Card card in MainSystem.userData.cards!)
            card.count = 0;
        Editor.AllRefresh();
        Assert.False(mark.Active);
    }

    /// <summary>
    /// The arrow marks cards that can be upgraded. The player has enough copies of this one, but his rank allows no higher level.
    /// </summary>
    [Fact]
    public void A_card_of_the_highest_level_for_the_rank_has_no_arrow()
    {
        CardDemos.Decks();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        K.HTTP.Card card = player.GetCard(Deck[0])!;
        int most = UserData.GetCardCurrentMaxLevel(player.rankID, 1, out _);
        // So many copies that their number is not what prevents the upgrade. Only the level
        // differs between the two cases.
        card.count = 1000;
        // The tuple is evaluated from left to right. If the rank allows level 5, level 4 must show
        // the arrow and level 5 must not.
        Assert.Equal((true, false), (IsMarked(most - 1), IsMarked(most)));

        // Changes the player's card, redraws the editor and then reads the arrow on place 0, which
        // holds this card.
        bool IsMarked(int level)
        {
            card.level = level;
            Editor.AllRefresh();
            return Editor.deckCardArray[0].card!.canUpgradeObj!.Active;
        }
    }

    [Fact]
    public void After_a_change_of_the_Herald_wrong_cards_are_marked_and_right_ones_are_offered()
    {
        CardDemos.Decks();
        Steps(Arrival);
        Editor.OnChangeHr(1501);
        Steps(5);
        // The deck keeps its cards after the change of the Herald, but it no longer counts as
        // usable.
        Assert.False(Editor.AvailableDeck);
        // Card colours are bit flags, so a card with several colours fits if green is among them.
        // A card without the green bit must be marked, and one with it must not be.
        Assert.All(
            Editor.deckCardArray,
            static place => Assert.Equal((place.Data!.CardColor & enumCardColor.GREEN) == 0, place.Data.isRequireChange)
        );
        Assert.All(Listed, static row => Assert.NotEqual(default, row.Data!.CardColor & enumCardColor.GREEN));

        // Leaving with an unusable deck opens a question. Its OK answer closes the editor and
        // drops the change.
        Editor.OnClick_Return_Main();
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnOk!();
        Steps(30);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_DeckEditor>());
        // The user data still names the former Herald, so the editor had worked on its own copy of
        // the deck.
        Assert.Equal(1101, MainSystem.userData.decks![0].hrId);
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// Some cards don't fit the new Herald, so the deck can't be saved. The player is asked before the training discards his changes, also
    /// on a page that covers the editor.
    /// </summary>
    [Fact]
    public void Starting_a_training_from_a_changed_deck_asks_first()
    {
        const int Tried = 2102;
        CardDemos.Decks();
        Steps(Arrival);
        DeckEditorUI editor = Editor;
        editor.OnChangeHr(1501);
        editor.ShowInfo(OutGameCardDatas.Own(Tried));
        Steps(30);
        // The first attempt comes from the card window above the editor, the second one from the
        // card book.
        MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.OnTrain();
        Decline();

        editor.OnCardBook();
        Steps(30);
        MainSystem.GUIMgr.ShowUI<GUIWindow_CardInfo_Book>(static window =>
            window.GetUI<CardInfo_Book>()!.SetData(OutGameCardDatas.Of(Tried), enumPrevUIType.cardbook)
        );
        Steps(30);
        MainSystem.GUIMgr.GetUI<GUIWindow_CardInfo_Book>()!.GetUI<CardInfo_Book>()!.OnTrain();
        Decline();
        // Both refusals must leave the changed Herald in the editor.
        Assert.Equal(1501, editor.CurDeckData!.hrId);
        Assert.Empty(Complaints);

        // Checks that the question is open and answers it with Cancel. The steps before and after
        // let the window open and close, so that the next action meets the page below.
        static void Decline()
        {
            Steps(30);
            Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();
            Steps(30);
        }
    }

    [Fact]
    public void A_touch_on_the_Herald_changes_him_and_a_long_one_shows_his_page()
    {
        CardDemos.Decks();
        Steps(Arrival);
        SceneObject herald = Find("deck/herald");
        Finger.Press(herald);
        // The finger stays down for 80 steps, and the Herald's page must open during that time,
        // before the release.
        Steps(80);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_HR>());
        Feed.Release();
        Steps(5);
        // The release after a long touch must not also count as a tap, which would open the
        // selection of Heralds.
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_HrEditor>());

        MainSystem.GUIMgr.CloseUI<GUIWindow_Cardinfo_HR>();
        Steps(30);
        Finger.Tap(herald);
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_HrEditor>());
    }

    /// <summary>
    /// A Herald wears the same costume in all decks and in the arena, so the player can also choose it for Heralds outside this deck.
    /// </summary>
    [Fact]
    public void A_Herald_who_does_not_lead_the_deck_can_change_his_costume()
    {
        const int Other = 1201;
        const int Costume = 1202;
        CardDemos.Decks();
        Steps(Arrival);
        MainSystem.userData.Parse_Skin(new K.HTTP.Skin { skinId = Costume });
        Editor.HrPage();
        Steps(30);
        HrEditorUI heralds = MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!;
        heralds.OnSelectHr(Other);
        // Exactly one of the two buttons is shown at a time: the one for the Herald after a Herald
        // was selected, the one for the costume after a costume was.
        Assert.Equal((true, false), (heralds.selectObj!.Active, heralds.skinSelectObj!.Active));
        heralds.OnSelectSkin(Costume);
        Assert.Equal((false, true), (heralds.selectObj.Active, heralds.skinSelectObj.Active));
    }

    [Fact]
    public void The_Heralds_figure_is_shown_each_time_the_page_is_visible()
    {
        CardDemos.Decks();
        Steps(Arrival);
        Editor.HrPage();
        Steps(30);
        // This transform is used until the end, even after the window was closed and opened again,
        // so the test relies on the window keeping its objects.
        Transform stand = MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!.hrObjectRoot!;
        Assert.True(IsThere());

        SceneLobby.ShowShopUI();
        Steps(30);
        Assert.False(IsThere());
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(30);
        Assert.True(IsThere());

        // the popup about the Herald leads to the shop, too, and the page is visible behind this popup
        MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!.MoveUpgradeInfo();
        Steps(30);
        SceneLobby.ShowShopUI();
        Steps(30);
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Cardinfo_HR>());
        Assert.True(IsThere());
        // The popup lies above the page of the Heralds, so it is closed first.
        MainSystem.GUIMgr.CloseUI<GUIWindow_Cardinfo_HR>();

        MainSystem.GUIMgr.CloseUI<GUIWindow_HrEditor>();
        Steps(30);
        Assert.False(IsThere());
        Editor.HrPage();
        Steps(30);
        Assert.True(IsThere());

        bool IsThere() => stand.Obj.All<UIObjComponent>(true).Exists(static figure => figure.IsOn());
    }

    /// <summary>Figures take a moment to load, and the player may have closed the window by then.</summary>
    [Fact]
    public void A_figure_that_loads_too_late_does_not_appear_in_the_next_window()
    {
        CardDemos.Decks();
        Steps(Arrival);
        // Shows that no figure is visible beforehand, otherwise the same check at the end would
        // say nothing about the late one.
        Assert.False(IsSomebodyThere());
        Editor.HrPage();
        Steps(30);
        MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!.OnSelectHr(1201);
        // No step lies between selection and closing, so the figure is still loading when the
        // window goes away. The 60 steps that follow give it time to arrive.
        MainSystem.GUIMgr.CloseUI<GUIWindow_HrEditor>();
        Steps(60);
        Assert.False(IsSomebodyThere());

        // Looks under every UI root, because a late figure could appear in any window.
        static bool IsSomebodyThere() =>
            UiRoot.list.Any(static root => root.Obj.All<UIObjComponent>(true).Exists(static figure => figure.IsOn()));
    }

    [Fact]
    public void A_Herald_is_marked_as_new_until_the_player_selects_him()
    {
        const int New = 1201;
        const int WithNewCostume = 1301;
        CardDemos.Decks();
        Steps(Arrival);
        MainSystem.userData.Parse_Skin(new K.HTTP.Skin { skinId = 1302 });
        Editor.HrPage();
        Steps(30);
        HrEditorUI heralds = MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!;
        // One Herald is made unseen himself, the other one has only an unseen costume. Both
        // reasons must light the same mark once the list was sorted again.
        MainSystem.userData.SetCacheOwnCardSeen(New, false);
        heralds.OnClick_Sort();
        Assert.True(IsMarked(New) && IsMarked(WithNewCostume));
        heralds.OnSelectHr(New);
        heralds.OnSelectHr(WithNewCostume);
        Assert.False(IsMarked(New) || IsMarked(WithNewCostume));

        // Single also fails if a Herald has no row or more than one.
        static bool IsMarked(int herald) => Engine.FindAll<outGameHrSelect>().Single(row => row.Herald == herald).NewObj!.Active;
    }

    /// <summary>The costume was bought while the page was open.</summary>
    [Fact]
    public void A_costume_that_the_player_has_selected_is_not_marked_as_new()
    {
        const int Herald = 1201;
        const int Costume = 1202;
        CardDemos.Decks();
        Steps(Arrival);
        Editor.HrPage();
        Steps(30);
        MainSystem.userData.Parse_Skin(new K.HTTP.Skin { skinId = Costume });
        HrEditorUI heralds = MainSystem.GUIMgr.GetUI<GUIWindow_HrEditor>()!.GetUI<HrEditorUI>()!;
        heralds.OnSelectHr(Herald);
        // Selecting the Herald alone does not clear the player's flag for new costumes. It goes
        // out when the costume itself is selected.
        Assert.True(MainSystem.userData.isNewOwnSkin);
        heralds.OnSelectSkin(Costume);
        Assert.False(MainSystem.userData.isNewOwnSkin);
    }

    [Fact]
    public void Empty_places_are_marked_while_a_card_is_selected()
    {
        ModeDemos.Deck();
        Steps(Arrival);
        SealedDeckEditor_UI editor = MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!;
        OutGameEditorCard coming = editor.cardListScrollView!.mList[0].Target!.Get<OutGameEditorCard>()!;
        // A local function and not a variable, so the marks are read afresh at each check.
        bool[] Waiting() => [.. editor.deckCardArray.Select(static place => place.room!.Active)];
        Assert.DoesNotContain(true, Waiting());
        Finger.Tap(editor.deckCardArray[5].Obj);
        Steps(4);
        // A tap on an empty place with no card selected makes the hint react, which shows in its
        // scale four steps later.
        Assert.NotEqual(Vec3.One, editor.hint!.Transform.LocalScale);

        Assert.True(editor.SelectCard(coming));
        // The demo's deck has five cards, so places 5 and 6 are empty and only they are marked.
        Assert.Equal([false, false, false, false, false, true, true], Waiting());
        editor.Drop(editor.deckCardArray[5]);
        Steps(30);
        Assert.NotNull(editor.deckCardArray[5].Data);
        // The drop also ends the selection, so place 6 loses its mark too.
        Assert.DoesNotContain(true, Waiting());
    }
}
