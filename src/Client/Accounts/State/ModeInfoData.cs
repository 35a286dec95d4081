using K.HTTP;

namespace RuneClash.Accounts;

/// <summary>An event of the arena with its rows in the tables.</summary>
public sealed class ModeInfoData
{
    public ModeInfo? m_Info;
    public ModeConfigProperty? m_Table;
    public List<ModeRewardProperty> m_RewardTable = [];

    /// <summary>Server time when the reply came.</summary>
    public long serverTime;

    /// <summary>Client time when the reply came, by <see cref="Clock.UnscaledNow"/>.</summary>
    public long recvTime;

    /// <summary>The event is open now, and the player takes part in it.</summary>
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
