/*
 * Keeps the current team mission and the server's numbers for team grades, shared by the team
 * screens. `SetLimits` has to run before grades are converted, because both `ConvertTeamGrade`
 * overloads compare with or return the numbers it stores. `UpdateTeamMissionData` stores the
 * mission, and `CurTeamMission` moves it on to the next season when read, together with the
 * members' points.
 */
using K.HTTP;

namespace RuneClash.Accounts;

public enum enumTeamGrade
{
    Member = 0,
    SubMaster = 1,
    Master = 2,

    /// <summary>No grade.</summary>
    Max = 3,
}

/// <summary>Data and helpers for all team screens.</summary>
public static partial class TeamHelper
{
    private static TeamMission? teamMission;

    public static int MAX_TEAM_MEMBER_COUNT { get; private set; }

    // the numbers with which the server stores the grades of members
    public static int TEAM_CLEARANCE_REGULAR { get; private set; }

    public static int TEAM_CLEARNACE_SUBMASTER { get; private set; }

    public static int TEAM_CLEARANCE_MASTER { get; private set; }

    /// <summary>
    /// The team's mission. When its season has ended and the next one is running, reading this creates the mission of the new season, with
    /// 0 points.
    /// </summary>
    public static TeamMission? CurTeamMission
    {
        get
        {
            // Without a known schedule for the old season, or without a current one to move to,
            // the stored mission is returned unchanged.
            if (
                teamMission is { } old
                && MainSystem.userData.FindTeamMissionScheduleBySeasonId(old.seasonId) is { } season
                && !season.IsRunning()
                && MainSystem.userData.GetCurrentTeamMissionSchedule() is { } next
            )
            {
                teamMission = new()
                {
                    id = old.id,
                    seasonId = next.id,
                    prevSeasonId = old.seasonId,
                    prevTotalCount = old.GetTotalCount(),
                };
                // The old points must be saved before they are reset, as
                // `GetContributionPointBySeasonId` answers for both seasons. With 40 points in
                // season 7 and season 8 next, a member ends up with 40 for season 7 and 0 for
                // season 8. Members whose points belong to another season are left alone.
                foreach (
                    TeamMember member in (MainSystem.userData.PlayerTeam?.members ?? []).Where(member =>
                        member.missionSeasonId == old.seasonId
                    )
                )
                {
                    (member.prevMissionSeasonId, member.prevContributionPoint) = (old.seasonId, member.contributionPoint);
                    (member.missionSeasonId, member.contributionPoint) = (next.id, 0);
                }
            }
            return teamMission;
        }
    }

    public static void SetLimits(Config config)
    {
        MAX_TEAM_MEMBER_COUNT = config.team_max_members;
        TEAM_CLEARANCE_REGULAR = config.team_clearance_regular;
        TEAM_CLEARNACE_SUBMASTER = config.team_clearance_submaster;
        TEAM_CLEARANCE_MASTER = config.team_clearance_master;
    }

    /// <summary>
    /// null removes the mission, as `TeamChatManager.Forget` does when the account changes.
    /// </summary>
    public static void UpdateTeamMissionData(TeamMission? mission) => teamMission = mission;

    /// <summary>
    /// A number that matches none of the three gives `Max`, which means no grade.
    /// </summary>
    public static enumTeamGrade ConvertTeamGrade(int clearance) =>
        clearance == TEAM_CLEARANCE_MASTER ? enumTeamGrade.Master
        : clearance == TEAM_CLEARNACE_SUBMASTER ? enumTeamGrade.SubMaster
        : clearance == TEAM_CLEARANCE_REGULAR ? enumTeamGrade.Member
        : enumTeamGrade.Max;

    /// <summary>
    /// `Max` has no number on the server and becomes 0.
    /// </summary>
    public static int ConvertTeamGrade(enumTeamGrade grade) =>
        grade switch
        {
            enumTeamGrade.Member => TEAM_CLEARANCE_REGULAR,
            enumTeamGrade.SubMaster => TEAM_CLEARNACE_SUBMASTER,
            enumTeamGrade.Master => TEAM_CLEARANCE_MASTER,
            _ => 0,
        };
}
