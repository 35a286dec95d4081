using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>The arenas open and close by the timetable of the season.</summary>
internal static class ModeSeasons
{
    /// <summary>Numbers leave room for so many openings a week, and for a second one of each arena.</summary>
    private const int OpeningsInWeek = 10;
    private const int SecondOpening = 5;

    private const int DaysAnnounced = 1;

    /// <summary>Those of the weeks whose rewards may still wait, last week's at least, this week's and the next.</summary>
    public static IEnumerable<ModeInfo> List(long now)
    {
        int before = 1 + (Math.Max(0, ServerTables.Rewards.Config.mode_reward_provide_restriction - 1) / Days.InWeek);
        return Enumerable.Range(-before, before + 2).SelectMany(week => OpeningsOf(Days.WeekOf(now) + week));
    }

    /// <summary>Also of one that is long over.</summary>
    public static ModeConfigProperty? ConfigOf(int seasonId) =>
        DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.DISPOSITION_ORDER == seasonId % OpeningsInWeek % SecondOpening);

    /// <summary>It closed so long ago that no client shows it any more.</summary>
    public static bool IsForgotten(long now, int seasonId) =>
        Find(now, seasonId) is { } season
            ? now >= season.close + (ServerTables.Rewards.Config.mode_reward_provide_restriction * Days.Seconds)
            : seasonId / OpeningsInWeek < Days.WeekOf(now);

    public static ModeInfo? Find(long now, int seasonId) => List(now).FirstOrDefault(season => season.seasonId == seasonId);

    public static ModeConfigProperty? ConfigOf(GAME_TYPE mode) =>
        DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.MODE_ID == (int)mode);

    /// <summary>The run that a player is in, with the rules of its mode. None when there is none or it has come to its end.</summary>
    public static (Modes Run, ModeConfigProperty Rules)? RunOf(Account account, GAME_TYPE mode, long now)
    {
        if (
            ConfigOf(mode) is not { } rules
            || Find(now, account.user.modeSeasonId) is not { } season
            || season.eventId != rules.EVENT_ID
            || now >= season.close
        )
            return null;
        return account.modes.Find(run => run.id == rules.MODE_ID) is { rewardTimestamp: 0 } run && !IsFinished(run, rules)
            ? (run, rules)
            : null;
    }

    public static bool IsFinished(Modes run, ModeConfigProperty rules) =>
        run.win >= rules.MODE_WIN || (rules.MODE_LOSE > 0 && run.lose >= rules.MODE_LOSE);

    private static IEnumerable<ModeInfo> OpeningsOf(long week)
    {
        long monday = Days.MondayOf(week);
        long start = Days.StartOf(monday);
        int weekOfSeason = Season.At(start).PageOf(start);
        HashSet<int> before = [];
        int weekOfLast = Season.At(start - 1).PageOf(start - 1);
        ModeTimetableProperty[] weekBefore = [.. ServerTables.Rewards.Timetable.Where(row => row.WEEK == weekOfLast)];
        foreach (ModeTimetableProperty opening in ServerTables.Rewards.Timetable.Where(row => row.WEEK == weekOfSeason))
        {
            ModeConfigProperty rules = DB.Instance.FindModeConfigProperty(opening.EVENT_ID)!;
            long open = Days.StartOf(monday + opening.FIRST_DAY - 1);
            yield return new ModeInfo
            {
                seasonId = (int)(week * OpeningsInWeek) + rules.DISPOSITION_ORDER + (before.Add(opening.EVENT_ID) ? 0 : SecondOpening),
                eventId = rules.EVENT_ID,
                gameRule = (int)rules.GAME_RULE,
                // what runs already is not announced
                reservation =
                    open
                    - (
                        opening.FIRST_DAY > 1
                        || weekBefore.All(row =>
                            row.EVENT_ID != opening.EVENT_ID || row.FIRST_DAY + row.DAYS <= Days.InWeek - DaysAnnounced
                        )
                            ? DaysAnnounced * Days.Seconds
                            : 1
                    ),
                open = open,
                close = open + (opening.DAYS * Days.Seconds),
            };
        }
    }
}
