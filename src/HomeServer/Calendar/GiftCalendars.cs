using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Chooses a player's two gift calendars: the usual one, which begins again after its last gift, and a second one for newcomers, returning
/// players or an event.
/// </summary>
internal static class GiftCalendars
{
    /// <summary>
    /// Types of gift calendars. The first three are also the ids of their calendars. For `Feast`, the id is the event's `ATTENDANCE_ID`.
    /// </summary>
    private const int Month = 101;
    private const int Newcomer = 201;
    private const int Returner = 301;
    private const int Feast = 401;

    private const int Weeks = 2;
    private const int CalendarsKept = 20;

    /// <summary>A player counts as returning if the last day on which he was active is at least this many days ago.</summary>
    public const int LongAway = Weeks * Days.InWeek;

    private const long Lasting = LongAway * Days.Seconds;

    /// <summary>Updates both calendars for a new day, and whether a gift can be taken from them.</summary>
    public static void TurnToDay(Account account, long now)
    {
        long today = Days.Of(now);
        Attendance month = account.attendance;
        (month.attendanceId, month.attendanceType) = (Month, Month);
        if (month.rewardDay >= LengthOf(Month))
            month.rewardDay = 0;
        // new players get other gifts on their first day
        month.canReceive = today != Days.Of(account.created) && IsDue(account, account.gifts, today);
        // Accounts that were stored without this date get it only now. If they had it earlier, the line above would refuse today's gift.
        if (account.created == 0)
            account.created = account.born = now;

        (int id, int type, long end) = Choose(account, now);
        if (id > 0)
            TurnTo(account, id, type, end);
        account.welcome.canReceive =
            id > 0 && IsDue(account, account.welcomes, today) && account.welcome.rewardDay < LengthOf(account.welcome.attendanceId);
    }

    /// <summary>
    /// Whether a gift can be taken today. A player gets at most one for each day up to today on which he was active. Gifts that he took
    /// while the server's clock was ahead count, too, so he waits longer for the next one. `account.days` contains only the last days, so
    /// gifts from before them are ignored.
    /// </summary>
    public static bool IsDue(Account account, List<long> taken, long today) =>
        !taken.Contains(today) && taken.Count(day => day >= account.days.Min()) < account.days.Count(day => day <= today);

    private static int LengthOf(int calendar) => ServerTables.Rewards.Attendance[calendar].Count();

    private static (int Id, int Type, long End) Choose(Account account, long now)
    {
        if (now < account.created + Lasting && DaysTaken(account, Newcomer, 0) < LengthOf(Newcomer))
            return (Newcomer, Newcomer, account.created + Lasting);
        long end = (account.returned <= now ? account.returned : account.returnedBefore) + Lasting;
        if (now < end && DaysTaken(account, Returner, end) < LengthOf(Returner))
            return (Returner, Returner, end);
        return Feasts.At(now).FirstOrDefault(static feast => feast.Row.ATTENDANCE_ID > 0) is { Row: { } row } feast
            ? (row.ATTENDANCE_ID, Feast, feast.End)
            : default;
    }

    private static int DaysTaken(Account account, int id, long end) =>
        account.calendars.Append(account.welcome).FirstOrDefault(known => IsSame(known, id, end))?.rewardDay ?? 0;

    /// <summary>
    /// Whether <paramref name="known"/> is the calendar with this id for the occasion that ends at <paramref name="end"/>. The newcomers'
    /// calendar is given only once, so its end doesn't matter.
    /// </summary>
    private static bool IsSame(EventAttendance known, int id, long end) =>
        known.attendanceId == id && (id == Newcomer || known.expireTime == end);

    private static void TurnTo(Account account, int id, int type, long end)
    {
        if (!IsSame(account.welcome, id, end))
        {
            if (account.welcome.attendanceId > 0)
                account.calendars.Add(account.welcome);
            account.welcome = account.calendars.Find(known => IsSame(known, id, end)) ?? new EventAttendance { attendanceId = id };
            account.calendars.Remove(account.welcome);
        }
        (account.welcome.attendanceType, account.welcome.expireTime) = (type, end);
        // forget the oldest calendar, but never the newcomer's, so that it isn't given again
        if (account.calendars.Count > CalendarsKept)
            account.calendars.Remove(account.calendars.First(static known => known.attendanceId != Newcomer));
    }
}
