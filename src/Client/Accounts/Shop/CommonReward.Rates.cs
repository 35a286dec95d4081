using System.Globalization;
using K.HTTP;

namespace K.Utils;

// Contents of boxes, for windows that describe them.
public static partial class CommonReward
{
    /// <summary>Adds a box to the list, unless the list has a box of the same kind already. Other rewards are ignored.</summary>
    /// <param name="set">
    /// The kinds of boxes in the list. Two card boxes (see `IsCardBox`) are of the same kind if their best guaranteed cards have the same
    /// rarity. Every other box is a kind of its own.
    /// </param>
    public static void AddPercentReward(List<Reward> list, HashSet<string> set, REWARD_TYPE type, int id)
    {
        if (type != REWARD_TYPE.RANDOM_BOX || DB_OutGame.Instance.FindRandomBoxInfoProperty(id) is not { } box)
            return;
        int kind = id;
        if (
            IsCardBox(id)
            && DB_OutGame.Instance.FindRandomBoxCompositionProperty(id, MainSystem.userData.TopRank) is { } row
            && Array.FindLastIndex(row.CARD_COUNT, static count => count > 0) is >= 0 and int best
        )
            kind = best;
        if (set.Add(string.Create(CultureInfo.InvariantCulture, $"{box.BOX_UI_TYPE}/{kind}")))
            list.Add(new() { type = type, id = id });
    }

    /// <returns>
    /// <c>Counts</c>: cards of each rarity that are always in the box. <c>Chances</c>: chances of one more card, in ten-thousandths. Both
    /// are 0 for a rarity of which no card is unlocked at this rank. The box contains gold instead.
    /// </returns>
    public static (int[] Counts, int[] Chances) CardsIn(RandomBoxCompositionProperty content, int rank)
    {
        return (Open(content.CARD_COUNT), Open(content.BONUS_RATIO));

        int[] Open(int[] numbers) => [.. numbers.Select((number, i) => CardsInBoxes((enumCardRarity)(i + 1), rank).Any() ? number : 0)];
    }

    public static string GetGoldText(RandomBoxCompositionProperty content, int rank, int boxes = 1)
    {
        (int least, int most) = GoldIn(content, rank);
        (least, most) = (least * boxes, most * boxes);
        return least == most
            ? least.ToCommaString()
            : StringTable.GetFormat("BOX_INFO_MIN_MAX", least.ToCommaString(), most.ToCommaString());
    }

    /// <summary>
    /// The least and the most gold in a box. This includes the gold that replaces cards if none of their rarity is unlocked at this rank.
    /// </summary>
    public static (int Least, int Most) GoldIn(RandomBoxCompositionProperty content, int rank)
    {
        (int least, int most) = (content.GOLD_MIN, content.GOLD_MAX);
        for (int i = 0; i < content.CARD_COUNT.Length; i++)
        {
            enumCardRarity rarity = (enumCardRarity)(i + 1);
            if (CardsInBoxes(rarity, rank).Any())
                continue;
            int each = DB.Instance.FindCardRarityInfoProperty(rarity)?.OVERLAP_GOLD ?? 0;
            least += content.CARD_COUNT[i] * each;
            most += (content.CARD_COUNT[i] + (content.BONUS_RATIO[i] > 0 ? 1 : 0)) * each;
        }
        return (least, most);
    }

    public static IEnumerable<CardProperty> CardsInBoxes(enumCardRarity rarity, int rank) =>
        DB.Instance.cardTable.Values.Where(card =>
            card.USE_ABLE && card.CARD_RARITY == rarity && card.UNLOCK_RANK > 0 && card.UNLOCK_RANK <= rank
        );

    public static void SortPercentRewardList(List<Reward> list)
    {
        Reward[] sorted =
        [
            .. list.OrderByDescending(static reward => DB_OutGame.Instance.GetRandomBoxInfoPropertyUIType(reward.id))
                .ThenBy(static reward => reward.id),
        ];
        list.Clear();
        list.AddRange(sorted);
    }
}
