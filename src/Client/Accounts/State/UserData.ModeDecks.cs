/*
 * Keeps the player's sealed decks by mode, and the card pool from which their Herald's level is
 * read. New data enters through OnChangeModeDeckPool, which merges decks by modeId but replaces
 * the pool as a whole. Adding a mode rebuilds the array from copies, so a deck fetched with
 * GetModeDeck before a merge may no longer be the stored one.
 */
using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Accounts;

// Decks for the sealed modes of the arena, and the cards from which they can be built.
public sealed partial class UserData
{
    public ModeDeck[]? modeDecks;
    public SimpleDeckSlot[]? modeDeckPool;

    public ModeDeck? GetModeDeck(int modeId) => Array.Find(modeDecks ?? [], deck => deck != null && deck.modeId == modeId);

    /// <summary>Gives the Herald of the deck the level that he has in the pool of cards.</summary>
    public void SetModeDeckLevel(int modeId, int cardBaseId)
    {
        // A card that the pool lacks gives level 0, which overwrites the deck's former level.
        int level = Array.Find(modeDeckPool ?? [], slot => slot.cardBaseId == cardBaseId)?.level ?? 0;
        foreach (ModeDeck deck in (modeDecks ?? []).Where(deck => deck != null && deck.modeId == modeId))
            deck.hrLevel = level;
    }

    /// <summary>The deck is complete.</summary>
    public static bool AvailableSealedDeck(ModeDeck? deck) =>
        deck is { hrId: > 0, slots: not null, mapColor: not enumCardColor.COLORLESS }
        && Array.TrueForAll(deck.slots, static slot => slot is { cardBaseId: > 0 });

    public static ModeDeck[] OnCopyModeDecks(ModeDeck[] modeDecks, int slotCount) =>
        Array.ConvertAll(modeDecks, deck => Copy(deck, slotCount));

    public static ModeDeck[] OnAddModeDecks(ModeDeck[] originDecks, ModeDeck addDeck, int slotCount) =>
        [.. OnCopyModeDecks(originDecks, slotCount), Copy(addDeck, slotCount)];

    public void OnChangeModeDeckPool(ModeDeck[]? modeDecks, SimpleDeckSlot[]? modeDeckPool)
    {
        // null decks leave the stored ones unchanged, whereas a null pool clears the stored pool.
        MergeModeDecks(modeDecks);
        this.modeDeckPool = modeDeckPool;
    }

    /// <summary>Replaces or adds the decks of the given modes. Other modes keep theirs.</summary>
    public void MergeModeDecks(ModeDeck[]? given)
    {
        if (modeDecks == null)
        {
            // Keeps the given array itself, so later replacements also write into the caller's
            // array.
            modeDecks = given;
            return;
        }
        foreach (ModeDeck deck in given ?? [])
        {
            if (deck == null)
                continue;
            int held = Array.FindIndex(modeDecks, own => own != null && own.modeId == deck.modeId);
            // A replacement keeps the given object and its number of slots. Only adding fits the
            // decks to deckSlotCount.
            if (held >= 0)
                modeDecks[held] = deck;
            else
                modeDecks = OnAddModeDecks(modeDecks, deck, deckSlotCount);
        }
    }

    /// <summary>
    /// Pads before cutting, so the copy has slotCount slots: with 8, a deck of 3 grows to 11 and is
    /// cut to 8, and a deck of 10 loses its last 2.
    /// </summary>
    private static ModeDeck Copy(ModeDeck deck, int slotCount)
    {
        IEnumerable<DeckSlot> slots = (deck.slots ?? []).Select(static slot => new DeckSlot
        {
            cardBaseId = slot?.cardBaseId ?? 0,
            level = slot?.level ?? 1,
        });
        return new ModeDeck
        {
            modeId = deck.modeId,
            deckNo = deck.deckNo,
            hrId = deck.hrId,
            mapColor = deck.mapColor,
            slots = [.. slots.Concat(Enumerable.Range(0, slotCount).Select(static _ => new DeckSlot())).Take(slotCount)],
        };
    }
}
