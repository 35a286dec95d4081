using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Where cards and Heralds can't get any further.</summary>
internal static class Growth
{
    public static int LastMastery => ServerTables.Rewards.Masteries.Max(static grade => grade.EXP);

    /// <summary>At the last level copies have no more use.</summary>
    public static bool IsFinished(Card card) => DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD } row && IsLast(row.CARD_RARITY, card.level);

    public static bool IsLast(enumCardRarity rarity, int level) => DB.Instance.FindCardUpgradeCostWithNextLevel(rarity, level) is not { REQ_COUNT: > 0 };

    /// <summary>What one copy too many is worth.</summary>
    public static int GoldFor(enumCardRarity rarity) => DB.Instance.FindCardRarityInfoProperty(rarity)?.OVERLAP_GOLD ?? 0;
}
