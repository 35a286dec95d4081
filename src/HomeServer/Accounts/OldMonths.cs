using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Converts accounts from the time when each season was a calendar month. The current month becomes the current season, and the month
/// before becomes the season before.
/// </summary>
internal static class OldMonths
{
    public static void Leave(Account account, long now)
    {
        DateTimeOffset today = DateTimeOffset.FromUnixTimeSeconds(now);
        DateTimeOffset last = today.AddMonths(-1);
        int month = (today.Year * 100) + today.Month;
        int monthBefore = (last.Year * 100) + last.Month;
        Season season = Season.At(now);

        PvpInfo pvp = account.pvp;
        pvp.seasonKey = Convert(pvp.seasonKey);
        pvp.lastUpdateSeasonKey = Convert(pvp.lastUpdateSeasonKey);
        pvp.prevSeasonKey = Convert(pvp.prevSeasonKey);
        pvp.seasonRewardKey = Convert(pvp.seasonRewardKey);
        LumenPass pass = account.pass;
        pass.joinSeasonId = Convert(pass.joinSeasonId);
        pass.buyPassSeasonId = Convert(pass.buyPassSeasonId);
        pass.prevJoinSeasonId = Convert(pass.prevJoinSeasonId);
        account.teamPass.buyPassRewardSeasonId = Convert(account.teamPass.buyPassRewardSeasonId);
        account.seasons.Clear();
        // the timetable may not contain this arena season, and then the player can't take his prizes himself
        if (account.user.modeSeasonId != 0 && ModeSeasons.Find(now, account.user.modeSeasonId) == null)
            ModeCommands.SendPrizes(account, now);
        account.isInSeasons = true;

        int Convert(int key)
        {
            if (key == 0)
                return 0;
            if (key >= month)
                return season.Key;
            return key == monthBefore ? season.Before.Key : key;
        }
    }
}
