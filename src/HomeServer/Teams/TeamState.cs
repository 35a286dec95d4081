using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The data of a team as stored in the database, except its chat.</summary>
public sealed class TeamState
{
    /// <summary>
    /// The team in the form that clients get. Only the copy that is sent contains the current names and ranks of the members.
    /// </summary>
    public Team team = new();

    public TeamMission mission = new();

    /// <summary>The team's last missions before the current one.</summary>
    public List<PastMission> missions = [];

    /// <summary>Rewards that members have received for missions.</summary>
    public List<PaidMission> rewarded = [];

    public List<TeamJoinUser> requests = [];
    public List<CardExchange> exchanges = [];
    public TeamCardShopGroup shop = new();

    /// <summary>User ids of invited players. They can join without a request, even if the team isn't public.</summary>
    public List<long> invited = [];

    /// <summary>Keys of invitation links, the newest last. Each lets one player join.</summary>
    public List<string> tokens = [];

    public long id => team.id;

    public TeamMember? Find(long uid) => team.members.Find(member => member.uid == uid);

    public bool IsGrade(long uid, params int[] clearances) => Find(uid) is { } member && clearances.Contains(member.clearance);
}

/// <summary>A former mission of the team, with what each member has contributed.</summary>
public sealed class PastMission
{
    public TeamMission mission = new();
    public List<Share> members = [];

    /// <summary>
    /// The points of one member when the mission ended. A <see cref="TeamMember"/> has points for two weeks: `points` are those of `week`,
    /// and `before` those of `weekBefore`.
    /// </summary>
    public sealed class Share
    {
        public long uid;
        public int points;
        public int week;
        public int before;
        public int weekBefore;
    }
}

/// <summary>A reward that a member has received for the mission of a week.</summary>
public sealed class PaidMission
{
    public long uid;
    public int week;

    /// <summary>Serial number of the letter with the reward; 0 = the member took it himself.</summary>
    public long letter;
}
