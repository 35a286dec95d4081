using System.Collections.Concurrent;
using Random = System.Random;

namespace RuneClash.Shared;

/// <summary>Opens boxes and packages, including the boxes inside packages.</summary>
public sealed class PrizeDraw(RewardTables tables, Random random)
{
    /// <summary>`BONUS_RATIO` is given in ten-thousandths.</summary>
    private const int Certain = 10000;

    /// <summary>The cards that boxes can contain, by rarity and rank.</summary>
    private readonly ConcurrentDictionary<(enumCardRarity Rarity, int Rank), int[]> opened = new();

    /// <param name="rank">The player's highest rank so far. It decides how much a box contains, and which cards.</param>
    /// <param name="led">
    /// Colours of the player's Heralds. Boxes that he wins contain only cards that he can play, unless there are none of a rarity. Bought
    /// boxes contain all colours, because the shop says that each card of a rarity is equally likely.
    /// </param>
    public List<Prize> Open(Prize prize, int rank, enumCardColor led = enumCardColor.ALL)
    {
        List<Prize> found = [];
        switch (prize.Type)
        {
            case REWARD_TYPE.RANDOM_BOX:
                for (int i = 0; i < prize.Count; i++)
                    found.AddRange(OpenBox(prize.Id, rank, led));
                break;
            case REWARD_TYPE.PACKAGE:
                foreach (ShopPackageItemProperty item in tables.ShopPackages[prize.Id])
                    found.AddRange(Open(new Prize(item.REWARD_TYPE, item.REWARD_VALUE, item.REWARD_COUNT * prize.Count), rank, led));
                break;
            default:
                found.Add(prize);
                break;
        }
        return found;
    }

    /// <summary>Chooses different cards of a rarity that are available at that rank. There are fewer when not enough exist.</summary>
    /// <param name="last">Cards that are chosen only when there are too few others.</param>
    public int[] Pick(enumCardRarity rarity, int rank, int kinds, params int[] last)
    {
        int[] open = OpenCards(rarity, rank);
        random.Shuffle(open);
        return [.. open.OrderBy(last.Contains).Take(kinds)];
    }

    /// <summary>Returns a new array, because callers shuffle it.</summary>
    private int[] OpenCards(enumCardRarity rarity, int rank) =>
        [
            .. opened.GetOrAdd(
                (rarity, rank),
                static wanted =>
                    [
                        .. DB
                            .Instance.cardTable.Values.Where(card =>
                                card.USE_ABLE
                                && card.CARD_RARITY == wanted.Rarity
                                && card.UNLOCK_RANK > 0
                                && card.UNLOCK_RANK <= wanted.Rank
                            )
                            .Select(static card => card.CARD_ID),
                    ]
            ),
        ];

    private static bool IsLed(int card, enumCardColor led) =>
        DB.Instance.FindCardProperty(card) is { } row && (row.CARD_COLOR == enumCardColor.COLORLESS || (row.CARD_COLOR & led) != 0);

    /// <summary>
    /// Uses the first row of the box for the player's rank. A row with rank 0 is for all players. If no cards of a rarity are available at
    /// the player's rank, he gets gold for them.
    /// </summary>
    private List<Prize> OpenBox(int box, int rank, enumCardColor led)
    {
        if (tables.BoxContents[box].FirstOrDefault(row => row.RANK == rank || row.RANK == 0) is not { } content)
            return [];
        int gold = random.Next(content.GOLD_MIN, content.GOLD_MAX + 1);
        List<Prize> found = [];
        int stacks = tables.Boxes[box].ITEM_DIVIDED_COUNT;
        for (enumCardRarity rarity = enumCardRarity.COMMON; rarity <= enumCardRarity.MYTHIC; rarity++, stacks = Math.Max(1, stacks / 2))
        {
            int place = (int)rarity - 1;
            bool hasBonus = random.Next(Certain) < content.BONUS_RATIO[place];
            int count = content.CARD_COUNT[place] + (hasBonus ? 1 : 0);
            if (OpenCards(rarity, rank).Length > 0)
                found.AddRange(DrawCards(rarity, count, stacks, rank, led));
            else
                gold += count * (DB.Instance.FindCardRarityInfoProperty(rarity)?.OVERLAP_GOLD ?? 0);
        }
        return [Prize.OfGold(gold), .. found];
    }

    /// <summary>Divides <paramref name="count"/> copies among at most <paramref name="stacks"/> different cards.</summary>
    private IEnumerable<Prize> DrawCards(enumCardRarity rarity, int count, int stacks, int rank, enumCardColor led)
    {
        int[] open = OpenCards(rarity, rank);
        if (led != enumCardColor.ALL && Array.FindAll(open, card => IsLed(card, led)) is { Length: > 0 } own)
            open = own;
        random.Shuffle(open);
        stacks = Math.Min(Math.Min(stacks, count), open.Length);
        for (int i = 0; i < stacks; i++)
        {
            int share = count / (stacks - i);
            count -= share;
            yield return new Prize(REWARD_TYPE.CARD, open[i], share);
        }
    }
}
