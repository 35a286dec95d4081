using K.NetworkPackets;
using Random = System.Random;

namespace RuneClash.Shared;

/// <summary>
/// Deals the Heralds and cards for the draft before an arena battle, and chooses cards for AI players and for players whose time has run
/// out. In each selection a player takes one of two sets. A set consists of a card for his own deck and a card for the opponent's deck.
/// Each deck gets its cards from a pile of its own, so that it contains no card twice.
/// </summary>
public sealed class DraftDeal
{
    public const int HeraldsOffered = 3;
    public const int Selections = 4;
    public const int Sets = 2;

    /// <summary>
    /// Number of selections at the beginning that offer only creatures for the player's own deck. The others offer none. So each deck gets
    /// creatures, whatever the players choose.
    /// </summary>
    private const int CreaturesForOwn = 3;

    /// <summary>Number of selections at the beginning that give only creatures to the opponent. The others give him none.</summary>
    private const int CreaturesForOther = 2;

    /// <summary>Average mana cost that the AI wants for its deck.</summary>
    private const double GoodCost = 3;

    /// <summary>How much a card loses in value for each mana by which the average differs from <see cref="GoodCost"/>.</summary>
    private const double PerMana = 0.015;

    /// <summary>
    /// Highest random value that is added to the worth of a set. The worths differ by much less, so the AI chooses mostly at random.
    /// </summary>
    private const double Whim = 1;

    private readonly Random random;
    private readonly int level;
    private readonly DraftSelectCardInfo[][][] offers = [new DraftSelectCardInfo[Selections][], new DraftSelectCardInfo[Selections][]];

    /// <param name="level">Level of all cards.</param>
    public DraftDeal(Random random, int level)
    {
        (this.random, this.level) = (random, level);
        int[] heralds = [.. DB.Instance.FindAllHRBaseCardList().Select(static card => card.CARD_ID)];
        Heralds = [Draw(), Draw()];

        int[] Draw()
        {
            random.Shuffle(heralds);
            return heralds[..HeraldsOffered];
        }
    }

    /// <summary>
    /// Deals the offers of all selections. Cards match the colour of the Herald in whose deck they will be, as far as there are such cards.
    /// Those that players choose for themselves are dealt first.
    /// </summary>
    public void DealCards(int first, int second)
    {
        List<CardProperty>[] decks = [Shuffle(), Shuffle()];
        enumCardColor[] colors = [.. new[] { first, second }.Select(static herald => DB.Instance.FindCardProperty(herald)!.CARD_COLOR)];
        for (int selection = 0; selection < Selections; selection++)
        {
            for (int side = 0; side < offers.Length; side++)
                offers[side][selection] =
                [
                    .. Enumerable
                        .Range(0, Sets)
                        .Select(_ => new DraftSelectCardInfo
                        {
                            myCardId = Take(decks[side], selection < CreaturesForOwn, colors[side]),
                            myCardLevel = level,
                        }),
                ];
        }
        for (int selection = 0; selection < Selections; selection++)
        {
            for (int side = 0; side < offers.Length; side++)
            {
                foreach (DraftSelectCardInfo set in offers[side][selection])
                {
                    set.opponentCardId = Take(decks[1 - side], selection < CreaturesForOther, colors[1 - side]);
                    set.opponentCardLevel = level;
                }
            }
        }

        List<CardProperty> Shuffle()
        {
            CardProperty[] cards =
            [
                .. DB.Instance.CardTable.Values.Where(static card =>
                    card.USE_ABLE && card.CARD_TYPE != enumCardType.HERALD && card.UNLOCK_RANK > 0
                ),
            ];
            random.Shuffle(cards);
            return [.. cards];
        }

        static int Take(List<CardProperty> deck, bool isCreature, enumCardColor color)
        {
            CardProperty card = deck.Where(card => card.CARD_TYPE == enumCardType.CREATURE == isCreature)
                .MaxBy(card => (card.CARD_COLOR & color) != 0)!;
            deck.Remove(card);
            return card.CARD_ID;
        }
    }

    /// <summary>The Heralds from which each side can choose.</summary>
    public int[][] Heralds { get; }

    public DraftSelectCardInfo[] OfferOf(int side, int selection) => offers[side][selection];

    /// <summary>
    /// Chooses one of the offered sets for a player. A set is worth more if its first card suits his deck and the second one, which the
    /// opponent gets, costs much more or less than <see cref="GoodCost"/>. <see cref="Whim"/> has more influence than that.
    /// </summary>
    /// <param name="own">Cards that he has chosen so far.</param>
    public static int Choose(DraftSelectCardInfo[] offer, IReadOnlyCollection<int> own, Random random)
    {
        double[] worth = [.. offer.Select(WorthOfSet)];
        return Array.IndexOf(worth, worth.Max());

        double WorthOfSet(DraftSelectCardInfo set) =>
            WorthOf(set.myCardId, own) - (WorthOf(set.opponentCardId, []) / 2) + (random.NextDouble() * Whim);
    }

    /// <summary>A card is worth more if it brings the average cost of the deck closer to <see cref="GoodCost"/>.</summary>
    private static double WorthOf(int card, IReadOnlyCollection<int> deck)
    {
        double average = deck.Append(card).Average(static id => DB.Instance.FindCardProperty(id)?.COST ?? 0);
        return -Math.Abs(average - GoodCost) * PerMana;
    }
}
