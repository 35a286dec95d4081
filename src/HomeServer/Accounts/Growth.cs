using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Where cards and Heralds can't get any further.</summary>
internal static class Growth
{
    public static int LastMastery => ServerTables.Rewards.Masteries.Max(static grade => grade.EXP);

    /// <summary>At the last level copies have no more use.</summary>
    public static bool IsFinished(Card card) =>
        DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD } row && IsLast(row.CARD_RARITY, card.level);

    /// <summary>It has all copies that its last level takes: any more would come as a little gold.</summary>
    public static bool IsFull(Card card) =>
        IsFinished(card)
        || (
            DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD } row
            && HeldOf(card, row.CARD_RARITY) >= DB.Instance.GeMaxLevelNeedCardCount(card.cardBaseId)
        );

    public static bool IsLast(enumCardRarity rarity, int level) =>
        DB.Instance.FindCardUpgradeCostWithNextLevel(rarity, level) is not { REQ_COUNT: > 0 };

    /// <summary>What one copy too many is worth.</summary>
    public static int GoldFor(enumCardRarity rarity) => DB.Instance.FindCardRarityInfoProperty(rarity)?.OVERLAP_GOLD ?? 0;

    /// <summary>With the copies that went into its levels.</summary>
    private static int HeldOf(Card card, enumCardRarity rarity) =>
        card.count + Enumerable.Range(1, card.level).Sum(level => DB.Instance.FindCardUpgradeCostWithLevel(rarity, level)?.REQ_COUNT ?? 0);
}
