using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Seasons lasted a month of the calendar once. Who played then goes on in the season that runs, with his pass, points and open rewards.</summary>
internal static class OldMonths
{
    public static void Leave(Account account, long now)
    {
        DateTimeOffset today = DateTimeOffset.FromUnixTimeSeconds(now), last = today.AddMonths(-1);
        int month = (today.Year * 100) + today.Month, before = (last.Year * 100) + last.Month;
        Season season = Season.At(now);

        PvpInfo pvp = account.pvp;
        (pvp.seasonKey, pvp.lastUpdateSeasonKey, pvp.prevSeasonKey, pvp.seasonRewardKey) = (Now(pvp.seasonKey), Now(pvp.lastUpdateSeasonKey), Now(pvp.prevSeasonKey), Now(pvp.seasonRewardKey));
        LumenPass pass = account.pass;
        (pass.joinSeasonId, pass.buyPassSeasonId, pass.prevJoinSeasonId) = (Now(pass.joinSeasonId), Now(pass.buyPassSeasonId), Now(pass.prevJoinSeasonId));
        account.teamPass.buyPassRewardSeasonId = Now(account.teamPass.buyPassRewardSeasonId);
        account.seasons.Clear();
        EndArena(account, now);
        account.isInSeasons = true;

        int Now(int key) => key == 0 ? 0 : key >= month ? season.Key : key == before ? season.Before.Key : key;
    }

    /// <summary>An arena that the timetable has closed since pays what was won there.</summary>
    private static void EndArena(Account account, long now)
    {
        const int modesInWeek = 10;
        int opening = account.user.modeSeasonId;
        if (opening == 0 || ModeSeasons.Find(now, opening) != null || DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.DISPOSITION_ORDER == opening % modesInWeek) is not { } rules
            || account.modes.Find(run => run.id == rules.MODE_ID) is not { rewardTimestamp: 0 } run)
            return;
        run.rewardTimestamp = now;
        if (DB.Instance.FindModeRewardPropertyByGroupId(rules.MODE_REWARD_TABLE_REWARD_ID).Find(row => row.WIN_COUNT == run.win) is { BASE_REWARD_TYPE: not REWARD_TYPE.NONE } row)
            Mailbox.Post(account, now, Mailbox.Battle, row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE, row.BASE_REWARD_COUNT);
    }
}
