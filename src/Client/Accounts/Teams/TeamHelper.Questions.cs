using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Accounts;

// Answers for the windows that deal with teams.
public static partial class TeamHelper
{
    /// <summary>The player waits for an opponent from his team, or is about to enter a friendly match.</summary>
    public static bool isMatching
    {
        get => FriendlyMatchManager.IsProcess;
        set => FriendlyMatchManager.IsProcess = value;
    }

    private static UserData Player => MainSystem.userData;

    public static enumTeamGrade GetMyGrade() => Player.GetTeamMember(MainSystem.userId)?.Grade ?? enumTeamGrade.Max;

    public static string GetGradeStringKey(enumTeamGrade grade) =>
        grade == enumTeamGrade.Max ? "" : $"TEAM_GRADE_{grade.ToString().ToUpperInvariant()}";

    public static string GetGradeString(enumTeamGrade grade) => grade == enumTeamGrade.Max ? "" : StringTable.Get(GetGradeStringKey(grade));

    public static bool IsMyTeam(string tag) => Player.PlayerTeam is { } own && own.tag == tag;

    /// <summary>Points that the team has reached in its current mission.</summary>
    public static int GetCurrentMissionTotalPoint() =>
        CurTeamMission is { } mission && Player.FindTeamMissionScheduleBySeasonId(mission.seasonId) is { } season
            ? (enumTeamMission)season.missionType == enumTeamMission.GuardianAttack
                ? mission.guardian
                : mission.white + mission.blue + mission.black + mission.red + mission.green
            : 0;

    /// <summary>
    /// Converts the goal of a mission to the goal for one colour. <see cref="enumTeamMission.GuardianAttack"/> has no colours, so its goal
    /// stays the same.
    /// </summary>
    public static int GetRealMissionPoint(enumTeamMission type, int points) => type == enumTeamMission.GuardianAttack ? points : points / 5;

    /// <returns>null if the points don't reach the first step.</returns>
    public static TeamMissionTierProperty? FindTeamMissionTierStepPropertyByPoint(int group, int total) =>
        DB.Instance.FindTeamMissionTierProperty(group).Where(tier => tier.MISSION_POINT <= total).MaxBy(static tier => tier.MISSION_TIER);

    /// <summary>The player's country. If the table of countries doesn't contain it, the first one in the table.</summary>
    public static string GetMyCountyCode()
    {
        string code = Place.Region;
        return DB_OutGame.Instance.FindCountryProperty(code)?.COUNTRY_CODE
            ?? DB_OutGame.Instance.FindCountryFirstProperty()?.COUNTRY_CODE
            ?? code;
    }
}
