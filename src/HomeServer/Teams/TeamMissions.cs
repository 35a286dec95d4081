using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Each week the members of a team count one thing together, and all who helped are rewarded for how far they came.</summary>
internal static class TeamMissions
{
    public static TeamMissionSchedule Season(long now) => Schedule(WeekOf(now));

    /// <summary>Last week's, this one's and what comes next; of a team that rested, also the one whose reward may still wait.</summary>
    public static IEnumerable<TeamMissionSchedule> Seasons(long now, TeamState? team)
    {
        IEnumerable<int> weeks = Enumerable.Range(WeekOf(now) - 1, 4);
        return (team is { mission.prevSeasonId: > 0 and int last } ? weeks.Prepend(last).Distinct() : weeks).Select(Schedule);
    }

    /// <summary>Begins the week's mission when it has not begun yet.</summary>
    public static void Update(AccountStore accounts, TeamState team, long now)
    {
        int week = WeekOf(now);
        TeamMission old = team.mission;
        if (old.seasonId >= week)
            return;
        accounts.Teams.Change(team.id);
        team.mission = new TeamMission { id = team.id, seasonId = week, prevSeasonId = old.seasonId, prevTotalCount = TotalOf(old) };
        foreach (TeamMember member in team.team.members)
        {
            (member.prevMissionSeasonId, member.prevContributionPoint) = (member.missionSeasonId, member.contributionPoint);
            (member.missionSeasonId, member.contributionPoint) = (week, 0);
        }
    }

    public static void Count(AccountStore accounts, TeamState team, long uid, enumTeamMission what, enumCardColor color, int times, long now)
    {
        Update(accounts, team, now);
        if (times <= 0 || (int)what != Season(now).missionType || team.Find(uid) is not { } member)
            return;
        accounts.Teams.Change(team.id);
        member.missionSeasonId = team.mission.seasonId;
        member.contributionPoint += times;
        if (what == enumTeamMission.GuardianAttack)
        {
            team.mission.guardian += times;
            return;
        }
        // a card of two colours counts for its first one
        if ((color & enumCardColor.WHITE) != 0)
            team.mission.white += times;
        else if ((color & enumCardColor.BLUE) != 0)
            team.mission.blue += times;
        else if ((color & enumCardColor.BLACK) != 0)
            team.mission.black += times;
        else if ((color & enumCardColor.RED) != 0)
            team.mission.red += times;
        else
            team.mission.green += times;
    }

    /// <summary>What waits for a member from the week before, or none.</summary>
    public static TeamMissionTierProperty? FindReward(TeamState team, long uid)
    {
        TeamMission mission = team.mission;
        if (team.Find(uid) is not { prevContributionPoint: > 0 } member || member.prevMissionSeasonId != mission.prevSeasonId || member.missionRewardTimestamp >= Schedule(mission.seasonId).startTimestamp)
            return null;
        return DB.Instance.FindTeamMissionTierProperty(Schedule(mission.prevSeasonId).teamMissionTierTableGroupId).Where(tier => tier.MISSION_POINT <= mission.prevTotalCount).MaxBy(static tier => tier.MISSION_TIER);
    }

    private static int TotalOf(TeamMission mission) => mission.white + mission.blue + mission.black + mission.red + mission.green + mission.guardian;

    private static int WeekOf(long now) => (int)Days.WeekOf(now);

    private static TeamMissionSchedule Schedule(int week)
    {
        TeamMissionProperty[] all = ServerTables.Rewards.TeamMissions;
        TeamMissionProperty mission = all[week % all.Length];
        return new TeamMissionSchedule
        {
            id = week,
            startTimestamp = (int)Days.StartOf(Days.MondayOf(week)),
            endTimestamp = (int)Days.StartOf(Days.MondayOf(week + 1)),
            teamMissionId = mission.TEAM_MISSION_ID,
            missionType = (int)mission.MISSION_TYPE,
            teamMissionTierTableGroupId = mission.TEAM_MISSION_TIER_TABLE_GROUP_ID,
        };
    }
}
