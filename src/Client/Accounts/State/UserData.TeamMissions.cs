/*
 * Keeps the seasons and a timer for the next season boundary. A new list restarts the cycle:
 * SetTeamMissionSchedule stops the old timer, InitTeamMissionScheduleTimer waits for the end of
 * the running season, and FinishTeamMissionSeasonTimer then sets the timer again through
 * WaitUntil. Both tell News, so that screens can follow. Times are compared with the server's
 * clock, and TeamMissionTimerUpdate drives the timer.
 */
using K.HTTP;

namespace RuneClash.Accounts;

// Missions that the members of a team do together, season by season. Also which gifts for their season passes the player has taken.
public sealed partial class UserData
{
    public List<TeamMissionSchedule> teamMissionSchedule = [];
    public KTimer m_TeamMissionTimer = new();
    public TeamLumenPass? m_LumenPassTeam;

    public bool TeamMissionReward { get; set; }

    public bool NewTeamMissionSeason { get; set; }

    public void SetTeamMissionSchedule(TeamMissionSchedule[]? list)
    {
        // Null keeps the old schedule and its timer, while an empty list replaces the schedule and
        // stops the timer.
        if (list == null)
            return;
        teamMissionSchedule = [.. list.Where(static season => season != null)];
        m_TeamMissionTimer.Stop();
        InitTeamMissionScheduleTimer();
    }

    public void InitTeamMissionScheduleTimer()
    {
        if (GetCurrentTeamMissionSchedule() is { } running)
            WaitUntil(running.endTimestamp);
        News.TellTeamMissionSeason();
    }

    /// <summary>Called when a season of team missions begins or ends. Starts the timer for the next change.</summary>
    public void FinishTeamMissionSeasonTimer()
    {
        long now = KServerTime.GetTime();
        // Ended seasons drop out first. With seasons 0 to 100 and 100 to 200 at time 100, the
        // second is chosen, the flag becomes true and the wait lasts until 200.
        if (teamMissionSchedule.Where(season => season.endTimestamp > now).MinBy(static season => season.startTimestamp) is { } next)
        {
            NewTeamMissionSeason = now >= next.startTimestamp;
            WaitUntil(NewTeamMissionSeason ? next.endTimestamp : next.startTimestamp);
        }
        News.TellTeamMissionSeason();
    }

    public void TeamMissionTimerUpdate() => m_TeamMissionTimer.Update();

    public TeamMissionSchedule? GetCurrentTeamMissionSchedule()
    {
        long now = KServerTime.GetTime();
        // The start belongs to the season but the end does not, so adjoining seasons do not
        // overlap.
        return teamMissionSchedule.Find(season => season.startTimestamp <= now && now < season.endTimestamp);
    }

    public TeamMissionSchedule? FindTeamMissionScheduleBySeasonId(int id) => teamMissionSchedule.Find(season => season.id == id);

    public TeamMissionSchedule? FindTeamNextMissionByCurSeasonId(int id)
    {
        long now = KServerTime.GetTime();
        // An unknown id gives null, even if other seasons are still to come.
        return FindTeamMissionScheduleBySeasonId(id) is { } current
            ? teamMissionSchedule
                .Where(season => season != current && season.endTimestamp >= now)
                .MinBy(static season => season.startTimestamp)
            : null;
    }

    /// <summary>
    /// Creates an empty record on first use and keeps it, so the result is not null even after an
    /// update with null.
    /// </summary>
    public TeamLumenPass GetLumenPassTeam() => m_LumenPassTeam ??= new();

    public void UpdateTeamLumenPass(TeamLumenPass? record) => m_LumenPassTeam = record;

    private void WaitUntil(long time)
    {
        // A time less than a second away, or already past, starts no timer.
        long left = KServerTime.GetLeftTimeSec(time);
        if (left >= 1)
            m_TeamMissionTimer.Start(left, FinishTeamMissionSeasonTimer);
    }
}
