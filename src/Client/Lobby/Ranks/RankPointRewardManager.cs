/*
 * Merges the table of point rewards and the table of season rewards into one list with a single
 * step for each number of points. The first access through rewardTableList runs init, and the
 * lookups then search the sorted list by points, rank or place. Many of them rely on the ascending
 * order, because they take the first or last match. A step's type tells which lookups can find it.
 */
namespace RuneClash.Lobby;

/// <summary>The steps on the road of rank rewards, sorted by their points. The list is created when it is first needed.</summary>
public sealed class RankPointRewardManager
{
    private readonly List<RankPointRewardData> steps = [];

    private List<RankPointRewardData> rewardTableList
    {
        get
        {
            // An empty list counts as not yet created, so init runs again on each access as long
            // as the tables have no rows.
            if (steps.Count == 0)
                init();
            return steps;
        }
    }

    public void init()
    {
        steps.Clear();
        foreach (RankPointRewardProperty row in DB_OutGame.Instance.RankPointRewardTable.Values)
        {
            // Point rewards with equal points share a step, which keeps the group of the first
            // row.
            if (StepAt(row.RANK_POINT) is { } known)
                (known.rankPointDB ??= []).Add(row);
            else
                steps.Add(
                    new()
                    {
                        groupID = row.GROUP_ID,
                        rankType = enumRANK_REWARD_TYPE.Tier,
                        rankPoint = row.RANK_POINT,
                        rankPointDB = [row],
                    }
                );
        }
        foreach (RankRewardProperty row in DB.Instance.RankRewardtable.Values)
        {
            // A known step only receives the reward and keeps its type and rank. One that began
            // with a point reward thus stays a Tier step with rank 0, whatever the row says.
            if (StepAt(row.RANK_POINT) is { } known)
                known.rankRewardDB = row;
            else
                steps.Add(
                    new()
                    {
                        rankPoint = row.RANK_POINT,
                        rankType = row.RANK_TYPE,
                        rankPointDB = null,
                        rankRewardDB = row,
                        rank = row.RANK_VALUE,
                    }
                );
        }
        // Sort does not keep the order of equal elements, but StepAt has prevented two steps with
        // the same points, so the result is definite.
        steps.Sort(static (a, b) => a.rankPoint.CompareTo(b.rankPoint));
    }

    /// <summary>
    /// Returns the list itself, not a copy. A later init clears and refills it for whoever still
    /// holds it.
    /// </summary>
    public List<RankPointRewardData> getRankPointRewardList() => rewardTableList;

    /// <summary>
    /// Gives null outside the list, so callers here can pass an index that is one too far or
    /// negative.
    /// </summary>
    public RankPointRewardData? getRankPointRewardData(int index) =>
        index >= 0 && index < rewardTableList.Count ? rewardTableList[index] : null;

    /// <summary>The first step that needs points.</summary>
    public RankPointRewardData? getFirstRankPointRewardData() => getRankPointRewardData(1);

    /// <summary>The first step above these points, or null.</summary>
    public RankPointRewardData? getCurRankPointRewardData(int point) => rewardTableList.Find(step => step.rankPoint > point);

    /// <summary>
    /// The step before the first one above these points. With steps at 0, 100 and 200, 150 finds
    /// index 2 and returns the step at 100. From 200 on, no step is above, and the result is null.
    /// </summary>
    public RankPointRewardData? getPrevRankPointRewardData(int point) =>
        getRankPointRewardData(rewardTableList.FindIndex(step => step.rankPoint > point) - 1);

    /// <summary>
    /// The step after the one whose reward was taken last. <paramref name="point"/> are the points of that reward, or 0 if none was taken.
    /// </summary>
    public RankPointRewardData? getNextRankPointRewardData(int point) =>
        getRankPointRewardData(
            OrFirst(rewardTableList.FindIndex(step => step.rankType == enumRANK_REWARD_TYPE.Tier && step.rankPoint >= point)) + 1
        );

    // The methods from here to getRankPointByRewardIndex return the index of a step. 0 is the first step, or means that no step was found.
    public int getLastTierIndex() => OrFirst(rewardTableList.FindLastIndex(static step => step.rankType == enumRANK_REWARD_TYPE.Tier));

    public int getLastRankIndex() => OrFirst(rewardTableList.FindLastIndex(static step => step.rankType == enumRANK_REWARD_TYPE.Rank));

    public int getFistRankDataIndex() => OrFirst(rewardTableList.FindIndex(static step => step.rankType == enumRANK_REWARD_TYPE.Rank));

    /// <summary>
    /// If the steps hold the places 100, 50 and 10 in this order, ranking 30 gives the step with
    /// 50, the last that still includes it.
    /// </summary>
    public int getRankDataIndex(int ranking) =>
        OrFirst(rewardTableList.FindLastIndex(step => step.rankType == enumRANK_REWARD_TYPE.Rank && step.rank >= ranking));

    /// <summary>
    /// Compares the rank in the season reward, because the step's own rank stays 0 if the step
    /// began with a point reward.
    /// </summary>
    public int getTierDataIndex(int rankId) =>
        OrFirst(rewardTableList.FindIndex(step => step.rankType == enumRANK_REWARD_TYPE.Tier && step.rankRewardDB?.RANK_VALUE == rankId));

    public int getRankPointByRewardIndex(int point) =>
        OrFirst(
            rewardTableList.FindIndex(step =>
                step is { rankType: enumRANK_REWARD_TYPE.Tier, rankPointDB: [{ } first, ..] } && first.RANK_POINT > point
            )
        );

    public int getRankToPoint(int rank) =>
        rewardTableList.Find(step => step.rankType != enumRANK_REWARD_TYPE.Rank && step.rank == rank)?.rankPoint ?? 0;

    /// <summary>
    /// True as long as a Tier step with a season reward lies at or above these points. If the last
    /// one is at 3000, 3000 gives true and 3001 false.
    /// </summary>
    public bool isTierLastRank(int point) =>
        rewardTableList.Exists(step =>
            step is { rankType: enumRANK_REWARD_TYPE.Tier, rankRewardDB: { } reward } && reward.RANK_POINT >= point
        );

    /// <summary>
    /// Takes points and returns the RANK_VALUE of the highest Rank step that they reach, or 0 if
    /// they reach none.
    /// </summary>
    public int getRankPointByRank(int point) =>
        rewardTableList
            .FindLast(step => step is { rankType: enumRANK_REWARD_TYPE.Rank, rankRewardDB: { } reward } && reward.RANK_POINT <= point)
            ?.rankRewardDB!.RANK_VALUE
        ?? 0;

    private static int OrFirst(int index) => int.Max(index, 0);

    /// <summary>
    /// Searches steps directly. Going through rewardTableList would call init again while the list
    /// is still empty, without end.
    /// </summary>
    private RankPointRewardData? StepAt(int point) => steps.Find(step => step.rankPoint == point);
}
