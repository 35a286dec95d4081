/*
 * Gives the player the next gift of a calendar and reports the state of both calendars. Take and
 * TakeWelcome differ only in the calendar and the list of taken days that they pass to TakeDay,
 * which checks the calendar, moves it on and puts the gift into the Bag that then builds the
 * reply. Refresh changes nothing in the calendars. It uses Calendar and DayCount, which the
 * sign-in reply shares.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Commands for the two gift calendars, see <see cref="GiftCalendars"/>.</summary>
[Commands]
public static class AttendanceCommands
{
    public static Response Take(Call call, AttendanceRewardGetRequest request)
    {
        Bag bag = new(call);
        Goods gift = TakeDay(bag, call.Account.attendance, call.Account.gifts, call.Now);
        // TakeDay has already changed this calendar object, so the client gets the state after the
        // gift.
        return bag.Tell(new AttendanceRewardGetResponse { attendance = call.Account.attendance }, gift);
    }

    public static Response TakeWelcome(Call call, EventAttendanceRewardGetRequest request)
    {
        Bag bag = new(call);
        Goods gift = TakeDay(bag, call.Account.welcome, call.Account.welcomes, call.Now);
        return bag.Tell(new EventAttendanceRewardGetResponse { eventAttendance = call.Account.welcome }, gift);
    }

    public static Response Refresh(Call call, AttendanceRefreshRequest request) =>
        new AttendanceRefreshResponse
        {
            userTypeDayCount = DayCount(call.Account, call.Now),
            attendance = call.Account.attendance,
            attendanceRewardList = [.. Calendar(call.Account.attendance)],
            eventAttendance = call.Account.welcome,
            eventAttendanceRewardList = [.. Calendar(call.Account.welcome)],
        };

    internal static IEnumerable<AttendanceRewardList> Calendar(Attendance calendar) =>
        ServerTables
            .Rewards.Attendance[calendar.attendanceId]
            .Select(static day => new AttendanceRewardList
            {
                attendanceDay = day.DAY,
                rewardEffectUse = day.REWARD_EFFECT,
                rewardType = (int)day.REWARD_TYPE,
                rewardValue = day.REWARD_VALUE,
                rewardCount = day.REWARD_COUNT,
            });

    /// <summary>Days since the account was created, including the first one.</summary>
    internal static int DayCount(Account account, long now) => (int)(Days.Of(now) - Days.Of(account.created)) + 1;

    /// <summary>
    /// Refuses before it changes anything, so a refused request leaves the calendar, the list and
    /// the bag as they were.
    /// </summary>
    private static Goods TakeDay(Bag bag, Attendance calendar, List<long> taken, long now)
    {
        // rewardDay is the zero-based index of the next gift: at 0 the first row is given, and
        // with 7 rows a value of 7 finds none and is refused.
        if (
            !calendar.canReceive
            || ServerTables.Rewards.Attendance[calendar.attendanceId].ElementAtOrDefault(calendar.rewardDay) is not { } day
        )
            throw new Refusal(Result.ALREADY_RECEIVE);
        calendar.rewardDay++;
        // Blocks a second request until other code sets the flag again.
        calendar.canReceive = false;
        TimeGoesBy.Note(taken, Days.Of(now));
        return bag.Add(day.REWARD_TYPE, day.REWARD_VALUE, day.REWARD_COUNT);
    }
}
