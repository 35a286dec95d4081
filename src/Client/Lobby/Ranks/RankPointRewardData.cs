namespace RuneClash.Lobby;

/// <summary>One step on the road of ranks.</summary>
public sealed class RankPointRewardData
{
    public int groupID;
    public int rankPoint;
    public int rank;
    public enumRANK_REWARD_TYPE rankType;

    /// <summary>None for a step that only the end of the season rewards.</summary>
    public List<RankPointRewardProperty>? rankPointDB = [];

    public TierRankProperty? tierDB;
    public RankRewardProperty? rankRewardDB;
}
