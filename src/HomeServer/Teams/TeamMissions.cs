using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// The team missions. Each week the members of a team work on one together. If they reach enough points, all members who contributed get a
/// reward, which depends on the points.
/// </summary>
internal static class TeamMissions
{
    private const int MissionsKept = 3;
    private const int RewardsKept = 200;

    public static TeamMissionSchedule Season(long now) => Schedule(WeekOf(now));

    /// <summary>
    /// The missions of a year, beginning with last week. The client gets them only at sign-in, and may then run for that long. If the
    /// team's last mission is older, it comes first, because its reward can still be taken.
    /// </summary>
    public static IEnumerable<TeamMissionSchedule> Seasons(long now, TeamState? team)
    {
        IEnumerable<int> weeks = Enumerable.Range(WeekOf(now) - 1, Days.InYear / Days.InWeek);
        return (team is { mission.prevSeasonId: > 0 and int last } ? weeks.Prepend(last).Distinct() : weeks).Select(Schedule);
    }

    /// <summary>
    /// Begins the mission of the current week, or continues it if a wrong clock has moved the team to another week in between.
    /// </summary>
    public static void Update(AccountStore accounts, TeamState team, long now)
    {
        int week = WeekOf(now);
        TeamMission old = team.mission;
        PastMission? known = team.missions.Find(past => past.mission.seasonId == week);
        bool isBack = week < old.seasonId;
        // if a wrong clock goes back to a week of which nothing is known, the current mission goes on
        if (old.seasonId == week || (isBack && known == null))
            return;
        accounts.Teams.Change(team.id);
        if (!isBack)
            team.team.members.ForEach(member => MailReward(accounts, team, member.uid, now));
        else
            // The clock has gone back, so rewards for this week or later ones were mailed too early. Take them back. They can be earned
            // when these weeks are over.
            team.rewarded.RemoveAll(paid => paid.week >= week && paid.letter > 0 && TakeBack(accounts, paid));
        team.missions.RemoveAll(past => past.mission.seasonId == week || past.mission.seasonId == old.seasonId);
        team.missions.Add(
            new PastMission
            {
                mission = old,
                members =
                [
                    .. team.team.members.Select(static member => new PastMission.Share
                    {
                        uid = member.uid,
                        points = member.contributionPoint,
                        week = member.missionSeasonId,
                        before = member.prevContributionPoint,
                        weekBefore = member.prevMissionSeasonId,
                    }),
                ],
            }
        );
        if (team.missions.Count > MissionsKept)
            team.missions.RemoveAt(0);

        team.mission = known?.mission ?? new TeamMission { id = team.id, seasonId = week };
        if (!isBack)
        {
            team.mission.prevSeasonId = old.seasonId;
            team.mission.prevTotalCount = TotalOf(old);
        }
        foreach (TeamMember member in team.team.members)
        {
            PastMission.Share? share = known?.members.Find(share => share.uid == member.uid);
            member.prevMissionSeasonId = isBack ? share?.weekBefore ?? 0 : member.missionSeasonId;
            member.prevContributionPoint = isBack ? share?.before ?? 0 : member.contributionPoint;
            member.missionSeasonId = week;
            member.contributionPoint = share?.points ?? 0;
        }
    }

    /// <summary>
    /// Removes the letter with a reward from the member's mail. Returns false if it isn't there any more, because he has opened it or it
    /// was too old.
    /// </summary>
    private static bool TakeBack(AccountStore accounts, PaidMission paid) =>
        accounts.Change(paid.uid)?.mail.RemoveAll(letter => letter.sn == paid.letter) > 0;

    public static void Count(
        AccountStore accounts,
        TeamState team,
        long uid,
        enumTeamMission what,
        enumCardColor color,
        int times,
        long now
    )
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
        // a card of several colours counts for the first of them in this order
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

    /// <summary>The reward that a member can take for the last mission; null = none.</summary>
    public static TeamMissionTierProperty? FindReward(TeamState team, long uid)
    {
        TeamMission mission = team.mission;
        if (
            team.Find(uid) is not { prevContributionPoint: > 0 } member
            || member.prevMissionSeasonId != mission.prevSeasonId
            || IsPaid(team, member)
        )
            return null;
        return DB
            .Instance.FindTeamMissionTierProperty(Schedule(mission.prevSeasonId).teamMissionTierTableGroupId)
            .Where(tier => tier.MISSION_POINT <= mission.prevTotalCount)
            .MaxBy(static tier => tier.MISSION_TIER);
    }

    /// <summary>Sends the reward by mail that a member has not taken and now can't take any more.</summary>
    public static void MailReward(AccountStore accounts, TeamState team, long uid, long now)
    {
        if (FindReward(team, uid) is not { } tier || accounts.Change(uid) is not { } account)
            return;
        Note(team, uid, Mailbox.Post(account, now, Mailbox.Team, tier.REWARD_TYPE, tier.REWARD_VALUE, tier.REWARD_COUNT).sn);
    }

    public static void NoteReward(TeamState team, long uid, long now)
    {
        team.Find(uid)!.missionRewardTimestamp = (int)now;
        Note(team, uid);
    }

    private static void Note(TeamState team, long uid, long letter = 0)
    {
        team.rewarded.Add(
            new PaidMission
            {
                uid = uid,
                week = team.mission.prevSeasonId,
                letter = letter,
            }
        );
        if (team.rewarded.Count > RewardsKept)
            team.rewarded.RemoveAt(0);
    }

    /// <summary>
    /// Whether the member has received his reward for the last mission. Older versions of the server stored only the time of the reward.
    /// </summary>
    private static bool IsPaid(TeamState team, TeamMember member)
    {
        TeamMissionSchedule week = Schedule(team.mission.seasonId);
        return team.rewarded.Exists(paid => paid.uid == member.uid && paid.week == team.mission.prevSeasonId)
            || (member.missionRewardTimestamp >= week.startTimestamp && member.missionRewardTimestamp < week.endTimestamp);
    }

    private static int TotalOf(TeamMission mission) =>
        mission.white + mission.blue + mission.black + mission.red + mission.green + mission.guardian;

    private static int WeekOf(long now) => (int)Days.WeekOf(now);

    private static TeamMissionSchedule Schedule(int week)
    {
        TeamMissionProperty[] all = ServerTables.Rewards.TeamMissions;
        TeamMissionProperty mission = all[((week % all.Length) + all.Length) % all.Length]; // also for negative weeks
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
