using K.HTTP;
using K.NetworkPackets;
using K.Utils;
using Deck = K.HTTP.Deck;

namespace RuneClash.Accounts;

// The player's own decks. The draft and sealed modes of the arena don't use them.
public sealed partial class UserData
{
    /// <summary>Sorted by deck number. null before the first login.</summary>
    public SimpleDeck[]? decks;

    /// <summary>Callback of the last call of <see cref="SetDefaultDeckBySlotIndex"/>. Runs when the server has stored the deck.</summary>
    public static Action<SaveDeckResponse>? m_SetDefaultDeckCompleteAct;

    /// <summary>
    /// Number of the deck in use. If no deck has the stored number, returns that of the first deck with a Herald, if there is one.
    /// </summary>
    public int CurrentDeckIndex
    {
        get
        {
            int stored = System.Math.Max(0, Prefs.GetInt("user_deckIndex", 0));
            return decks == null || GetSimpleDeckByDeckNo(stored) != null
                ? stored
                : Array.Find(decks, deck => deck is { hrId: not 0 })?.deckNo ?? stored;
        }
        set => Prefs.SetInt("user_deckIndex", value < 0 || (decks != null && GetSimpleDeckByDeckNo(value) == null) ? 0 : value);
    }

    public SimpleDeck? GetSimpleDeckByDeckNo(int deckNo) => Array.Find(decks ?? [], deck => deck != null && deck.deckNo == deckNo);

    /// <param name="configLevel">Has no effect.</param>
    public Deck? GetCurrentDeck(bool configLevel = false) => ConvertDeck(GetSimpleDeckByDeckNo(CurrentDeckIndex));

    /// <param name="configLevel">Has no effect.</param>
    public Deck? GetDeckByDeckNo(int deckNo, bool configLevel = false) => ConvertDeck(GetSimpleDeckByDeckNo(deckNo));

    /// <summary>Copies everything but the Herald's skin. A battle uses the skin that he wears when it begins.</summary>
    public static Deck? ConvertDeck(SimpleDeck? simpleDeck) =>
        simpleDeck == null
            ? null
            : new Deck
            {
                deckNo = simpleDeck.deckNo,
                hrId = simpleDeck.hrId,
                hrLevel = simpleDeck.hrLevel,
                mapColor = simpleDeck.mapColor,
                slots =
                [
                    .. (simpleDeck.slots ?? []).Select(static slot => new DeckSlot { cardBaseId = slot.cardBaseId, level = slot.level }),
                ],
            };

    public enumCardColor GetCurrentDeckMapColor() => GetSimpleDeckByDeckNo(CurrentDeckIndex)?.mapColor ?? enumCardColor.WHITE;

    public void SetCurrentDeckMapColor(enumCardColor mapColor) => GetSimpleDeckByDeckNo(CurrentDeckIndex)?.mapColor = mapColor;

    /// <summary>
    /// Stores the Herald of the current deck. Called when a battle has ended. The game doesn't use the stored values at present.
    /// </summary>
    public void SetLastHrInfo()
    {
        m_LastHrId = m_LastHrSkinId = 0;
        int deckNo = CurrentDeckIndex;
        if (
            decks == null
            || deckNo >= decks.Length
            || GetSimpleDeckByDeckNo(deckNo) is not { } deck
            || GetCard(deck.hrId) is not { } herald
        )
            return;
        m_LastHrId = herald.cardBaseId;
        m_LastHrSkinId = herald.skinId;
    }

    public static bool IsSlot(eContentLockType type, out int deckNo)
    {
        deckNo = type is >= eContentLockType.DeckSlot2 and <= eContentLockType.DeckSlot5 ? type - eContentLockType.DeckSlot2 + 1 : -1;
        return deckNo > 0;
    }

    public bool IsDeckslotUnlocked(eContentLockType slotNo) => IsSlot(slotNo, out int deckNo) && GetSimpleDeckByDeckNo(deckNo) != null;

    public int GetDeckIndexByHrId(int hrId) => Array.FindIndex(decks ?? [], deck => deck != null && deck.hrId == hrId);

    public bool HasChangedDeck => Array.Exists(decks ?? [], IsChanged);

    /// <summary>Whether the deck contains a card that the default deck of its Herald doesn't have.</summary>
    public static bool IsChanged(SimpleDeck deck) =>
        DB.Instance.deckDefaultTable.Values.FirstOrDefault(row => row.HR_ID == deck.hrId) is { } given
        && Array.Exists(deck.slots ?? [], slot => slot.cardBaseId != 0 && !given.CARD_ID_LIST.Contains(slot.cardBaseId));

    public void CacheDeckLevel()
    {
        int level = HeraldLevel;
        foreach (SimpleDeck deck in decks ?? [])
            deck?.hrLevel = level;
    }

    /// <summary>Gives the cards in decks their current levels.</summary>
    public void CacheDeckWithCards()
    {
        foreach (SimpleDeck deck in decks ?? [])
        {
            foreach (SimpleDeckSlot slot in deck?.slots ?? [])
            {
                if (slot != null && GetCard(slot.cardBaseId) is { } card)
                    slot.level = card.level;
            }
        }
    }

    /// <summary>Gives every deck <see cref="deckSlotCount"/> places for cards. Empty places have the card id 0.</summary>
    public void DeckArrayResize()
    {
        foreach (SimpleDeck deck in decks ?? [])
        {
            if (deck == null)
                continue;
            SimpleDeckSlot[] old = deck.slots ?? [];
            deck.slots = new SimpleDeckSlot[deckSlotCount];
            for (int i = 0; i < deck.slots.Length; i++)
                deck.slots[i] = i < old.Length && old[i] != null ? new(old[i].cardBaseId, old[i].level) : new(0);
        }
    }

    /// <summary>Stores a deck from the server. Its levels are updated, because those from the server can be out of date.</summary>
    /// <param name="deckNo">Has no effect. The deck contains its own number.</param>
    public void SetDeckByDeckNo(int deckNo, SimpleDeck? deck)
    {
        if (deck == null)
            return;
        decks = [.. decks.Renewed(deck, own => own != null && own.deckNo == deck.deckNo).OrderBy(static own => own.deckNo)];
        Deck_Set_HeraldSkin();
        CacheDeckLevel();
        CacheDeckWithCards();
    }

    public void Deck_Set_HeraldSkin()
    {
        foreach (SimpleDeck deck in decks ?? [])
            deck?.hrSkinId = GetSkinId(deck.hrId);
    }

    /// <summary>Fills an empty deck slot with the default deck for this slot.</summary>
    public void SetDefaultDeckBySlotIndex(int index, Action<SaveDeckResponse>? completeAct)
    {
        m_SetDefaultDeckCompleteAct = completeAct;
        if (DB.Instance.FindDeckDefaultPropertyBySlotId(index + 1) is not { } proposal)
        {
            Debug.LogErrorFormat("[OutGameDeckSlot] OnClick, deckDefault Table null. index = {0}", index + 1);
            return;
        }
        SaveDeckRequest request = new()
        {
            deckNo = index,
            hrId = proposal.HR_ID,
            slots = [.. proposal.CARD_ID_LIST.Take(deckSlotMaxCount).Select(static id => new SimpleDeckSlot(id))],
            mapColor = (int)proposal.MAP_COLOR,
        };
        Send<SaveDeckResponse>(request, OnRecvDefaultDeckSaveResponse);
    }

    /// <summary>Runs the callback of <see cref="SetDefaultDeckBySlotIndex"/>, unless the server has refused the deck.</summary>
    public static bool OnRecvDefaultDeckSaveResponse(SaveDeckResponse response)
    {
        if (response._error != 0)
            return true;
        Action<SaveDeckResponse>? complete = m_SetDefaultDeckCompleteAct;
        m_SetDefaultDeckCompleteAct = null;
        complete?.Invoke(response);
        return true;
    }

    /// <summary>
    /// Sends a request. In the lobby, the player can give it up after a failure and continue. Elsewhere, giving up restarts the game.
    /// </summary>
    private static void Send<T>(Request request, Func<T, bool> callback)
        where T : Response, new() => MainSystem.HttpClient?.send(request, callback, MainSystem.IsLobby ? static _ => { } : null);
}
