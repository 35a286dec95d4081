using System.Globalization;
using System.Text;
using RuneClash.App;
using RuneClash.Media;

namespace K.Utils;

/// <summary>Formats times in the player's language, and compares days of the server's calendar.</summary>
public static class TimeUtil
{
    /// <summary>The units that a text contains.</summary>
    [Flags]
    public enum TIME_STRING
    {
        None = 0,
        Sec = 1,
        Min = 2,
        Hour = 4,
        Day = 8,
        Min5_Down = Min | Sec,
        All = 15,
        End = 16,
    }

    public const float TIME_DAY = 86400;
    public const float TIME_HOUR = 3600;
    public const float TIME_MINUTE = 60;
    public const int TIME_DAY_24HOUR = 24;

    /// <summary>Time zone of the server, UTC+9. A new day begins for all players when it is midnight there.</summary>
    private const int ServerZoneSeconds = 9 * 3600;

    private static readonly (TIME_STRING Flag, string Name)[] Units =
    [
        (TIME_STRING.Day, "DAY"),
        (TIME_STRING.Hour, "HOUR"),
        (TIME_STRING.Min, "MINUTE"),
        (TIME_STRING.Sec, "SEC"),
    ];

    public static TimeSpan GetDiffTimeSpan(long now, long timeStamp) => TimeSpan.FromSeconds(now - timeStamp);

    public static TimeSpan GetDiffTimeSpan(DateTime nowTime, DateTime curTime) => nowTime - curTime;

    /// <summary>
    /// Tells how long ago <paramref name="timeStamp"/> was. If it is slightly in the future, because of an inexact clock, it counts as now.
    /// </summary>
    public static string GetTimeString(long standardStamp, long timeStamp) =>
        GetAgoString(GetDiffTimeSpan(long.Max(standardStamp, timeStamp), timeStamp));

    /// <summary>Tells how long ago something was, in the largest unit.</summary>
    public static string GetAgoString(TimeSpan span)
    {
        (string unit, int value) = span switch
        {
            { Days: 0, Hours: 0, Minutes: 0 } => ("SEC", span.Seconds),
            { Days: 0, Hours: 0, Minutes: >= 1 } => ("MINUTE", span.Minutes),
            { Days: 0, Hours: >= 1 } => ("HOUR", span.Hours),
            { Days: >= 1 and < 30 } => ("DAY", span.Days),
            { Days: >= 30 and < 365 } => ("MONTH", span.Days / 30),
            _ => ("YEAR", span.Days / 365),
        };
        // if a language has another form for a single unit, the text contains both forms
        string[] words = StringTable.GetFormat($"TXT_TIME_{unit}_AGO", value).Split('|');
        return words[value == 1 ? 0 : ^1];
    }

    /// <summary>Writes all given units, including those that are 0.</summary>
    public static string GetTimeZeroString(float sec, TIME_STRING flag)
    {
        StringBuilder text = new();
        for (int i = 0; i < Units.Length; i++)
        {
            if (!flag.HasFlag(Units[i].Flag))
                continue;
            if (i > 0 && flag.HasFlag(Units[i - 1].Flag))
                text.Append(' ');
            text.Append(Write(i, sec));
        }
        return text.ToString();
    }

    /// <summary>Writes the time like a clock, with two digits for each unit.</summary>
    public static string GetTimeZero(float sec, TIME_STRING flag)
    {
        StringBuilder text = new();
        for (int i = 0; i < Units.Length; i++)
        {
            if (!flag.HasFlag(Units[i].Flag))
                continue;
            text.Append(CultureInfo.InvariantCulture, $"{ValueOf(i, sec):00}");
            if (i + 1 < Units.Length && flag.HasFlag(Units[i + 1].Flag))
                text.Append(" : ");
        }
        return text.ToString();
    }

    /// <summary>Writes the given units. Days, hours and minutes are left out if they are 0, but seconds are not.</summary>
    public static string GetTimeString(float sec, TIME_STRING flag)
    {
        List<string> parts = [];
        for (int i = 0; i < 3; i++)
            if (flag.HasFlag(Units[i].Flag) && ValueOf(i, sec) > 0)
                parts.Add(Write(i, sec));
        // in the last minute show seconds, even if only minutes are asked for
        bool isLastMinute = flag.HasFlag(TIME_STRING.Min) && sec is >= 1 and < TIME_MINUTE;
        if ((flag.HasFlag(TIME_STRING.Sec) && sec >= 0) || isLastMinute)
            parts.Add(Write(3, sec));
        return string.Join(' ', parts);
    }

    /// <summary>Writes only the largest unit.</summary>
    public static string GetOneTimeString(float sec) => GetTimeString(sec, LargestOf(sec));

    /// <summary>
    /// For repeated events. Writes "24 hours" instead of "1 day" and "60 minutes" instead of "1 hour", because nobody says "every 1 day".
    /// </summary>
    public static string GetPeriodString(float sec) =>
        sec switch
        {
            TIME_DAY => StringTable.GetFormat("TXT_TIME_HOUR", TIME_DAY_24HOUR),
            TIME_HOUR => StringTable.GetFormat("TXT_TIME_MINUTE", 60),
            _ => GetOneTimeString(sec),
        };

    /// <summary>Writes the largest unit, and minutes and seconds in the last five minutes.</summary>
    public static string GetOnesTimeString(float sec) => GetTimeString(sec, sec < 5 * TIME_MINUTE ? TIME_STRING.Min5_Down : LargestOf(sec));

    public static string GetTwoTimeString(float sec) =>
        GetTimeString(
            sec,
            LargestOf(sec) switch
            {
                TIME_STRING.Day => TIME_STRING.Day | TIME_STRING.Hour,
                TIME_STRING.Hour => TIME_STRING.Hour | TIME_STRING.Min,
                _ => TIME_STRING.Min | TIME_STRING.Sec,
            }
        );

    public static string GetThreeTimeString(float sec) =>
        GetTimeString(
            sec,
            sec >= TIME_DAY ? TIME_STRING.Day | TIME_STRING.Hour | TIME_STRING.Min : TIME_STRING.Hour | TIME_STRING.Min | TIME_STRING.Sec
        );

    /// <summary>Writes the time left in the largest unit. Returns an empty text below one second.</summary>
    public static string GetTimeAgoString(float sec) => Largest(sec, "_REMAINING");

    public static string GetTimeAgoString2(float sec) => Largest(sec, "");

    public static int ConvertToDay(float sec) => (int)MathF.Ceiling(sec / TIME_DAY);

    /// <summary>Local date and time in <paramref name="sec"/> seconds from now.</summary>
    public static string DateTimeToLocal(float sec) => DateTimeOffset.Now.AddSeconds(sec).LocalDateTime.ToString("g", StringTable.culture);

    /// <summary>Whether that time is on another day of the server's calendar than now.</summary>
    public static bool IsChangeDay_KST(long time) => DayOf(time) != DayOf(KServerTime.GetTime());

    private static DateTime DayOf(long time) => DateTime.UnixEpoch.AddSeconds(time + ServerZoneSeconds).Date;

    private static string Largest(float sec, string ending)
    {
        for (int i = 0; i < Units.Length; i++)
            if (ValueOf(i, sec) > 0)
                return StringTable.GetFormat($"TXT_TIME_{Units[i].Name}{ending}", ValueOf(i, sec));
        return "";
    }

    private static TIME_STRING LargestOf(float sec) =>
        sec switch
        {
            >= TIME_DAY => TIME_STRING.Day,
            >= TIME_HOUR => TIME_STRING.Hour,
            >= TIME_MINUTE => TIME_STRING.Min,
            _ => TIME_STRING.Sec,
        };

    private static string Write(int unit, float sec) => StringTable.GetFormat("TXT_TIME_" + Units[unit].Name, ValueOf(unit, sec));

    private static int ValueOf(int unit, float sec) =>
        unit switch
        {
            0 => (int)(sec / TIME_DAY),
            1 => (int)(sec / TIME_HOUR) % TIME_DAY_24HOUR,
            2 => (int)(sec / TIME_MINUTE) % 60,
            _ => (int)sec % 60,
        };
}
