using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>Goes on while the computer sleeps, and nobody can set it. On Windows the stopwatch does that by itself; elsewhere it sleeps, too.</summary>
internal static partial class WakefulTime
{
    /// <summary>The system's number of a clock that does; below 0 = the stopwatch.</summary>
    private static readonly int Kind =
        OperatingSystem.IsLinux() ? 7
        : OperatingSystem.IsMacOS() ? 6
        : -1;

    public static double Seconds =>
        Kind >= 0 && Read(Kind, out Moment now) == 0
            ? now.Seconds + now.Nanoseconds * 1e-9
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    private readonly record struct Moment(nint Seconds, nint Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Moment time);
}
