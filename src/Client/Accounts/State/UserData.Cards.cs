using K.HTTP;

namespace RuneClash.Accounts;

// The login creates a record for each usable card, owned or not. Other replies change records, but never add one.
public sealed partial class UserData
{
    private readonly Dictionary<int, Card> cardById = [];

    /// <summary>null before the login.</summary>
    public Card[]? cards
    {
        get;
        set
        {
            field = value;
            cardById.Clear();
            foreach (Card card in value ?? [])
                cardById.TryAdd(card.cardBaseId, card);
        }
    }

    // Lists for the card screens. They contain the same records as `cards`.
    public List<Card> craftCards = [];
    public List<Card> trainingCards = [];
    public List<Card> allCards = [];
    public List<Card> allHrCards = [];
    public OrderedDictionary<int, List<Card>> CraftCards = [];
    public List<int> CraftCardsIndexs = [];

    private int HeraldLevel => HeraldLevelOf(rankID);

    public void Parse_ResponseCard(Card[]? serverCards)
    {
        foreach (Card server in serverCards ?? [])
            UpdateCard(server);
        CacheCardHrLevel();
        CacheDeckWithCards();
    }

    public void Parse_ResponseCard(Card? serverCard) => Parse_ResponseCard(serverCard == null ? null : [serverCard]);

    /// <returns>
    /// The change in the number of copies of each card. The state is <see cref="CardDataState.Own"/> for cards that the player did not own
    /// before, and <see cref="CardDataState.Unlock"/> for others.
    /// </returns>
    public List<Card> Parse_ResponseCardWithReturn(Card[]? server)
    {
        List<Card> changes = [];
        HashSet<int> told = [];
        foreach (Card entry in server ?? [])
        {
            if (entry == null || GetCard(entry.cardBaseId) is not { } held)
                continue;
            if (told.Add(entry.cardBaseId))
            {
                if (IsHerald(entry.cardBaseId))
                    entry.level = HeraldLevel;
                changes.Add(
                    new Card
                    {
                        cardBaseId = entry.cardBaseId,
                        level = entry.level,
                        count = entry.count - held.count,
                        state = (int)(held.state == (int)CardDataState.Own ? CardDataState.Unlock : CardDataState.Own),
                    }
                );
            }
            UpdateCard(entry);
        }
        CacheCardHrLevel();
        CacheDeckWithCards();
        return changes;
    }

    /// <returns>
    /// The Herald whose mastery points have changed, as he was before this reply. If there is none, the first Herald of the reply.
    /// </returns>
    public Card? Parse_ResponseHrMasteryWithReturn(Card[]? serverCards)
    {
        Card? before = null;
        foreach (Card server in serverCards ?? [])
        {
            // the reply may also contain other cards
            if (
                server == null
                || GetCard(server.cardBaseId) is not { } held
                || DB.Instance.FindCardProperty(server.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD }
            )
                continue;
            // of several Heralds, the one with new mastery points has fought
            if (before != null && server.masteryPoint == held.masteryPoint)
                continue;
            before = new Card
            {
                cardBaseId = held.cardBaseId,
                level = held.level,
                state = (int)CardDataState.Own,
                count = held.count,
                rewardWins = held.rewardWins,
                rewardOpens = held.rewardOpens,
                masteryPoint = held.masteryPoint,
                skinId = held.skinId,
            };
        }
        return before;
    }

    /// <summary>Unlocks the cards that the player's highest rank allows. Cards are never locked again.</summary>
    public void CacheCardState()
    {
        foreach (Card card in cards ?? [])
        {
            if (
                card.state == (int)CardDataState.Lock
                && DB.Instance.FindCardProperty(card.cardBaseId) is { } row
                && row.UNLOCK_RANK <= TopRank
            )
                card.state = (int)CardDataState.Unlock;
        }
    }

    public void CacheCardHrLevel()
    {
        int level = HeraldLevel;
        foreach (Card card in cards ?? [])
        {
            if (IsHerald(card.cardBaseId))
                card.level = level;
        }
    }

    /// <summary>Fills the lists for the card screens. Those for crafting stay empty, because no screen uses them.</summary>
    public void CacheCardDatas()
    {
        allHrCards.Clear();
        allCards.Clear();
        craftCards.Clear();
        trainingCards.Clear();
        CraftCards.Clear();
        CraftCardsIndexs.Clear();
        foreach (CardProperty row in DB.Instance.cardTable.Values)
        {
            if (!row.USE_ABLE || GetCard(row.CARD_ID) is not { } card)
                continue;
            if (row.CARD_TYPE == enumCardType.HERALD)
                allHrCards.Add(card);
            if (row.TRAINING_ABLE == 1)
                trainingCards.Add(card);
            allCards.Add(card);
        }
    }

    public void SetCardSkin(int cardBaseId, int skinId) => GetCard(cardBaseId)?.skinId = skinId;

    private static bool IsHerald(int cardBaseId) => DB.Instance.FindCardProperty(cardBaseId) is { CARD_TYPE: enumCardType.HERALD };

    private static int HeraldLevelOf(int rank) => DB.Instance.FindTierRankProperty(rank)?.HR_LEVEL ?? 1;

    private void UpdateCard(Card? server)
    {
        if (server == null || GetCard(server.cardBaseId) is not { } held)
            return;
        held.state = (int)CardDataState.Own;
        held.count = server.count;
        held.level = server.level;
        held.rewardWins = server.rewardWins;
        held.rewardOpens = server.rewardOpens;
        held.masteryPoint = server.masteryPoint;
    }

    /// <summary>Creates a record for each usable card, with the server's data for those that the player owns.</summary>
    private void MakeCards(Card[]? owned)
    {
        Dictionary<int, Card> byId = [];
        foreach (Card card in owned ?? [])
        {
            if (card != null)
                byId.TryAdd(card.cardBaseId, card);
        }
        List<Card> all = [];
        HashSet<int> taken = [];
        foreach (CardProperty row in DB.Instance.cardTable.Values)
        {
            if (!row.USE_ABLE || !taken.Add(row.CARD_BASE_ID))
                continue;
            Card card = new()
            {
                cardBaseId = row.CARD_ID,
                level = 1,
                state = (int)CardDataState.Lock,
            };
            if (byId.TryGetValue(row.CARD_ID, out Card? server))
            {
                card.state = (int)CardDataState.Own;
                card.count = server.count;
                card.level = server.level;
                card.skinId = server.skinId;
                card.rewardWins = server.rewardWins;
                card.rewardOpens = server.rewardOpens;
                card.masteryPoint = server.masteryPoint;
            }
            all.Add(card);
        }
        cards = [.. all];
    }
}
