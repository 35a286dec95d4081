using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

// Every way out of a deck goes through here. What the server does not take stays on the table.
public sealed partial class DeckEditorUI
{
    /// <summary>The one whose deck lies on the table, also while another page hides it.</summary>
    private static DeckEditorUI? open;

    /// <summary>For what leads out of the lobby, wherever the player stands: a deck that he is building is put away first.</summary>
    public static void LeaveFor(Action then)
    {
        if (open.IsAlive())
            open.Leave(then);
        else
            then();
    }

    [TrellisEventHandler]
    public void OnClick_Return_Main() => WhenFull("TXT_DECK_EDIT_WARNNING", () => Save(() => Choose(() => CloseWindow(true))));

    /// <summary>Practice with the deck that is seen.</summary>
    [TrellisEventHandler]
    public void OnClick_Training() => Leave(OnTraining);

    public void OnSelectDeck(int deckNo)
    {
        if (deckNo != CurrentDeckIndex)
            WhenFull("TXT_DECK_EDIT_WARNNING2", () => Save(() => Turn(deckNo)));
    }

    /// <summary>An open place without a deck gets the one that the game proposes.</summary>
    public void MakeDeck(int deckNo) =>
        WhenFull(
            "TXT_DECK_EDIT_WARNNING2",
            () =>
                Save(() =>
                    User.SetDefaultDeckBySlotIndex(
                        deckNo,
                        _ =>
                        {
                            TakeDecks();
                            Turn(deckNo);
                        }
                    )
                )
        );

    /// <summary>The back key is no other way out.</summary>
    public override bool onBack()
    {
        OnClick_Return_Main();
        return false;
    }

    /// <summary>Whoever is called to a battle leaves without the way out: a whole deck is kept all the same.</summary>
    public override void onClose()
    {
        if (IsModify)
            Keep();
        IsModify = false;
        base.onClose();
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

    /// <summary>The deck that is seen goes into the battle to which a friend calls. Requests leave in their order, so the server knows it by then.</summary>
    private void Keep()
    {
        if (!User.IsLoaded || !AvailableDeck || CurDeckData is not { } deck)
            return;
        if (isDeckChanged(deck))
            Server.Refresh<SaveDeckResponse>(RequestFor(deck), static _ => { });
        else if (CurrentDeckIndex != User.CurrentDeckIndex)
            Server.Refresh<SelectDeckResponse>(new SelectDeckRequest(CurrentDeckIndex), static _ => { });
        User.CurrentDeckIndex = CurrentDeckIndex;
        IsModify = false;
    }

    /// <summary>Who has won nothing yet is asked no more than whether he wants to: somebody patient sits opposite.</summary>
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
                null,
                StringTable.Get("TXT_TRAINING_TITLE")
            );
    }

    private void Turn(int deckNo)
    {
        CurrentDeckIndex = deckNo;
        filter = enumCardColor.ALL;
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    private void TakeDecks()
    {
        decks =
        [
            .. (User.decks ?? [])
                .Where(static deck => deck != null)
                .Select(static deck => new SimpleDeck
                {
                    deckNo = deck.deckNo,
                    hrId = deck.hrId,
                    mapColor = deck.mapColor,
                    slots =
                    [
                        .. Enumerable
                            .Range(0, User.deckSlotCount)
                            .Select(i =>
                                i < deck.slots?.Length ? new SimpleDeckSlot(deck.slots[i].cardBaseId, deck.slots[i].level) : new(0)
                            ),
                    ],
                }),
        ];
        IsModify = false;
    }

    /// <summary>Levels belong to the cards, not to the deck.</summary>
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
                // whoever takes a card into his deck knows it
                foreach (SimpleDeckSlot slot in deck.slots!)
                    User.SetOwnCardSeen(slot.cardBaseId, true);
                IsModify = false;
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_DeckSave_DeckUI);
                then();
            },
            Server.Stay
        );
    }

    /// <summary>The deck that is seen goes into the next battle.</summary>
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
    /// No deck with gaps or wrong cards is left behind: the game offers cards for the gaps, or the deck as it was before. When even that
    /// one has gaps that nothing can fill, the player goes all the same; a battle asks for a full deck anyway.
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
            window
                .GetUI<PopupOkCancel>()
                ?.Show(
                    StringTable.Get("TXT_NOTICE"),
                    StringTable.Get(warning),
                    () =>
                    {
                        TakeDecks();
                        AllRefresh();
                        then();
                    }
                )
        );
    }
}
