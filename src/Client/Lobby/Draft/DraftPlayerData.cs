using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// The deck of a player in the draft window. Whenever a player chooses a pair of cards, both players get one card of it. `ShowCards` come
/// from the choices of the player on the left. `HideCards` come from those of the player on the right. They lie face down, except in a
/// replay.
/// </summary>
public sealed class DraftPlayerData
{
    public const int HalfDeck = 4;

    public long uid { get; private set; }

    /// <summary>null until both players have chosen their Heralds.</summary>
    public Card? Herald { get; private set; }

    /// <summary>0 until both players have chosen their Heralds.</summary>
    public int HrId => Herald?.cardBaseId ?? 0;

    public List<Card> ShowCards { get; } = [];

    public List<Card> HideCards { get; } = [];

    public void SetUid(long id) => uid = id;

    /// <param name="skin">0 means the Herald's default skin.</param>
    public void AddHrCard(int cardId, int level, int skin) => Herald = new Card(cardId, level) { skinId = skin };

    /// <returns>The index in <see cref="ShowCards"/>, or -1 if `cardId` is 0 or the list is full.</returns>
    public int AddShowCard(int cardId, int level) => cardId == 0 ? -1 : Add(ShowCards, cardId, level);

    /// <param name="cardId">0 if the viewer doesn't know the card yet.</param>
    /// <returns>The index in <see cref="HideCards"/>, or -1 if the list is full.</returns>
    public int AddHideCard(int cardId, int level) => Add(HideCards, cardId, level);

    public void Clear()
    {
        Herald = null;
        ShowCards.Clear();
        HideCards.Clear();
    }

    private static int Add(List<Card> half, int cardId, int level)
    {
        if (half.Count >= HalfDeck)
            return -1;
        half.Add(new Card(cardId, level));
        return half.Count - 1;
    }
}
