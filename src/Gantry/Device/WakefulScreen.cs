/*
 * Passes on at most one report per `Pause`, however often `Keep` is called, through a different
 * system function on Windows, macOS and Linux. Static fields carry the time of the last attempt
 * and the handles over to the next call. Once a library, function or X display turns out to be
 * missing, `isImpossible` ends all further attempts.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Keeps the screen from turning off while the player watches a long battle without any input. It tells the system now and then that the
/// player is there. Nothing has to be undone when the game ends.
/// </summary>
internal static partial class WakefulScreen
{
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(25);

    /// <summary>
    /// Without the flag that makes the state last, Windows only restarts its idle timers, so the
    /// call has to be repeated.
    /// </summary>
    private const uint NeedsSystem = 1;
    private const uint NeedsDisplay = 2;
    private const uint Utf8 = 0x08000100;

    private static long told;
    private static nint display;
    private static nint reason;
    /// <summary>
    /// macOS writes its number here and gets it back at the next call, which then renews the same
    /// assertion instead of adding another.
    /// </summary>
    private static uint assertion;
    private static bool isImpossible;

    public static void Keep()
    {
        if (isImpossible || (told != 0 && Stopwatch.GetElapsedTime(told) < Pause))
            return;
        told = Stopwatch.GetTimestamp();
        try
        {
            if (OperatingSystem.IsWindows())
                _ = NeedOnWindows(NeedsSystem | NeedsDisplay);
            else if (OperatingSystem.IsMacOS())
            {
                // Made once and kept for later calls, since each text made this way would have to
                // be released.
                if (reason == 0)
                    reason = MakeText(0, "A battle is watched", Utf8);
                _ = DeclareOnMac(reason, 0, ref assertion);
            }
            else if (OperatingSystem.IsLinux())
                TellX();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            isImpossible = true;
        }
    }

    private static void TellX()
    {
        if (display == 0)
            display = OpenX(null);
        isImpossible = display == 0;
        if (isImpossible)
            return;
        _ = ResetX(display);
        // X requests wait in a buffer, and nothing else is done with this connection that would
        // send them.
        _ = FlushX(display);
    }

    [LibraryImport("kernel32", EntryPoint = "SetThreadExecutionState")]
    private static partial uint NeedOnWindows(uint what);

    [LibraryImport("/System/Library/Frameworks/IOKit.framework/IOKit", EntryPoint = "IOPMAssertionDeclareUserActivity")]
    private static partial int DeclareOnMac(nint name, int kind, ref uint assertion);

    [LibraryImport(
        "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation",
        EntryPoint = "CFStringCreateWithCString",
        StringMarshalling = StringMarshalling.Utf8
    )]
    private static partial nint MakeText(nint allocator, string text, uint encoding);

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenX(string? name);

    [LibraryImport("libX11.so.6", EntryPoint = "XResetScreenSaver")]
    private static partial int ResetX(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XFlush")]
    private static partial int FlushX(nint display);
}
