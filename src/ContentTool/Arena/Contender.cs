using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>One side of a battle between two AI players: a deck, and how well it is played.</summary>
public sealed record Contender(CardDeck Deck, enumDifficulty Difficulty, string JudgeFile)
{
    public const int DeckSize = 7;
    private const int FewestCreatures = 4;

    /// <summary>Somebody who plays cards beside the AI player, or in his place.</summary>
    public Func<GameMain, enumTeam, IHand>? Hand { get; init; }

    /// <summary>False when the hand plays alone.</summary>
    public bool HasAi { get; init; } = true;

    public int HeraldId => Deck.hr!.cardBaseId;

    /// <summary>The deck that the tables give an AI opponent with this Herald.</summary>
    /// <param name="level">Of all his cards, his Herald and his towers; 0 leaves them as the tables have them.</param>
    public static Contender FromTraining(int heraldId, enumDifficulty difficulty, int level = 0)
    {
        AI_INFO_TRAINING row =
            AiDuel.RowOf(heraldId, difficulty) ?? throw new ArgumentException($"No AI deck for Herald {heraldId} at {difficulty}.");
        CardDeck deck = AiDuel.DeckOf(row);
        if (level > 0)
            (deck.cards, deck.hr!.level) = ([.. deck.cards.Select(card => new Card(card.cardBaseId, level))], level);
        return new Contender(deck, difficulty, row.JUDGE_BT);
    }

    /// <summary>Somebody new, with the deck that a Herald brings along.</summary>
    public static Contender Beginning(int heraldId, int level, Func<GameMain, enumTeam, IHand> hand)
    {
        Card[] cards = Array.ConvertAll(
            DB.Instance.DeckDefaultTable.Values.First(row => row.HR_ID == heraldId).CARD_ID_LIST,
            id => new Card(id, level)
        );
        return new Contender(AiDuel.NewDeck(heraldId, cards, level), enumDifficulty.EASY, "") { HasAi = false, Hand = hand };
    }

    /// <summary>Any deck that a player could build, with enough creatures to fight at all.</summary>
    /// <param name="with">A card that must be in it.</param>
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
            if (
                (with == 0 || pool.Take(DeckSize).Any(card => card.CARD_ID == with))
                && pool.Take(DeckSize).Count(card => card.CARD_TYPE == enumCardType.CREATURE) >= FewestCreatures
            )
                return new Contender(
                    AiDuel.NewDeck(heraldId, [.. pool.Take(DeckSize).Select(card => new Card(card.CARD_ID, level))], level),
                    difficulty,
                    "judge_hard"
                );
        }
    }

    /// <summary>Every card shares a colour with the Herald or has none.</summary>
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
