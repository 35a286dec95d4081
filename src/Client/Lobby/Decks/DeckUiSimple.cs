using K.HTTP;
using K.NetworkPackets;
using Card = K.NetworkPackets.Card;

namespace RuneClash.Lobby;

/// <summary>Shows the deck of a player in a replay, or the deck on a profile.</summary>
public sealed class DeckUiSimple : Component
{
    /// <summary>The slots, in the order in which they are shown.</summary>
    public ReplayDeckSlot?[] cards = [];

    public Table? cardsTable;

    /// <summary>Shows the deck of a player in a replay. Slots without a card are hidden.</summary>
    public void SetDeck(PlayerList.Player? player) => Fill(player?.deck?.cards, (slot, card) => slot.SetData(player!.rank, card), false);

    /// <summary>
    /// Shows the deck on a profile. Slots without a card look locked, and cards that the player of this computer doesn't own are marked.
    /// </summary>
    public void SetDeck(int rankId, SimpleDeckForUserInfo? deck) =>
        Fill(
            deck?.slots,
            (slot, card) =>
            {
                slot.SetData(rankId, new Card(card.cardBaseId, card.level));
                slot.MarkMissing();
            },
            showsLocked: true
        );

    public void SetVisible(bool isShown) => Obj.SetActive(isShown);

    /// <param name="isCardMode">false turns all cards face down.</param>
    public void SetPhase(bool isCardMode) => ForEach(slot => slot.SetPhase(isCardMode));

    private void Fill<T>(T[]? deck, Action<ReplayDeckSlot, T> set, bool showsLocked)
        where T : SimpleDeckSlot
    {
        SetVisible(deck != null);
        if (deck == null)
            return;
        for (int i = 0; i < cards.Length; i++)
        {
            if (!cards[i].IsAlive())
                continue;
            ReplayDeckSlot slot = cards[i]!;
            bool isCard = i < deck.Length && deck[i] is { cardBaseId: > 0 };
            if (isCard)
                set(slot, deck[i]);
            else
                slot.SetLock();
            slot.SetVisible(isCard || showsLocked);
        }
        cardsTable.OrNone()?.Reposition();
    }

    private void ForEach(Action<ReplayDeckSlot> act)
    {
        foreach (ReplayDeckSlot? slot in cards)
            if (slot.IsAlive())
                act(slot);
    }
}
