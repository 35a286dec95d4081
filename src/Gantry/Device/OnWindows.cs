using System.Runtime.InteropServices;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>
/// On Windows the window library's functions have no names. But each window carries the library's state with it, and in that stand
/// those who hear of keys and clicks.
/// </summary>
internal static unsafe partial class OnWindows
{
    private const int PlaceToKey = 1;
    private const int HeaderAt = 0x3c;
    private const int SizeAt = 0x50;
    private const int Beat = 10;

    /// <summary>Nobody hears of characters with their modifiers, but of files that are dropped. One place further on or back it is not like that.</summary>
    private const int Unheard = 106;
    private const int AfterThem = 107;

    private const int NearestScreen = 2;
    private const int KeepOrder = 4;

    private static Action? beat;

    /// <summary>What the system tells of a screen: all of it, and the part that the taskbar leaves free.</summary>
    private record struct ScreenInfo(int Size, Box Whole, Box Free, int Kind);

    /// <summary>Where who is set by a function stands in the state of library version 3.4, counted in addresses.</summary>
    private static readonly Dictionary<string, int> Places = new()
    {
        ["glfwSetMouseButtonCallback"] = 100,
        ["glfwSetCursorPosCallback"] = 101,
        ["glfwSetScrollCallback"] = 103,
        ["glfwSetKeyCallback"] = 104,
        ["glfwSetCharCallback"] = 105,
    };

    /// <returns>Does what that function does: puts a listener in the place of another and returns the former. None with another version of the library.</returns>
    public static Func<string, nint, nint>? Find()
    {
        if (!OperatingSystem.IsWindows())
            return null;
        nint* state = (nint*)GetProperty((nint)Raylib.GetWindowHandle(), "GLFW");
        if (
            state == null
            || !Environment.Is64BitProcess
            || !NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out nint library)
        )
            return null;
        nint end = library + *(int*)(library + *(int*)(library + HeaderAt) + SizeAt);
        // so far the library listens itself, and to all around them but one
        if (Places.Values.Append(AfterThem).Any(place => state[place] <= library || state[place] >= end) || state[Unheard] != 0)
            return null;
        return (function, listener) =>
        {
            ref nint place = ref state[Places[function]];
            nint former = place;
            place = listener;
            return former;
        };
    }

    /// <summary>The system leaves a window that is larger than its screen where it is, with its title outside: on a small laptop that enlarges all by half, that is each.</summary>
    public static void Fit()
    {
        if (!OperatingSystem.IsWindows())
            return;
        nint window = (nint)Raylib.GetWindowHandle();
        ScreenInfo screen = new() { Size = sizeof(ScreenInfo) };
        if (
            GetScreen(ScreenOf(window, NearestScreen), ref screen) == 0
            || GetOuter(window, out Box outer) == 0
            || GetInner(window, out Box inner) == 0
        )
            return;
        if (screen.Free.PlaceFor(outer, outer.Width - inner.Width, outer.Height - inner.Height) is { } place)
            _ = Place(window, 0, place.Left, place.Top, place.Width, place.Height, KeepOrder);
    }

    /// <param name="step">Called many times a second, also while the system itself moves the window.</param>
    public static void KeepGoing(Action step)
    {
        if (!OperatingSystem.IsWindows())
            return;
        beat = step;
        _ = SetTimer((nint)Raylib.GetWindowHandle(), 1, Beat, (nint)(delegate* unmanaged<nint, uint, nint, uint, void>)&OnTimer);
    }

    /// <returns>The letter that the key at this place writes in the player's layout, or another key's number.</returns>
    public static char LetterAt(int scanCode) => (char)Translate((uint)scanCode, PlaceToKey);

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    public static partial int ShowMessage(nint window, string text, string title, uint kind);

    [UnmanagedCallersOnly]
    private static void OnTimer(nint window, uint message, nint timer, uint time) => beat?.Invoke();

    [LibraryImport("user32", EntryPoint = "MonitorFromWindow")]
    private static partial nint ScreenOf(nint window, uint otherwise);

    [LibraryImport("user32", EntryPoint = "GetMonitorInfoW")]
    private static partial int GetScreen(nint screen, ref ScreenInfo info);

    [LibraryImport("user32", EntryPoint = "GetWindowRect")]
    private static partial int GetOuter(nint window, out Box area);

    [LibraryImport("user32", EntryPoint = "GetClientRect")]
    private static partial int GetInner(nint window, out Box area);

    [LibraryImport("user32", EntryPoint = "SetWindowPos")]
    private static partial int Place(nint window, nint after, int left, int top, int width, int height, uint how);

    [LibraryImport("user32")]
    private static partial nint SetTimer(nint window, nint timer, uint milliseconds, nint listener);

    [LibraryImport("user32", EntryPoint = "GetPropW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint GetProperty(nint window, string name);

    [LibraryImport("user32", EntryPoint = "MapVirtualKeyW")]
    private static partial uint Translate(uint code, uint kind);
}
