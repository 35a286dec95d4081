using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>A gift for each day of the month, and a second one for newcomers, for who comes back, and on feasts.</summary>
internal static class GiftCalendars
{
    private const int Month = 101, Newcomer = 201, Returner = 301, Feast = 401, Weeks = 2;

    /// <summary>So long somebody must have been away to be welcomed back.</summary>
    public const int LongAway = Weeks * Days.InWeek;

    private const long Lasting = LongAway * Days.Seconds;

    /// <summary>Another day on which something waits.</summary>
    public static void BeginDay(Account account, long now)
    {
        Attendance month = account.attendance;
        (month.attendanceId, month.attendanceType) = (Month, Month);
        if (month.rewardDay >= LengthOf(Month))
            month.rewardDay = 0;
        // the first day has a gift of its own
        month.canReceive = Days.Of(now) != Days.Of(account.created);
        if (account.created == 0)
            account.created = now;

        (int id, int type, long end) = Choose(account, now);
        if (id > 0)
            TurnTo(account, id, type, end);
        account.welcome.canReceive = now < account.welcome.expireTime && account.welcome.rewardDay < LengthOf(account.welcome.attendanceId);
    }

    private static int LengthOf(int calendar) => ServerTables.Rewards.Attendance[calendar].Count();

    private static (int Id, int Type, long End) Choose(Account account, long now)
    {
        if (now < account.created + Lasting && DaysTaken(account, Newcomer, 0) < LengthOf(Newcomer))
            return (Newcomer, Newcomer, account.created + Lasting);
        if (now < account.returned + Lasting && DaysTaken(account, Returner, account.returned + Lasting) < LengthOf(Returner))
            return (Returner, Returner, account.returned + Lasting);
        return Feasts.At(now).FirstOrDefault(static feast => feast.Row.ATTENDANCE_ID > 0) is { Row: { } row } feast ? (row.ATTENDANCE_ID, Feast, feast.End) : default;
    }

    private static int DaysTaken(Account account, int id, long end) => account.calendars.Append(account.welcome).FirstOrDefault(known => IsSame(known, id, end))?.rewardDay ?? 0;

    /// <summary>Newcomers are welcomed once, all others each time anew.</summary>
    private static bool IsSame(EventAttendance known, int id, long end) => known.attendanceId == id && (id == Newcomer || known.expireTime == end);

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
        // a year of them, and the newcomer's for ever
        if (account.calendars.Count > 20)
            account.calendars.Remove(account.calendars.First(static known => known.attendanceId != Newcomer));
    }
}
