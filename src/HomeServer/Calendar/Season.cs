namespace RuneClash.HomeServer;

/// <summary>
/// A season of four weeks, for pass, rankings, quests and arenas. Each year has thirteen. The last one lasts until the first Monday of the
/// next year.
/// </summary>
/// <param name="Key">Year and number, such as 203113.</param>
internal readonly record struct Season(int Key, long Start, long End)
{
    private const int InYear = 13;
    private const int Weeks = 4;
    private const int Length = Weeks * Days.InWeek;

    /// <summary>Number within the year, from 1.</summary>
    public int Number => Key % 100;

    public Season Before => At(Start - 1);

    public Season Next => At(End);

    public static Season At(long now)
    {
        long today = Days.Of(now);
        int year = Days.DateOf(today).Year;
        if (today < FirstMonday(year))
            year--;
        long first = FirstMonday(year);
        int number = (int)Math.Min(InYear, ((today - first) / Length) + 1);
        long start = first + ((number - 1) * Length);
        return new Season(
            (year * 100) + number,
            Days.StartOf(start),
            Days.StartOf(number == InYear ? FirstMonday(year + 1) : start + Length)
        );
    }

    /// <summary>Week of the season, from 1. The last season of a year can have a fifth week.</summary>
    public int WeekOf(long now) => (int)((now - Start) / (Days.InWeek * Days.Seconds)) + 1;

    /// <summary>Week in the arenas' timetable, from 1 to 4. A fifth week of the season is like the first.</summary>
    public int PageOf(long now) => ((WeekOf(now) - 1) % Weeks) + 1;

    private static long FirstMonday(int year)
    {
        long newYear = Days.Of(new DateOnly(year, 1, 1));
        return newYear + ((Days.InWeek + 1 - Days.WeekdayOf(newYear)) % Days.InWeek);
    }
}
