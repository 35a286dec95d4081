namespace RuneClash.HomeServer;

/// <summary>
/// Converts times into numbers of days and weeks since 1970. For all players a day begins at midnight of the same time zone, UTC+9.
/// </summary>
internal static class Days
{
    public const int Seconds = 86400;
    public const int InWeek = 7;
    public const int InYear = 366;

    private const int ZoneSeconds = 9 * 3600;

    /// <summary>1 January 1970 was a Thursday.</summary>
    private const int ThursdayToMonday = 3;

    private static readonly int Epoch = new DateOnly(1970, 1, 1).DayNumber;

    public static long Of(long now) => (now + ZoneSeconds) / Seconds;

    public static long Of(DateOnly date) => date.DayNumber - Epoch;

    public static long StartOf(long day) => (day * Seconds) - ZoneSeconds;

    public static DateOnly DateOf(long day) => DateOnly.FromDayNumber((int)day + Epoch);

    /// <summary>Number of the week since 1970. Weeks begin on Mondays.</summary>
    public static long WeekOf(long now) => (Of(now) + ThursdayToMonday) / InWeek;

    public static long MondayOf(long week) => (week * InWeek) - ThursdayToMonday;

    /// <summary>1 = Monday, 7 = Sunday.</summary>
    public static int WeekdayOf(long day) => ((int)DateOf(day).DayOfWeek + InWeek - 1) % InWeek + 1;
}
