using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

// How the player leaves a deck, and how it is saved.
public sealed partial class DeckEditorUI
{
    /// <summary>The open editor, also while another page covers it. null if there is none.</summary>
    private static DeckEditorUI? open;

    /// <summary>
    /// Runs `then` once the changes in the open editor are saved or discarded. Call this when a window above the editor starts a battle.
    /// </summary>
    public static void LeaveFor(Action then)
    {
        if (open.IsAlive())
            open.Leave(then);
        else
            then();
    }

    [TrellisEventHandler]
    public void OnClick_Return_Main() => WhenFull("TXT_DECK_EDIT_WARNNING", () => Save(() => Choose(() => CloseWindow(true))));

    /// <summary>Lets the player practise with the deck that is shown.</summary>
    [TrellisEventHandler]
    public void OnClick_Training() => Leave(OnTraining);

    public void OnSelectDeck(int deckNo)
    {
        if (deckNo != CurrentDeckIndex)
            WhenFull("TXT_DECK_EDIT_WARNNING2", () => Save(() => Turn(deckNo)));
    }

    /// <summary>Creates the deck that the game proposes for an unlocked slot.</summary>
    public void MakeDeck(int deckNo) =>
        WhenFull("TXT_DECK_EDIT_WARNNING2", () => Save(() => User.SetDefaultDeckBySlotIndex(deckNo, _ => ShowNewDeck(deckNo))));

    /// <summary>The back key does the same as the buttons that close the editor, so that the deck is saved.</summary>
    public override bool onBack()
    {
        OnClick_Return_Main();
        return false;
    }

    /// <summary>
    /// Saves the deck if it has changed and is complete. A battle can begin while the editor is open, for example when another player
    /// accepts a friendly match. The battle closes the editor without `Leave`.
    /// </summary>
    public override void onClose()
    {
        if (IsModify)
            Keep();
        IsModify = false;
        base.onClose();
    }

    /// <summary>The player can close the game without leaving the editor.</summary>
    public override void onQuit()
    {
        Keep();
        MainSystem.HttpClient?.FinishAll();
    }

    protected override void Follow(bool isOn)
    {
        open = isOn ? this : null;
        if (isOn)
            FriendlyMatchManager.Instance.Accepting += Keep;
        else
            FriendlyMatchManager.Instance.Accepting -= Keep;
    }

    private void Leave(Action then) => WhenFull("TXT_DECK_EDIT_WARNNING2", () => Save(() => Choose(then)));

    /// <summary>
    /// Saves the shown deck, if it is complete. The next battle uses it, unless the player has selected another one in a window above.
    /// </summary>
    private void Keep()
    {
        if (!User.IsLoaded || !AvailableDeck || CurDeckData is not { } deck)
            return;
        int next = User.CurrentDeckIndex == selected ? CurrentDeckIndex : User.CurrentDeckIndex;
        bool isChanged = isDeckChanged(deck);
        if (isChanged)
            Server.Refresh<SaveDeckResponse>(RequestFor(deck), static _ => { });
        // the server also selects a deck that it saves
        if (next != (isChanged ? CurrentDeckIndex : User.CurrentDeckIndex))
            Server.Refresh<SelectDeckResponse>(new SelectDeckRequest(next), static _ => { });
        User.CurrentDeckIndex = next;
        IsModify = false;
    }

    /// <summary>
    /// Players who never had more than `training_easymode_rankpoint` rank points aren't asked for an opponent and a difficulty. They only
    /// confirm, and get an easy opponent.
    /// </summary>
    private static void OnTraining()
    {
        if (MainSystem.configByServer is not { } config || User.TopRankPoint > config.training_easymode_rankpoint)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectTraning>(static window =>
                window.GetUI<PopupSelectTraning>()?.Begin(SceneLobby.ShowDeckEditorUI)
            );
        else
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.Get("TXT_TRAINING_ENTER_CHECK"),
                () =>
                {
                    if (User.CanEnterBattle())
                        MainSystem.trainingAI.PlayEasyTraining(config.training_easymode_ai_group_id, SceneLobby.ShowDeckEditorUI);
                },
                cancel: null,
                StringTable.Get("TXT_TRAINING_TITLE")
            );
    }

    private void Turn(int deckNo)
    {
        (CurrentDeckIndex, selected) = (deckNo, User.CurrentDeckIndex);
        filter = enumCardColor.ALL;
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    private void ShowNewDeck(int deckNo)
    {
        TakeDecks();
        Turn(deckNo);
    }

    private void TakeDecks()
    {
        decks = [.. CopyDecks()];
        IsModify = false;
    }

    private static IEnumerable<SimpleDeck> CopyDecks() => (User.decks ?? []).Where(static deck => deck != null).Select(CopyOf);

    private static SimpleDeck CopyOf(SimpleDeck deck)
    {
        return new SimpleDeck
        {
            deckNo = deck.deckNo,
            hrId = deck.hrId,
            mapColor = deck.mapColor,
            slots = [.. Enumerable.Range(0, User.deckSlotCount).Select(CopySlot)],
        };

        SimpleDeckSlot CopySlot(int i) =>
            i < deck.slots?.Length ? new SimpleDeckSlot(deck.slots[i].cardBaseId, deck.slots[i].level) : new(0);
    }

    /// <summary>Ignores the levels, because they belong to the player's cards and not to the deck.</summary>
    private bool isDeckChanged(SimpleDeck deck) =>
        User.GetSimpleDeckByDeckNo(deck.deckNo) is not { } stored
        || stored.hrId != deck.hrId
        || !(stored.slots ?? []).Select(static slot => slot.cardBaseId).SequenceEqual(deck.slots!.Select(static slot => slot.cardBaseId));

    private SaveDeckRequest RequestFor(SimpleDeck deck) =>
        new(deck.deckNo, deck.hrId, GetHrSkinID(deck.hrId), deck.slots!, (int)deck.mapColor);

    private void Save(Action then)
    {
        if (CurDeckData is not { } deck || !isDeckChanged(deck))
        {
            then();
            return;
        }
        Server.Ask<SaveDeckResponse>(
            RequestFor(deck),
            _ =>
            {
                // a card that the player has put into a deck is no longer new
                foreach (SimpleDeckSlot slot in deck.slots!)
                    User.SetOwnCardSeen(slot.cardBaseId, true);
                IsModify = false;
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_DeckSave_DeckUI);
                then();
            },
            Server.Stay
        );
    }

    /// <summary>Selects the shown deck for the next battle.</summary>
    private void Choose(Action then)
    {
        if (CurDeckData == null || CurrentDeckIndex == User.CurrentDeckIndex)
            then();
        else
            Server.Ask<SelectDeckResponse>(
                new SelectDeckRequest(CurrentDeckIndex),
                _ =>
                {
                    Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_DeckSelect_DeckUI);
                    then();
                },
                Server.Stay
            );
    }

    /// <summary>
    /// Runs `then` if the deck is complete. Otherwise suggests cards for the empty slots. If that isn't possible, `then` runs for an
    /// unchanged deck, because battles check the deck again. If the deck has changed, `then` runs only after the player has discarded his
    /// changes.
    /// </summary>
    private void WhenFull(string warning, Action then)
    {
        if (CurDeckData == null || AvailableDeck)
        {
            then();
            return;
        }
        filter = enumCardColor.ALL;
        AllRefresh();
        if (!Array.Exists(Slots, IsWrong) && SuggestForGaps(() => WhenFull(warning, then)))
            return;
        if (!IsModify)
        {
            then();
            return;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
            window.GetUI<PopupOkCancel>()?.Show(StringTable.Get("TXT_NOTICE"), StringTable.Get(warning), GiveUpChanges)
        );

        void GiveUpChanges()
        {
            TakeDecks();
            AllRefresh();
            then();
        }
    }
}
