using System.Collections.Generic;
using System.Linq;

namespace K.Logic;

/// <summary>Searches for ranks, their rewards and titles.</summary>
public partial class DB
{
    private readonly RowIndex<int, TierRankProperty> rankById = new(
        db => db.tierRankTable,
        db => db.RanksByTier().Select(row => KeyValuePair.Create(row.ID, row))
    );

    private readonly RowIndex<int, RankRewardProperty> rewardByRank = new(
        db => db.rankRewardTable,
        db =>
            db.rankRewardTable.Values.Where(row => row.RANK_TYPE == enumRANK_REWARD_TYPE.Tier)
                .Select(row => KeyValuePair.Create(row.RANK_VALUE, row))
    );

    private readonly RowIndex<int, TierTitleProperty> titleByReward = new(
        db => db.tierTitleTable,
        db => db.tierTitleTable.Values.Select(row => KeyValuePair.Create(row.REWARD_VALUE, row))
    );

    public List<TierRankProperty> GetTierRankTable() => tierRankCacheTable;

    public TierRankProperty? FindTierRankProperty(int tierRankID) => rankById.Find(this, tierRankID);

    public TierRankProperty? FindTopMostRankTable()
    {
        TierRankProperty? top = null;
        foreach (List<TierRankProperty> ranks in tierRankTable.Values)
        {
            foreach (TierRankProperty rank in ranks)
                top = top == null || rank.INDEX >= top.INDEX ? rank : top;
        }
        return top;
    }

    public int GetMaxTierRankID() => FindTopMostRankTable()?.ID ?? 0;

    /// <summary>
    /// Finds the rank for a number of points: the highest one that the points reach. The search ends at the first tier with a rank that
    /// they don't reach.
    /// </summary>
    public TierRankProperty? FindTierRankProperty_Point(int point)
    {
        TierRankProperty? result = null;
        foreach (int tierId in tierTable.Keys)
        {
            TierRankProperty? reached = null;
            bool endsHere = false;
            foreach (TierRankProperty rank in FindTierRankPropertyList(tierId) ?? [])
            {
                if (rank.REQ_POINT > point)
                    endsHere = true;
                else if (reached == null || rank.REQ_POINT >= reached.REQ_POINT)
                    reached = rank;
            }
            result = reached ?? result;
            if (endsHere)
                break;
        }
        return result;
    }

    public TierRankProperty? FindNextTierRankProperty_Point(int point)
    {
        foreach (int tierId in tierTable.Keys)
        {
            TierRankProperty? next = null;
            foreach (TierRankProperty rank in FindTierRankPropertyList(tierId) ?? [])
            {
                if (rank.REQ_POINT > point && (next == null || rank.REQ_POINT < next.REQ_POINT))
                    next = rank;
            }
            if (next is not null)
                return next;
        }
        return null;
    }

    public RankRewardProperty? FindRankRewardPropertyByRank(int rankId) => rewardByRank.Find(this, rankId);

    public RankRewardProperty? FindRankRewardPropertyLastRankType() =>
        rankRewardTable.Values.Where(row => row.RANK_TYPE == enumRANK_REWARD_TYPE.Rank).MaxBy(row => row.NUM);

    public int FindRankRewardPropertyLastGrade() => FindRankRewardPropertyLastRankType()?.RANK_VALUE ?? 0;

    /// <summary>
    /// The player's season reward. If there is a reward for <paramref name="grade"/>, his place in the ranking, he gets that one. Otherwise
    /// it depends on his rank. If the table has no rewards for places at all, the result is null.
    /// </summary>
    public RankRewardProperty? GetCurrentRankRewardTable(int grade, int rankId)
    {
        List<RankRewardProperty> places = [.. rankRewardTable.Values.Where(row => row.RANK_TYPE == enumRANK_REWARD_TYPE.Rank)];
        if (places.Count == 0)
            return null;
        return grade != 0 && places[^1].RANK_VALUE >= grade
            ? places.Find(row => row.RANK_VALUE >= grade)
            : FindRankRewardPropertyByRank(rankId);
    }

    public TierTitleProperty? FindTierTitleDataByRewardValue(int value) => titleByReward.Find(this, value);

    /// <summary>Returns true if a player gets a title when his points rise from <paramref name="min"/> to <paramref name="max"/>.</summary>
    public bool IsTierTitleDataExist(int min, int max) =>
        tierTitleTable.Values.Any(row => min < row.UNLOCK_RANK_POINT && row.UNLOCK_RANK_POINT <= max);

    /// <summary>
    /// The highest title that the points reach. If <paramref name="rankId"/> is not 0, titles of higher ranks are left out. Not each rank
    /// has a title of its own, so a player keeps the one of a lower rank until he reaches the next.
    /// </summary>
    public TierTitleProperty? FindTierTitleDataForDeco(int point, int rankId)
    {
        int? highest = FindTierRankProperty(rankId)?.INDEX;
        TierTitleProperty? result = null;
        foreach (TierTitleProperty title in tierTitleTable.Values)
        {
            bool reached = title.UNLOCK_RANK_POINT <= point && (result == null || title.UNLOCK_RANK_POINT >= result.UNLOCK_RANK_POINT);
            if (reached && (rankId == 0 || FindTierRankProperty_Point(title.UNLOCK_RANK_POINT)?.INDEX <= highest))
                result = title;
        }
        return result;
    }

    private IEnumerable<TierRankProperty> RanksByTier() => tierTable.Keys.SelectMany(tierId => FindTierRankPropertyList(tierId) ?? []);
}
