/*
 * Shows the deck of a profile and copies it over one of the viewer's own decks. SetDecks draws it
 * and picks the copy button or its disabled twin. OnDeckCopy checks cards and size, then opens a
 * page of slots. A choice there reaches OnSelectCopyDeck through the handlers that onCreate
 * attaches, and the copy is sent as a SaveDeckRequest. The reply closes the page and hands the
 * saved deck to the parent window, whose current data is also the source of the deck shown.
 */
using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

// The current deck of the player in the profile. Another player can copy it.
public sealed partial class OutGameUserInfoUI_BasicInfo
{
    public DeckUiSimple? deckUISimple;
    public ReplayDeckSlot? Obj_HrCard;

    public SceneObject? Btn_DeckCopy;
    public SceneObject? Btn_DeckCopyDisable;
    public SceneObject? Obj_DeckCopy;

    /// <summary>Asks which of the player's own decks the copy should replace.</summary>
    public SceneObject? deckCopySlotPage;

    public PopupSimpleDeckSelectSlot[] deckCopySlots = [];

    private static UserData User => MainSystem.userData;

    public void SetDecks()
    {
        SimpleDeckForUserInfo? deck = Shown?.fdeck;
        int rank = Shown?.fpvp?.seasonRank ?? 0;
        deckUISimple.OrNone()?.SetDeck(rank, deck);
        Obj_HrCard.Show(deck != null);
        if (deck != null && Obj_HrCard.IsAlive())
        {
            Obj_HrCard!.SetData(rank, new K.NetworkPackets.Card(deck.hrId, deck.hrLevel) { skinId = Shown?.GetSkinId(deck.hrId) ?? 0 });
            Obj_HrCard.MarkMissing();
        }
        bool canCopy = IsCanCopyDeck(out _);
        Obj_DeckCopy.Show(!IsOwn);
        Btn_DeckCopy.Show(!IsOwn && canCopy);
        Btn_DeckCopyDisable.Show(!IsOwn && !canCopy);
        // The page may still be open from the profile shown before, and a choice in it would now
        // copy the new deck.
        DeckCopyPage_Close();
    }

    /// <summary>
    /// The Herald counts as a card too: if 2 cards of the deck and its Herald are not owned, the
    /// count is 3. Without a deck the count is deckSlotMaxCount.
    /// </summary>
    public bool IsCanCopyDeck(out int notHaveCardCount)
    {
        notHaveCardCount = Shown?.fdeck is { } deck
            ? CardsOf(deck).Append(deck.hrId).Count(static card => !User.IsHaveCard(card))
            : UserData.deckSlotMaxCount;
        return notHaveCardCount == 0;
    }

    /// <summary>
    /// Lets the player choose the deck that the copy replaces. Refuses if he lacks cards of the deck, or if his own decks have another
    /// size.
    /// </summary>
    [TrellisEventHandler]
    public void OnDeckCopy()
    {
        if (Shown is not { fdeck: { } deck } reply)
            return;
        // Missing cards are reported before a wrong size. The size has to match twice, in the
        // reply's deckSlots and in the number of filled slots, so a deck with a gap is refused.
        if (!IsCanCopyDeck(out int missing))
            TellMissing(missing);
        else if (reply.fuser?.deckSlots != User.deckSlotCount || CardsOf(deck).Count() != User.deckSlotCount)
            MainSystem.ShowCenterToast(StringTable.Get("TXT_FAIL_COPY_DECK_SIZE_DIFF"));
        else
            OpenCopyPage();
    }

    public void OnSelectCopyDeck(int targetSlot)
    {
        // Checked again, because the choice comes later than the opening of the page and Shown may
        // have changed.
        if (IsCanCopyDeck(out int missing))
            OnTryCopyDeck(targetSlot);
        else
            TellMissing(missing);
    }

    [TrellisEventHandler]
    public void DeckCopyPage_Close() => deckCopySlotPage.Show(false);

    public override void onCreate()
    {
        base.onCreate();
        // If a slot hands over no deck, the player's current deck is the target.
        foreach (PopupSimpleDeckSelectSlot slot in deckCopySlots)
            slot.OnSelect += deck => OnSelectCopyDeck(deck?.deckNo ?? User.CurrentDeckIndex);
    }

    /// <summary>
    /// Empty slots are left out, so the result can be shorter than the slots of the deck.
    /// </summary>
    private static System.Collections.Generic.IEnumerable<int> CardsOf(SimpleDeckForUserInfo deck) =>
        (deck.slots ?? []).Where(static slot => slot is { cardBaseId: > 0 }).Select(static slot => slot.cardBaseId);

    private static void TellMissing(int count) =>
        MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_DECK_COPY_FAIL_NOTHAVECARD", count));

    private void OpenCopyPage()
    {
        deckCopySlotPage.Show(true);
        for (int i = 0; i < deckCopySlots.Length; i++)
            deckCopySlots[i].Refresh(PopupSimpleDeckSelect.GetDeck(i), i);
    }

    private void OnTryCopyDeck(int targetSlot)
    {
        if (Shown?.fdeck is not { slots: { } slots } deck)
            return;
        SimpleDeckSlot[] copies = [.. slots.Select(static slot => new SimpleDeckSlot(slot.cardBaseId, slot.level))];
        // The skin is the one that the viewer uses for this Herald, not the one shown in the
        // profile.
        SaveDeckRequest request = new(
            targetSlot,
            deck.hrId,
            User.GetSkinId(deck.hrId),
            copies,
            (int)UserData.GetDefaultMapColor_HR(deck.hrId)
        );
        MainSystem.HttpClient?.send<SaveDeckResponse>(request, OnRecv_SaveDeckSelectDeck, static _ => { });
    }

    private bool OnRecv_SaveDeckSelectDeck(SaveDeckResponse reply)
    {
        // Taking over the deck depends on a deck in the reply, whereas the toast and the result
        // depend on _error.
        DeckCopyPage_Close();
        if (reply.deck is { } copy)
            parent?.TakeDeck(copy);
        MainSystem.ShowCenterToast(StringTable.Get(reply._error == 0 ? "TXT_DECK_COPY_SUCCESS" : "TXT_DECK_COPY_FAIL"));
        return reply._error == 0;
    }
}
