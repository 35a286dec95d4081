using K.HTTP;

namespace RuneClash.Accounts;

/// <summary>An event of the arena as the screens need it.</summary>
public sealed class ModeInfoData
{
    public ModeInfo? m_Info;
    public ModeConfigProperty? m_Table;
    public List<ModeRewardProperty> m_RewardTable = [];

    /// <summary>Of the reply, and the client's own when it came.</summary>
    public long serverTime;
    public long recvTime;

    /// <summary>Open now, and the player is in it.</summary>
    public bool IsJoin(int seasonId, long now) => m_Info is { } info && info.seasonId == seasonId && info.open <= now && now <= info.close;
}

/// <summary>How far the player is in an event of the arena.</summary>
public enum ModeSystemJoinStatus
{
    NotJoined = 0,
    Joined = 1,
    Mid_Reward = 2,
    Total_Reward = 3,
    Ended = 4,
}
