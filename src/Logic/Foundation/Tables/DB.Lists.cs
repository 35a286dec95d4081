/*
 * Picks rows out of the loaded tables, either all of a table or those that pass a filter. Each
 * search walks its whole table and uses no index, so it costs more on large tables. Rows keep the
 * order of the table unless they go through `Sorted`, which copies them before it sorts. The rows
 * themselves are the tables' own objects, so a change to one shows up wherever the table is read.
 */
using System.Collections.Generic;
using System.Linq;

namespace K.Logic;

/// <summary>Most of these searches return a new list, which the caller can change.</summary>
public partial class DB
{
    /// <summary>
    /// The cards that a rank unlocks, without Heralds. If several have the same base card, only the first one is returned.
    /// </summary>
    public List<CardProperty> FindCardPropertyListWithUnlockRank(int unlockRank)
    {
        List<CardProperty> cards = [];
        foreach (CardProperty card in cardTable.Values)
        {
            if (card.UNLOCK_RANK != unlockRank || card.CARD_TYPE == enumCardType.HERALD)
                continue;
            // For example, if cards 10 and 11 both have CARD_BASE_ID 10 and fit the rank, the one
            // that comes first in the table is kept and the other is logged and skipped.
            if (cards.Find(kept => kept.CARD_BASE_ID == card.CARD_BASE_ID) is { } same)
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] DB.FindCardPropertyListWithUnlockRank unlockRank({0}) : "
                        + "try CardId({1}) CARD_BASE_ID({2}). but CardId({3}) has same CARD_BASE_ID",
                    unlockRank,
                    card.CARD_ID,
                    card.CARD_BASE_ID,
                    same.CARD_ID
                );
                continue;
            }
            cards.Add(card);
        }
        return cards;
    }

    public List<EmoticonProperty> FindEmoticonPropertyToList() => [.. emoticonTable.Values];

    public List<RankRewardProperty> FindRankRewardPropertyToAllList() => [.. rankRewardTable.Values];

    public List<ModeRewardProperty> FindModeRewardPropertyByGroupId(int rewardId) =>
        [.. modeRewardTable.Values.Where(row => row.REWARD_ID == rewardId)];

    public List<ModeRewardProperty> FindModeRewardPropertyByGroupIdOnlyWinReward(int rewardId) =>
        [.. modeRewardTable.Values.Where(row => row.REWARD_ID == rewardId && row.ADDITION_REWARD_VALUE >= 1)];

    public List<CardProperty> FindAllHRBaseCardList() => [.. cardTable.Values.Where(IsHeraldBaseCard)];

    /// <summary>Sorted by tier, with the highest one first.</summary>
    public List<TeamMissionTierProperty> FindTeamMissionTierProperty(int groupId) =>
        Sorted(teamMissionTierTable.Values.Where(row => row.GROUP_ID == groupId), default(SortTeamMissionTier));

    /// <summary>
    /// Null for a group without rows, because `MaxBy` gives null for an empty sequence of objects.
    /// </summary>
    public TeamMissionTierProperty? FindTeamMissionTierHighestProperty(int groupId) =>
        teamMissionTierTable.Values.Where(row => row.GROUP_ID == groupId).MaxBy(row => row.MISSION_TIER);

    public List<TutorialProperty> GetTutorialPropList_SortIndex() => Sorted(tutorialTable.Values, default(ByTutorialIndex));

    private static List<T> Sorted<T, TComparer>(IEnumerable<T> rows, TComparer comparer)
        where TComparer : struct, IComparer<T>
    {
        // Copied because the source can be a live view of a table, which must keep its own order.
        List<T> list = [.. rows];
        QuickSort.Sort(list, comparer);
        return list;
    }

    private static bool IsHeraldBaseCard(CardProperty card) =>
        card.USE_ABLE && card.CARD_TYPE == enumCardType.HERALD && card.CARD_ID == card.CARD_BASE_ID;

    private readonly struct SortTeamMissionTier : IComparer<TeamMissionTierProperty>
    {
        /// <summary>
        /// Compares b with a, so the order is descending: tiers 1, 3, 2 become 3, 2, 1.
        /// </summary>
        public int Compare(TeamMissionTierProperty? a, TeamMissionTierProperty? b) => b!.MISSION_TIER.CompareTo(a!.MISSION_TIER);
    }

    private readonly struct ByTutorialIndex : IComparer<TutorialProperty>
    {
        public int Compare(TutorialProperty? a, TutorialProperty? b) => a!.INDEX.CompareTo(b!.INDEX);
    }
}
