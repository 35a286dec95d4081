namespace RuneClash.Lobby;

/// <summary>A step on the road of rank rewards, the list of all rewards for rank points and for the end of a season.</summary>
public sealed class RankPointRewardData
{
    public int groupID;
    public int rankPoint;
    public int rank;
    public enumRANK_REWARD_TYPE rankType;

    /// <summary>null if the step has only a reward at the end of the season.</summary>
    public List<RankPointRewardProperty>? rankPointDB = [];

    public TierRankProperty? tierDB;
    public RankRewardProperty? rankRewardDB;
}
