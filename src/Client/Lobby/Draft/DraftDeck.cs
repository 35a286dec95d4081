using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// A deck in the draft window. Whenever a player chooses, both decks get a card. After the Herald come the cards from the choices of the
/// player on the left. Those from the choices of the player on the right are at the end, and lie face down except in a replay.
/// </summary>
public sealed class DraftDeck : Component
{
    public ReplayDeckSlot?[] cards = [];

    public void Show(DraftPlayerData player)
    {
        for (int i = 0; i < cards.Length; i++)
        {
            if (!cards[i].IsAlive())
                continue;
            ReplayDeckSlot place = cards[i]!;
            int fromEnd = cards.Length - 1 - i;
            Card? card =
                fromEnd < player.HideCards.Count ? player.HideCards[fromEnd]
                : i == 0 ? player.Herald
                : i - 1 < player.ShowCards.Count ? player.ShowCards[i - 1]
                : null;
            bool isNew = card != null && !place.Obj.Active;
            place.SetVisible(card != null);
            if (card == null)
                continue;
            place.SetData(0, card);
            place.SetPhase(card.cardBaseId != 0);
            if (isNew)
                Motion.Jump(place.Obj);
        }
    }
}
