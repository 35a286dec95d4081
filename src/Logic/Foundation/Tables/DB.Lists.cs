using System.Collections.Generic;
using System.Linq;

namespace K.Logic;

/// <summary>Finders that give a new list, which then belongs to the caller.</summary>
public partial class DB
{
    /// <summary>One card for each base card that a rank unlocks.</summary>
    public List<CardProperty> FindCardPropertyListWithUnlockRank(int unlockRank)
    {
        List<CardProperty> cards = [];
        foreach (CardProperty card in cardTable.Values)
        {
            if (card.UNLOCK_RANK != unlockRank || card.CARD_TYPE == enumCardType.HERALD)
            {
                continue;
            }
            if (cards.Find(kept => kept.CARD_BASE_ID == card.CARD_BASE_ID) is { } same)
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] DB.FindCardPropertyListWithUnlockRank unlockRank({0}) : try CardId({1}) CARD_BASE_ID({2}). but CardId({3}) has same CARD_BASE_ID",
                    unlockRank, card.CARD_ID, card.CARD_BASE_ID, same.CARD_ID);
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

    /// <summary>The highest tier comes first.</summary>
    public List<TeamMissionTierProperty> FindTeamMissionTierProperty(int groupId) =>
        [.. teamMissionTierTable.Values.Where(row => row.GROUP_ID == groupId).OrderByDescending(row => row.MISSION_TIER)];

    public TeamMissionTierProperty? FindTeamMissionTierHighestProperty(int groupId) =>
        FindTeamMissionTierProperty(groupId).FirstOrDefault();

    public List<TutorialProperty> GetTutorialPropList_SortIndex() => [.. tutorialTable.Values.OrderBy(row => row.INDEX)];

    private static bool IsHeraldBaseCard(CardProperty card) =>
        card.USE_ABLE && card.CARD_TYPE == enumCardType.HERALD && card.CARD_ID == card.CARD_BASE_ID;
}
