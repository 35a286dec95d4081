using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>One side of a simulated battle: its deck, and who plays it.</summary>
/// <param name="JudgeFile">The judge tree in <c>content/trees/</c>, with which an AI player chooses its cards.</param>
public sealed record Contender(CardDeck Deck, enumDifficulty Difficulty, string JudgeFile)
{
    public const int DeckSize = 7;
    private const int FewestCreatures = 4;

    /// <summary>
    /// Creates the player (<see cref="IHand"/>) that plays beside the AI player or instead of it. null = there is no such player.
    /// </summary>
    public Func<GameMain, enumTeam, IHand>? Hand { get; init; }

    /// <summary>Whether an AI player plays, alone or beside <see cref="Hand"/>.</summary>
    public bool HasAi { get; init; } = true;

    public int HeraldId => Deck.hr!.cardBaseId;

    /// <summary>The deck that the tables give an AI opponent with this Herald.</summary>
    /// <param name="level">Level of all cards, the Herald and the towers. 0 keeps the levels of the table.</param>
    public static Contender FromTraining(int heraldId, enumDifficulty difficulty, int level = 0)
    {
        AI_INFO_TRAINING row =
            AiDuel.RowOf(heraldId, difficulty) ?? throw new ArgumentException($"No AI deck for Herald {heraldId} at {difficulty}.");
        CardDeck deck = AiDuel.DeckOf(row);
        if (level > 0)
        {
            deck.cards = [.. deck.cards.Select(card => new Card(card.cardBaseId, level))];
            deck.hr!.level = level;
        }
        return new Contender(deck, difficulty, row.JUDGE_BT);
    }

    /// <summary>The starting deck of a Herald, without an AI player. <paramref name="hand"/> becomes <see cref="Hand"/>.</summary>
    public static Contender Beginning(int heraldId, int level, Func<GameMain, enumTeam, IHand> hand)
    {
        Card[] cards = Array.ConvertAll(
            DB.Instance.DeckDefaultTable.Values.First(row => row.HR_ID == heraldId).CARD_ID_LIST,
            id => new Card(id, level)
        );
        return new Contender(AiDuel.NewDeck(heraldId, cards, level), enumDifficulty.EASY, "") { HasAi = false, Hand = hand };
    }

    /// <summary>An AI player with a random deck that a player could build. It has enough creatures to fight.</summary>
    /// <param name="with">Id of a card that must be in the deck, or 0.</param>
    public static Contender Random(
        int heraldId,
        System.Random random,
        enumDifficulty difficulty = enumDifficulty.HARD,
        int level = 1,
        int with = 0
    )
    {
        CardProperty[] pool = LegalCards(heraldId).ToArray();
        while (true)
        {
            random.Shuffle(pool);
            CardProperty[] chosen = [.. pool.Take(DeckSize)];
            bool hasCard = with == 0 || Array.Exists(chosen, card => card.CARD_ID == with);
            if (hasCard && chosen.Count(static card => card.CARD_TYPE == enumCardType.CREATURE) >= FewestCreatures)
            {
                Card[] cards = Array.ConvertAll(chosen, card => new Card(card.CARD_ID, level));
                return new Contender(AiDuel.NewDeck(heraldId, cards, level), difficulty, "judge_hard");
            }
        }
    }

    /// <summary>The cards that a deck with this Herald can contain. They share a colour with him or have none.</summary>
    public static IEnumerable<CardProperty> LegalCards(int heraldId)
    {
        enumCardColor color = DB.Instance.FindCardProperty(heraldId)!.CARD_COLOR;
        return DB.Instance.CardTable.Values.Where(card =>
            card.USEABLE != 0 && card.CARD_TYPE != enumCardType.HERALD && (card.CARD_COLOR == 0 || (card.CARD_COLOR & color) != 0)
        );
    }

    public static int[] HeraldIds() => DB.Instance.FindAllHRBaseCardList().Select(card => card.CARD_ID).ToArray();

    public PlayerList.Player ToPlayer(enumTeam team) => AiDuel.ToPlayer(Deck, team);
}
