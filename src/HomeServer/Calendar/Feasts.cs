using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>One occurrence of an event in the calendar table.</summary>
internal readonly record struct Feast(EventCalendarProperty Row, long Start, long End)
{
    public bool IsOn(long now) => Start <= now && now < End;
}

/// <summary>Events of the table event_calendar. Those with a date in `START` recur each year, the others each season.</summary>
internal static class Feasts
{
    /// <summary>
    /// Event types. The first two raise the pass points from battles and from quests. Their values are percentages.
    /// <see cref="MoreSparks"/> raises the daily limit of pass points from battles. Its value is a number of points.
    /// </summary>
    public const int BattleSparks = 500;
    public const int QuestSparks = 501;
    public const int MoreSparks = 502;

    /// <summary>Returns for each event the occurrence that runs now or comes next, ordered by start.</summary>
    public static IEnumerable<Feast> From(long now) =>
        ServerTables.Rewards.Events.Select(row => Times(row, now).First(feast => feast.End > now)).OrderBy(static feast => feast.Start);

    public static IEnumerable<Feast> At(long now) => From(now).TakeWhile(feast => feast.Start <= now);

    /// <summary>Returns the events for clients: of each type, all that run now and the next one that will begin.</summary>
    public static Event[] Tell(long now) =>
        [
            .. From(now)
                .Where(static feast => feast.Row.EVENT_TYPE > 0)
                .GroupBy(static feast => feast.Row.EVENT_TYPE)
                .SelectMany(kind => kind.TakeWhile(feast => feast.Start <= now).Concat(kind.SkipWhile(feast => feast.Start <= now).Take(1)))
                .Select(static feast => new Event
                {
                    sn = feast.Row.ID,
                    eventType = feast.Row.EVENT_TYPE,
                    eventValue = feast.Row.EVENT_VALUE,
                    startTimestamp = feast.Start,
                    endTimestamp = feast.End,
                }),
        ];

    /// <summary>Value of the running event of that type; 0 = there is none.</summary>
    public static int ValueOf(int kind, long now) => At(now).FirstOrDefault(feast => feast.Row.EVENT_TYPE == kind).Row?.EVENT_VALUE ?? 0;

    /// <summary>Returns the shop products of the events that run now.</summary>
    public static SpotGoods[] Offers(long now) =>
        [
            .. At(now)
                .Where(static feast => feast.Row.SHOP_ID > 0)
                .Select(static feast => new SpotGoods
                {
                    id = feast.Row.SHOP_ID,
                    spotType = ServerTables.Product(feast.Row.SHOP_ID).spotType,
                    startTimestamp = feast.Start,
                    endTimestamp = feast.End,
                }),
        ];

    private static IEnumerable<Feast> Times(EventCalendarProperty row, long now)
    {
        if (row.START == 0)
        {
            for (Season season = Season.At(now); ; season = season.Next)
                yield return Lasting(row, Days.Of(season.Start) + ((row.WEEK - 1) * Days.InWeek) + row.FIRST_DAY - 1);
        }
        // an event that began last year may still run
        for (int year = Days.DateOf(Days.Of(now)).Year - 1; ; year++)
            yield return Lasting(row, Days.Of(new DateOnly(year, row.START / 100, row.START % 100)));
    }

    private static Feast Lasting(EventCalendarProperty row, long day) => new(row, Days.StartOf(day), Days.StartOf(day + row.DAYS));
}
