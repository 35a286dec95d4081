using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Every arena opens anew each week.</summary>
internal static class ModeSeasons
{
    private const int DaysInWeek = 7, ThursdayToMonday = 3, ModesInWeek = 10;

    /// <summary>Last week's, whose rewards may still wait, this week's and the next.</summary>
    public static IEnumerable<ModeInfo> List(long now)
    {
        long week = (Days.Of(now) + ThursdayToMonday) / DaysInWeek;
        return new[] { week - 1, week, week + 1 }.SelectMany(static one => DB.Instance.ModeConfigTable.Values, Occurrence);
    }

    public static ModeInfo? Find(long now, int seasonId) => List(now).FirstOrDefault(season => season.seasonId == seasonId);

    public static ModeConfigProperty? ConfigOf(GAME_TYPE mode) => DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.MODE_ID == (int)mode);

    /// <summary>The run that a player is in, with the rules of its mode. None when there is none or it has come to its end.</summary>
    public static (Modes Run, ModeConfigProperty Rules)? RunOf(Account account, GAME_TYPE mode, long now)
    {
        if (ConfigOf(mode) is not { } rules || Find(now, account.user.modeSeasonId) is not { } season || season.eventId != rules.EVENT_ID || now >= season.close)
            return null;
        return account.modes.Find(run => run.id == rules.MODE_ID) is { rewardTimestamp: 0 } run && !IsFinished(run, rules) ? (run, rules) : null;
    }

    public static bool IsFinished(Modes run, ModeConfigProperty rules) => run.win >= rules.MODE_WIN || (rules.MODE_LOSE > 0 && run.lose >= rules.MODE_LOSE);

    private static ModeInfo Occurrence(long week, ModeConfigProperty rules)
    {
        long open = Days.StartOf((week * DaysInWeek) - ThursdayToMonday);
        return new ModeInfo
        {
            seasonId = (int)(week * ModesInWeek) + rules.DISPOSITION_ORDER,
            eventId = rules.EVENT_ID,
            gameRule = (int)rules.GAME_RULE,
            reservation = open,
            open = open,
            close = open + (DaysInWeek * Days.Seconds),
        };
    }
}
