using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Converts accounts from the time when each season was a calendar month. They continue in the current season with their pass, points and
/// open rewards.
/// </summary>
internal static class OldMonths
{
    public static void Leave(Account account, long now)
    {
        DateTimeOffset today = DateTimeOffset.FromUnixTimeSeconds(now);
        DateTimeOffset last = today.AddMonths(-1);
        int month = (today.Year * 100) + today.Month;
        int before = (last.Year * 100) + last.Month;
        Season season = Season.At(now);

        PvpInfo pvp = account.pvp;
        (pvp.seasonKey, pvp.lastUpdateSeasonKey, pvp.prevSeasonKey, pvp.seasonRewardKey) = (
            Now(pvp.seasonKey),
            Now(pvp.lastUpdateSeasonKey),
            Now(pvp.prevSeasonKey),
            Now(pvp.seasonRewardKey)
        );
        LumenPass pass = account.pass;
        (pass.joinSeasonId, pass.buyPassSeasonId, pass.prevJoinSeasonId) = (
            Now(pass.joinSeasonId),
            Now(pass.buyPassSeasonId),
            Now(pass.prevJoinSeasonId)
        );
        account.teamPass.buyPassRewardSeasonId = Now(account.teamPass.buyPassRewardSeasonId);
        account.seasons.Clear();
        // each arena used to be open all week, and the timetable no longer lists all of them
        if (account.user.modeSeasonId != 0 && ModeSeasons.Find(now, account.user.modeSeasonId) == null)
            ModeCommands.SendPrizes(account, now);
        account.isInSeasons = true;

        int Now(int key) =>
            key == 0 ? 0
            : key >= month ? season.Key
            : key == before ? season.Before.Key
            : key;
    }
}
