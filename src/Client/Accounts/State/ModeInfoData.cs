using K.HTTP;

namespace RuneClash.Accounts;

/// <summary>An event of the arena with its rows in the tables.</summary>
public sealed class ModeInfoData
{
    public ModeInfo? m_Info;
    public ModeConfigProperty? m_Table;
    public List<ModeRewardProperty> m_RewardTable = [];

    /// <summary>Server time when the server sent this event.</summary>
    public long serverTime;

    /// <summary>Client time when this event was received, by <see cref="Clock.UnscaledNow"/>.</summary>
    public long recvTime;

    /// <summary>
    /// Whether the event has the id <paramref name="seasonId"/> and is open. Callers pass the id of the event that the player has joined.
    /// </summary>
    public bool IsJoin(int seasonId, long now) => m_Info is { } info && info.seasonId == seasonId && info.open <= now && now <= info.close;
}

/// <summary>
/// How far the player is in an event of the arena. He plays it in runs. A run ends after a certain number of wins or losses, or with the
/// event.
/// </summary>
public enum ModeSystemJoinStatus
{
    NotJoined = 0,
    Joined = 1,

    /// <summary>The player can take a bonus for his number of wins. His run may be over already.</summary>
    Mid_Reward = 2,

    /// <summary>The run is over, and the final reward was not taken yet.</summary>
    Total_Reward = 3,

    /// <summary>The final reward was taken.</summary>
    Ended = 4,
}
