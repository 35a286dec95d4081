using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>What the viewer knows of one player's deck while it is drafted: four cards he has seen, four that the other side chose.</summary>
public sealed class DraftPlayerData
{
    public const int HalfDeck = 4;

    public long uid { get; private set; }

    /// <summary>None before he is chosen.</summary>
    public Card? Herald { get; private set; }

    /// <summary>0 = none yet.</summary>
    public int HrId => Herald?.cardBaseId ?? 0;

    public List<Card> ShowCards { get; } = [];

    public List<Card> HideCards { get; } = [];

    public void SetUid(long id) => uid = id;

    /// <param name="skin">0 = his own look.</param>
    public void AddHrCard(int cardId, int level, int skin) => Herald = new Card(cardId, level) { skinId = skin };

    /// <returns>Its place among them; -1 when it is refused.</returns>
    public int AddShowCard(int cardId, int level) => cardId == 0 ? -1 : Add(ShowCards, cardId, level);

    /// <param name="cardId">0 = nobody knows it yet.</param>
    /// <returns>Its place among them; -1 when it is refused.</returns>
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
