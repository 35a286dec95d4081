using System.Runtime.InteropServices;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>
/// Functions for Windows. A listener is a function that the window library calls, for example when a key is pressed. On Windows,
/// <see cref="HiddenFunctions"/> can't find the library's functions that set listeners. But each window refers to the library's state in
/// memory, and <see cref="Find"/> makes it possible to set the listeners there.
/// </summary>
internal static unsafe partial class OnWindows
{
    private const int PlaceToKey = 1;

    /// <summary>
    /// Offset at which a library stores the position of its header. <see cref="SizeAt"/> is the offset in the header at which the library's
    /// size is stored.
    /// </summary>
    private const int HeaderAt = 0x3c;
    private const int SizeAt = 0x50;

    /// <summary>Milliseconds between two calls of the timer.</summary>
    private const int Beat = 10;

    /// <summary>
    /// Index in the library's state of a listener that is never set, the one for characters with modifiers. The next one, for dropped
    /// files, is always set. <see cref="Find"/> checks both to make sure that <see cref="Places"/> are right.
    /// </summary>
    private const int Unheard = 106;
    private const int AfterThem = 107;

    private const int NearestScreen = 2;
    private const int KeepOrder = 4;

    private static Action? beat;

    /// <summary>Information about a screen from the Windows API: the whole screen, and the part that the taskbar leaves free.</summary>
    private record struct ScreenInfo(int Size, Box Whole, Box Free, int Kind);

    /// <summary>
    /// Indexes of the listeners in the library's state, by the function that sets them. They may differ in another version of the library.
    /// The state is treated as an array of addresses.
    /// </summary>
    private static readonly Dictionary<string, int> Places = new()
    {
        ["glfwSetMouseButtonCallback"] = 100,
        ["glfwSetCursorPosCallback"] = 101,
        ["glfwSetScrollCallback"] = 103,
        ["glfwSetKeyCallback"] = 104,
        ["glfwSetCharCallback"] = 105,
    };

    /// <returns>
    /// A function that gets a name in <see cref="Places"/> and a listener. It sets the listener and returns the former one, as the
    /// library's function of that name does. null if the listeners can't be found, for example on other systems or with another version of
    /// the library.
    /// </returns>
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
        nint header = library + *(int*)(library + HeaderAt);
        nint end = library + *(int*)(header + SizeAt);
        // At first all listeners belong to the library itself, and the one at Unheard is not set. Another version of the library would look
        // different.
        bool IsInLibrary(int place) => state[place] > library && state[place] < end;
        if (!Places.Values.Append(AfterThem).All(IsInLibrary) || state[Unheard] != 0)
            return null;
        return (function, listener) =>
        {
            ref nint place = ref state[Places[function]];
            nint former = place;
            place = listener;
            return former;
        };
    }

    /// <summary>
    /// Moves the window into the screen, and makes it smaller if necessary. Windows would leave its title outside, for example on small
    /// laptops with a display scale of 150 %.
    /// </summary>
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

    /// <param name="step">Called many times a second, also while the player moves the window.</param>
    public static void KeepGoing(Action step)
    {
        if (!OperatingSystem.IsWindows())
            return;
        beat = step;
        _ = SetTimer((nint)Raylib.GetWindowHandle(), 1, Beat, (nint)(delegate* unmanaged<nint, uint, nint, uint, void>)&OnTimer);
    }

    /// <returns>
    /// The Latin letter of this key in the player's keyboard layout, as a capital. For keys without one, something else than A to Z.
    /// </returns>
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
