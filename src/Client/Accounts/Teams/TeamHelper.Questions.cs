using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Accounts;

// What screens ask about the player's team.
public static partial class TeamHelper
{
    /// <summary>The player waits for somebody of his team, or sits down at his table.</summary>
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

    /// <summary>What the team has counted for its mission so far.</summary>
    public static int GetCurrentMissionTotalPoint() =>
        CurTeamMission is { } mission && Player.FindTeamMissionScheduleBySeasonId(mission.seasonId) is { } season
            ? (enumTeamMission)season.missionType == enumTeamMission.GuardianAttack
                ? mission.guardian
                : mission.white + mission.blue + mission.black + mission.red + mission.green
            : 0;

    /// <summary>Of that many for the whole mission, those for one colour.</summary>
    public static int GetRealMissionPoint(enumTeamMission type, int points) => type == enumTeamMission.GuardianAttack ? points : points / 5;

    /// <returns>None below the first step.</returns>
    public static TeamMissionTierProperty? FindTeamMissionTierStepPropertyByPoint(int group, int total) =>
        DB.Instance.FindTeamMissionTierProperty(group).Where(tier => tier.MISSION_POINT <= total).MaxBy(static tier => tier.MISSION_TIER);

    /// <summary>Where the player is at home, as far as teams know such countries.</summary>
    public static string GetMyCountyCode()
    {
        string code = Place.Region;
        return DB_OutGame.Instance.FindCountryProperty(code)?.COUNTRY_CODE
            ?? DB_OutGame.Instance.FindCountryFirstProperty()?.COUNTRY_CODE
            ?? code;
    }
}
