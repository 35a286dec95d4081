using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// The deck of one player in the draft window. Each choice gives one card to each deck. The cards from the choices of the player on the
/// left follow the Herald. Those from the choices of the player on the right are at the end. Cards that the viewer doesn't know lie face
/// down.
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
