using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// A clock that goes on while the computer sleeps, and that players can't set. On Windows the stopwatch is such a clock. On other systems
/// it stops during sleep.
/// </summary>
internal static partial class WakefulTime
{
    /// <summary>The system's number for such a clock; −1 = the stopwatch is used.</summary>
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
