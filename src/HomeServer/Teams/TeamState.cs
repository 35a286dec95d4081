using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>All that a team owns, as it is stored.</summary>
public sealed class TeamState
{
    /// <summary>The team as clients see it. What it says of members is brought up to date before it goes out.</summary>
    public Team team = new();

    public TeamMission mission = new();

    /// <summary>Those of the last weeks, and who took his share of which.</summary>
    public List<PastMission> missions = [];
    public List<PaidMission> rewarded = [];
    public List<TeamJoinUser> requests = [];
    public List<CardExchange> exchanges = [];
    public TeamCardShopGroup shop = new();

    /// <summary>Who may come in without asking, and words that open the door for whoever brings them. The newest last.</summary>
    public List<long> invited = [];
    public List<string> tokens = [];

    public long id => team.id;

    public TeamMember? Find(long uid) => team.members.Find(member => member.uid == uid);

    public bool IsGrade(long uid, params int[] clearances) => Find(uid) is { } member && clearances.Contains(member.clearance);
}

public sealed class PastMission
{
    public TeamMission mission = new();
    public List<Share> members = [];

    public sealed class Share
    {
        public long uid;
        public int points;
        public int week;
        public int before;
        public int weekBefore;
    }
}

public sealed class PaidMission
{
    public long uid;
    public int week;

    /// <summary>That brought it; 0 = he took it himself.</summary>
    public long letter;
}
