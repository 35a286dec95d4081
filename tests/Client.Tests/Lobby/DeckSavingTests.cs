/*
 * Plays against a test server and checks when changes made in a deck editor reach the player's
 * stored decks. Most tests use Open to begin a game and show the editor, swap two cards, and then
 * leave in some way: by closing, training, battle, invitation or quitting. Table is what the
 * editor shows and Stored is what the player's data holds, so the two differ while a change is
 * unsaved. Until waits for replies, and BeginAnew or Restart followed by GoToLobby shows what has
 * outlived the session.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using K.Shop;
using RuneClash.Net;
using RuneClash.Tests.Live;

namespace RuneClash.Tests.Lobby;

/// <summary>Decks are stored on the server. Requests to it can fail or take long.</summary>
public sealed class DeckSavingTests : ServerTest
{
    private static DeckEditorUI Editor => MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!;

    /// <summary>
    /// Card ids of the deck in the editor, including changes that are not stored yet. It needs the
    /// editor's window.
    /// </summary>
    private static int[] Table => [.. Editor.CurDeckData!.slots!.Select(static slot => slot.cardBaseId)];

    /// <summary>
    /// Card ids of the currently selected deck in the player's data. It works without the editor,
    /// but it follows CurrentDeckIndex, so it shows another deck as soon as the selection changes.
    /// </summary>
    private static int[] Stored =>
        [.. Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots!.Select(static slot => slot.cardBaseId)];

    [Fact]
    public void The_deck_editor_stays_open_until_the_server_has_stored_the_deck()
    {
        Open(static () => { });
        int[] before = Table;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        // The first and the last card have swapped: A B C D E F G becomes G B C D E F A.
        int[] after = [before[6], .. before[1..6], before[0]];

        // The address is kept, because the second half of the test needs the working server again.
        string server = MainSystem.Manifest_.web_svr.url;
        // Port 1 on this machine stands for a server that cannot be reached, so the request to
        // store the deck fails.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        Editor.OnClick_Return_Main();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // The player declines in the popup about the failure. The editor must then stay open with
        // the change, while the stored deck is still the old one.
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Steps(30);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>());
        Assert.Equal(after, Table);
        Assert.Equal(before, Stored);

        MainSystem.Manifest_.web_svr.url = server;
        // The same button must send the deck again, now with success, and only then may the editor
        // close.
        Editor.OnClick_Return_Main();
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_DeckEditor>());
        Assert.Equal(after, Stored);
        // Without the restart, the check would only prove that the client's own data has changed.
        MainSystem.Restart();
        GoToLobby();
        Assert.Equal(after, Stored);
    }

    [Fact]
    public void A_gap_in_a_deck_is_filled_when_the_editor_closes()
    {
        // The gap is a slot with card id 0 in the last place. It is made before the editor opens,
        // so that the editor shows it.
        Open(static () => Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots![^1] = new(0));
        Assert.Equal(0, Table[^1]);
        Editor.OnClick_Return_Main();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupDeckSlotSuggest>);
        Press<GUIWindow_PopupDeckSlotSuggest, PopupDeckSlotSuggest>(static popup => popup.OnConfirm());
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_DeckEditor>());
        Assert.DoesNotContain(0, Stored);
        // The suggested card must not be one that the deck already contains.
        Assert.Distinct(Stored);
    }

    [Fact]
    public void A_deck_is_stored_when_a_training_begins()
    {
        Open(static () => { });
        int[] before = Table;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        // Not every card has a training, so the first one of the deck that has one is taken. First
        // throws if there is none.
        Editor.ShowInfo(OutGameCardDatas.Own(before.First(static card => DB.Instance.FindCardTrainingDataAtFirst(card) != null)));
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>);
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static window => window.OnTrain());
        Until(static () => MainSystem.IsBattleComing);
        Assert.Equal([before[6], .. before[1..6], before[0]], Stored);
    }

    /// <summary>
    /// The costume is written into the player's state in the database, where the path '$.skins[#]'
    /// appends to the array. The client then equips it by a request. Selecting a deck saves that
    /// deck as well, and this must not replace the costume.
    /// </summary>
    [Fact]
    public void A_Herald_keeps_his_costume_when_his_deck_is_selected_in_the_lobby()
    {
        Begin();
        GoToLobby();
        // The Herald of deck 1 is used, because this deck is selected at the end.
        int herald = Player.decks![1].hrId;
        int costume = DB.Instance.HRSkinTable.Values.First(skin => skin.CARD_BASE_ID == herald).SKIN_ID;
        // The player gets the costume. He also gets a name and has no gifts to take, so that the lobby opens no windows for them.
        ReturnAfter(
            $$"""
            UPDATE player SET state = json_set(state, '$.user.nick', 'Otto',
                '$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'),
                '$.skins[#]', json('{"skinId":{{costume}},"canEquipCardBaseId":{{herald}},"state":1}'))
            """
        );
        BackToLobby();
        MainSystem.HttpClient!.send<SaveHeraldSkinResponse>(new SaveHeraldSkinRequest(herald, costume));
        // Waits for the reply, so that the costume is known to be equipped before the deck is
        // selected.
        Until(() => Player.GetSkinId(herald) == costume);

        MainUI.Shown!.OnClick_ChangeDeck();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupSimpleDeckSelect>);
        Press<GUIWindow_PopupSimpleDeckSelect, PopupSimpleDeckSelect>(static popup =>
            popup.RequestSaveDeck(PopupSimpleDeckSelect.GetDeck(1))
        );
        Until(static () => Player.CurrentDeckIndex == 1);
        Assert.Equal(costume, Player.GetSkinId(herald));
    }

    [Fact]
    public void A_deck_is_stored_when_a_battle_begins()
    {
        Open(static () => { });
        int[] before = Table;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        // The battle is started directly and not by a button of the editor, so storing the deck
        // must not depend on how the editor is left.
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        // There is no assertion here, the wait itself is the check. It ends when the stored deck
        // equals the swapped one.
        Until(() => Stored.SequenceEqual([before[6], .. before[1..6], before[0]]));
    }

    /// <param name="isWaiting">The game still waits for the reply to another request.</param>
    /// <param name="isCovered">The player has opened the card book, which hides the editor.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_deck_is_stored_when_the_player_closes_the_game(bool isWaiting, bool isCovered)
    {
        Open(static () => { });
        int[] before = Table;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        if (isCovered)
        {
            SceneLobby.ShowCardBookUI();
            Until(MainSystem.GUIMgr.IsShow<GUIWindow_CardBook>);
        }
        // The reply is not awaited, so this request is still open when the game quits.
        if (isWaiting)
            Server.Refresh<RefreshResponse>(new RefreshRequest(), static _ => { });
        // Only one step follows, and nothing waits for a reply. The deck must therefore be sent by
        // the act of quitting.
        Engine.Quit();
        Steps(1);
        BeginAnew();
        GoToLobby();
        Assert.Equal([before[6], .. before[1..6], before[0]], Stored);
    }

    /// <summary>
    /// First the editor shows another deck than before. The next time, the player has changed a deck, and then selected another one in a
    /// window above the editor.
    /// </summary>
    [Fact]
    public void The_deck_that_was_selected_last_leads_after_the_player_has_closed_the_game()
    {
        Open(static () => { });
        int first = Player.CurrentDeckIndex;
        // A deck whose hrId is 0 has no Herald, so it is passed over.
        int other = Player.decks!.First(deck => deck.deckNo != first && deck.hrId != 0).deckNo;
        Editor.OnSelectDeck(other);
        Quit();
        Assert.Equal(other, Player.CurrentDeckIndex);

        BackToLobby();
        MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>();
        Steps(60);
        // The editor opens with the deck selected last, so these are the cards of the other deck.
        int[] before = Table;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        SceneLobby.ShowCardBookUI();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_CardBook>);
        // The selection changes behind the editor's back while the editor still holds the unsaved
        // swap in the other deck.
        MainSystem.HttpClient!.send<SelectDeckResponse>(new SelectDeckRequest(first));
        Until(() => Player.CurrentDeckIndex == first);
        Quit();
        // Quitting must store the swap without making the other deck the selected one again.
        Assert.Equal(first, Player.CurrentDeckIndex);
        Assert.Equal(before[6], Player.GetSimpleDeckByDeckNo(other)!.slots![0].cardBaseId);

        // Ends the game and starts it anew, so that later checks read data loaded in a new
        // session.
        void Quit()
        {
            Engine.Quit();
            Steps(1);
            BeginAnew();
            GoToLobby();
        }
    }

    [Fact]
    public void A_deck_for_the_arena_is_stored_when_the_player_closes_the_game()
    {
        const int Mode = (int)K.NetworkPackets.GAME_TYPE.Arena_sealed;
        // On this Friday the sealed arena is open.
        DateTimeOffset friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);
        // SetClock takes a difference in seconds and not a time. One hour before that Friday noon
        // it would be 3600. It is set before the game begins, so that the session starts on the
        // right day.
        ServerWorld.SetClock(friday.ToUnixTimeSeconds() - DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.OnRequestArenaModeDatas(null);
        // The request gets no callback, so the arrival of the data is noticed by the list filling
        // up.
        Until(static () => Player.arenaModeDatas.Count > 0);
        ModeInfoData mode = Player.arenaModeDatas.Find(static mode => mode.m_Table!.MODE_ID == Mode)!;
        Server.Refresh<ModeJoinResponse>(new ModeJoinRequest(mode.m_Info!.seasonId), static _ => { });
        // Joining gives the player a pool of cards, and the editor is opened only when it has
        // arrived.
        Until(static () => Player.modeDeckPool is { Length: > 0 });
        SealedDeckEditor_UI.Open(mode, SealedDeckEditor_UI.enumProducePhase.Done);
        Steps(60);
        MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!.HrPage();
        Tap("other");
        // Read before quitting, as the value to expect in the new session.
        int herald = Player.GetModeDeck(Mode)!.hrId;
        Engine.Quit();
        Steps(1);
        BeginAnew();
        GoToLobby();
        // If no Herald had been chosen, the next check could compare 0 with 0 and prove nothing.
        Assert.NotEqual(0, herald);
        Assert.Equal(herald, Player.GetModeDeck(Mode)?.hrId);
    }

    [Fact]
    public void An_accepted_invitation_uses_the_deck_that_the_editor_shows()
    {
        Open(static () => { });
        int other = Player.decks!.First(static deck => deck.deckNo != Player.CurrentDeckIndex && deck.hrId != 0).deckNo;
        Editor.OnSelectDeck(other);
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        int[] seen = Table;
        FriendlyMatchManager.Instance.Accept(99);
        // Checked without a step in between: the match must take the editor's deck at once, not
        // only after the reply to the save.
        Assert.Equal(other, FriendlyMatchManager.SelectedDeckNo);
        Until(() => Stored.SequenceEqual(seen));
        // As soon as the deck is stored, the request to start the game must be in the queue.
        Assert.True(MainSystem.HttpClient!.HasRequestInQueue(enumCmd.gameStart));
    }

    /// <summary>The player has changed a card of his deck. Then he buys a Herald in the shop, and wants to play with him.</summary>
    [Fact]
    public void The_editor_turns_to_the_deck_of_a_new_Herald_who_shall_lead()
    {
        const int Yarrow = 1501;
        const int YarrowInShop = 2100405;
        Open(static () => { });
        int first = Player.CurrentDeckIndex;
        Carry(Editor.deckCardArray[0].Obj, Editor.deckCardArray[6].Obj);
        // The swapped deck, whose change is still unsaved when the player goes to the shop.
        int[] changed = Table;
        SceneLobby.ShowShopUI();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Shop>);
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(YarrowInShop));
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialHRInfo>);
        Steps(30);
        Press<GUIWindow_PopupTutorialHRInfo, PopupTutorialHRInfo>(static arrival => arrival.OnLead());
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Shop>);
        // Leaves the shop, so that the editor is on top again. It must now show the deck of the
        // new Herald instead of the changed one.
        MainSystem.GUIMgr.OnBack(false);
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>() && Editor.CurDeckData!.hrId == Yarrow);
        Editor.OnClick_Return_Main();
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_DeckEditor>());
        Assert.Equal(Yarrow, Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.hrId);
        // The editor has turned to another deck in the meantime, but the swap in the first deck
        // must not be lost.
        Assert.Equal(changed, Player.GetSimpleDeckByDeckNo(first)!.slots!.Select(static slot => slot.cardBaseId));
    }

    /// <summary>
    /// Begins a game and opens the editor with nothing else in the way. The argument runs in the
    /// lobby, just before the editor is shown, so it can alter the decks that the editor will read.
    /// </summary>
    private static void Open(Action prepare)
    {
        Begin();
        GoToLobby();
        // otherwise the lobby would also show the gift of the day
        (Player.attendance, Player.eventAttendance) = (null, null);
        PutNewsAway();
        prepare();
        MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>();
        Steps(60);
    }
}
