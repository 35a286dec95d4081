using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// Arenas are special battle modes, each of which is open only at certain times. An arena season is one such period, as the table
/// mode_timetable sets it.
/// </summary>
internal static class ModeSeasons
{
    /// <summary>The id of an arena season is the week multiplied by this number, plus the arena's `DISPOSITION_ORDER`.</summary>
    private const int OpeningsInWeek = 10;

    /// <summary>Added to the id when an arena opens a second time in a week.</summary>
    private const int SecondOpening = 5;

    private const int DaysAnnounced = 1;

    /// <summary>The arena seasons of last week, this week and next week, and of earlier weeks whose rewards can still be taken.</summary>
    public static IEnumerable<ModeInfo> List(long now)
    {
        int before = 1 + (Math.Max(0, ServerTables.Rewards.Config.mode_reward_provide_restriction - 1) / Days.InWeek);
        return Enumerable.Range(-before, before + 2).SelectMany(week => OpeningsOf(Days.WeekOf(now) + week));
    }

    /// <summary>Rules of an arena season. Works for past ones, too.</summary>
    public static ModeConfigProperty? ConfigOf(int seasonId) =>
        DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.DISPOSITION_ORDER == seasonId % OpeningsInWeek % SecondOpening);

    /// <summary>Whether an arena season closed so long ago that clients don't show it any more.</summary>
    public static bool IsForgotten(long now, int seasonId) =>
        Find(now, seasonId) is { } season
            ? now >= season.close + (ServerTables.Rewards.Config.mode_reward_provide_restriction * Days.Seconds)
            : seasonId / OpeningsInWeek < Days.WeekOf(now);

    public static ModeInfo? Find(long now, int seasonId) => List(now).FirstOrDefault(season => season.seasonId == seasonId);

    public static ModeConfigProperty? ConfigOf(GAME_TYPE mode) =>
        DB.Instance.ModeConfigTable.Values.FirstOrDefault(row => row.MODE_ID == (int)mode);

    /// <summary>
    /// The player's current run in an arena (see <see cref="ModeCommands"/>), with the rules of the arena. null when there is none or it
    /// has ended.
    /// </summary>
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
        HashSet<int> before = [];
        ModeTimetableProperty[] openings = TimetableAt(start);
        ModeTimetableProperty[] openingsBefore = TimetableAt(start - 1);
        foreach (ModeTimetableProperty opening in openings)
        {
            ModeConfigProperty rules = DB.Instance.FindModeConfigProperty(opening.EVENT_ID)!;
            long open = Days.StartOf(monday + opening.FIRST_DAY - 1);
            // Clients show an arena season from the day before it opens. If the arena is still open from its last season then, they would
            // show it twice, so the new season is announced only one second before it opens.
            bool isAnnouncedEarly =
                !openings.Any(row => row.FIRST_DAY < opening.FIRST_DAY && IsOpenUntil(row, opening.FIRST_DAY - DaysAnnounced))
                && !openingsBefore.Any(row => IsOpenUntil(row, opening.FIRST_DAY - DaysAnnounced + Days.InWeek));
            yield return new ModeInfo
            {
                seasonId = (int)(week * OpeningsInWeek) + rules.DISPOSITION_ORDER + (before.Add(opening.EVENT_ID) ? 0 : SecondOpening),
                eventId = rules.EVENT_ID,
                gameRule = (int)rules.GAME_RULE,
                // `reservation` is the time of the announcement.
                reservation = open - (isAnnouncedEarly ? DaysAnnounced * Days.Seconds : 1),
                open = open,
                close = open + (opening.DAYS * Days.Seconds),
            };

            bool IsOpenUntil(ModeTimetableProperty row, int day) => row.EVENT_ID == opening.EVENT_ID && row.FIRST_DAY + row.DAYS >= day;
        }
    }

    private static ModeTimetableProperty[] TimetableAt(long now)
    {
        int week = Season.At(now).PageOf(now);
        return [.. ServerTables.Rewards.Timetable.Where(row => row.WEEK == week)];
    }
}
