/*
 * Gives timestamps counted in UTC, but texts for the present moment in local time, so the two can
 * differ by the zone's offset.
 */
using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace K.Utils;

/// <summary>The system time. The simulation must not use it.</summary>
[SuppressMessage("ApiDesign", "RS0030", Justification = "Serves logs and file names, never a frame of the battle.")]
public static class Time
{
    public static readonly DateTime baseTime = DateTime.UnixEpoch;

    /// <summary>
    /// The cast drops the fraction: 1.9 seconds after the base time gives 1.
    /// </summary>
    public static long GetCurrentTimestamp() => (long)(DateTime.UtcNow - baseTime).TotalSeconds;

    public static long GetCurrentTimestampMilliseconds() => (long)(DateTime.UtcNow - baseTime).TotalMilliseconds;

    public static DateTime GetDateTimeFromTimestampSec(long ts) => baseTime.AddSeconds(ts);

    /// <summary>
    /// The parts run from year to second in fixed widths, so sorting the texts sorts the times.
    /// </summary>
    public static string GetDateTimeString(DateTime dt) => dt.ToString("yyyy_MM_dd_HH_mm_ss", CultureInfo.InvariantCulture);

    public static string GetTimeString(DateTime dt) => dt.ToString("HH_mm_ss", CultureInfo.InvariantCulture);

    public static string GetTodayDateTimeString() => GetDateTimeString(DateTime.Now);

    public static string GetTodayTimeString() => GetTimeString(DateTime.Now);
}
