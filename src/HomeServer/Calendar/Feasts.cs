using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>One time that something of the house's calendar is on.</summary>
internal readonly record struct Feast(EventCalendarProperty Row, long Start, long End)
{
    public bool IsOn(long now) => Start <= now && now < End;
}

/// <summary>Feasts return each year, weekends each season.</summary>
internal static class Feasts
{
    public const int BattleSparks = 500;
    public const int QuestSparks = 501;
    public const int MoreSparks = 502;

    /// <summary>Of each row the one that is on or comes next, in the order of time.</summary>
    public static IEnumerable<Feast> From(long now) =>
        ServerTables.Rewards.Events.Select(row => Times(row, now).First(feast => feast.End > now)).OrderBy(static feast => feast.Start);

    public static IEnumerable<Feast> At(long now) => From(now).TakeWhile(feast => feast.Start <= now);

    /// <summary>As clients know them: of each kind what is on and what comes next.</summary>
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

    /// <summary>Of what runs now; 0 = nothing of that kind.</summary>
    public static int ValueOf(int kind, long now) => At(now).FirstOrDefault(feast => feast.Row.EVENT_TYPE == kind).Row?.EVENT_VALUE ?? 0;

    /// <summary>What the shop has only as long as a feast lasts.</summary>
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
        // one that began last year may last into this one
        for (int year = Days.DateOf(Days.Of(now)).Year - 1; ; year++)
            yield return Lasting(row, Days.Of(new DateOnly(year, row.START / 100, row.START % 100)));
    }

    private static Feast Lasting(EventCalendarProperty row, long day) => new(row, Days.StartOf(day), Days.StartOf(day + row.DAYS));
}
