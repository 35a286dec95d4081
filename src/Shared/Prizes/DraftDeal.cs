using K.NetworkPackets;
using Random = System.Random;

namespace RuneClash.Shared;

/// <summary>
/// What lies on the table where two players make each other's decks, and how the computer's players choose from it. Each deck is built
/// from cards of its own, so that no card comes to it twice.
/// </summary>
public sealed class DraftDeal
{
    public const int HeraldsOffered = 3;
    public const int Selections = 4;
    public const int Sets = 2;

    /// <summary>Without creatures nobody can fight: they are all that these selections offer, for oneself and for the other.</summary>
    private const int CreaturesForOwn = 3;
    private const int CreaturesForOther = 2;

    /// <summary>What a card should cost on average, how much each mana beyond it counts, and how much whims do.</summary>
    private const double GoodCost = 3;
    private const double PerMana = 0.015;
    private const double Whim = 1;

    private readonly Random random;
    private readonly int level;
    private readonly DraftSelectCardInfo[][][] offers = [new DraftSelectCardInfo[Selections][], new DraftSelectCardInfo[Selections][]];

    /// <param name="level">Of all cards.</param>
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

    /// <summary>What players choose for themselves fits their Heralds, as far as there are such cards; what they give each other may be anything.</summary>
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
                    (set.opponentCardId, set.opponentCardLevel) = (
                        Take(decks[1 - side], selection < CreaturesForOther, colors[1 - side]),
                        level
                    );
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

    /// <summary>For each side.</summary>
    public int[][] Heralds { get; }

    public DraftSelectCardInfo[] OfferOf(int side, int selection) => offers[side][selection];

    /// <summary>As people do: the better card for oneself, the worse one for the other, and sometimes just what one likes.</summary>
    /// <param name="own">Cards of the own deck that are known.</param>
    public static int Choose(DraftSelectCardInfo[] offer, IReadOnlyCollection<int> own, Random random)
    {
        double[] worth =
        [
            .. offer.Select(set => WorthOf(set.myCardId, own) - (WorthOf(set.opponentCardId, []) / 2) + (random.NextDouble() * Whim)),
        ];
        return Array.IndexOf(worth, worth.Max());
    }

    /// <summary>A deck wants cheap cards as well as dear ones.</summary>
    private static double WorthOf(int card, IReadOnlyCollection<int> deck)
    {
        double average = deck.Append(card).Average(static id => DB.Instance.FindCardProperty(id)?.COST ?? 0);
        return -Math.Abs(average - GoodCost) * PerMana;
    }
}
