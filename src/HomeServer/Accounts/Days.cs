namespace RuneClash.HomeServer;

/// <summary>Days change at midnight of one zone, for everybody.</summary>
internal static class Days
{
    public const int Seconds = 86400;

    private const int ZoneSeconds = 9 * 3600;

    public static long Of(long now) => (now + ZoneSeconds) / Seconds;

    public static long StartOf(long day) => (day * Seconds) - ZoneSeconds;

    /// <summary>Seasons of the pass and of the rankings last a month of the calendar.</summary>
    public static (int Key, long Start, long End) MonthOf(long now)
    {
        DateTimeOffset today = DateTimeOffset.FromUnixTimeSeconds(now);
        DateTimeOffset start = new(today.Year, today.Month, 1, 0, 0, 0, TimeSpan.Zero);
        return ((today.Year * 100) + today.Month, start.ToUnixTimeSeconds(), start.AddMonths(1).ToUnixTimeSeconds());
    }
}
