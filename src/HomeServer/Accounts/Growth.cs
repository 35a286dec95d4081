using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Upper limits of cards and Heralds.</summary>
internal static class Growth
{
    public static int LastMastery => ServerTables.Rewards.Masteries.Max(static grade => grade.EXP);

    /// <summary>The card has its highest level, so further copies have no use.</summary>
    public static bool IsFinished(Card card) =>
        DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD } row && IsLast(row.CARD_RARITY, card.level);

    /// <summary>
    /// The player has all copies that the card needs up to its highest level. Further ones are turned into a little gold once it has that
    /// level.
    /// </summary>
    public static bool IsFull(Card card)
    {
        if (IsFinished(card))
            return true;
        if (DB.Instance.FindCardProperty(card.cardBaseId) is not { CARD_TYPE: not enumCardType.HERALD } row)
            return false;
        return HeldOf(card, row.CARD_RARITY) >= DB.Instance.GeMaxLevelNeedCardCount(card.cardBaseId);
    }

    public static bool IsLast(enumCardRarity rarity, int level) =>
        DB.Instance.FindCardUpgradeCostWithNextLevel(rarity, level) is not { REQ_COUNT: > 0 };

    /// <summary>Gold that the player gets instead of a copy that has no use.</summary>
    public static int GoldFor(enumCardRarity rarity) => DB.Instance.FindCardRarityInfoProperty(rarity)?.OVERLAP_GOLD ?? 0;

    /// <summary>Number of copies, including those that were spent on levels.</summary>
    private static int HeldOf(Card card, enumCardRarity rarity) =>
        card.count + Enumerable.Range(1, card.level).Sum(level => DB.Instance.FindCardUpgradeCostWithLevel(rarity, level)?.REQ_COUNT ?? 0);
}
