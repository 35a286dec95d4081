using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// On Linux, hides keys from the game that the player presses while using an input method. The Enter that confirms a Japanese word must not
/// send the message, and Backspace must not delete letters in the text field. The window library reports each key before the input method
/// has handled it. Keys that the input method has taken but doesn't need come back with their old timestamp, and are reported to the game
/// only then.
/// </summary>
internal static unsafe class InputMethod
{
    private const int KeyPressed = 2;

    /// <summary>The fields of an X key event that are needed here, at their positions in memory.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct KeyEvent
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(56)]
        public ulong Time;

        [FieldOffset(84)]
        public int ScanCode;
    }

    private record struct Asked(int Key, ulong Time, bool IsUp);

    private static readonly Dictionary<int, Asked> Latest = [];

    private static delegate* unmanaged[Cdecl]<KeyEvent*, nuint, int> filter;
    private static bool isAsked;
    private static ulong askedAt;

    /// <summary>
    /// Replaces the function by which the window library passes keys to input methods, so that <see cref="Filter"/> sees what they do with
    /// each key.
    /// </summary>
    public static void Watch()
    {
        const string libraryState = "_glfw";
        if (
            !OperatingSystem.IsLinux()
            || !Environment.Is64BitProcess
            || HiddenFunctions.Find(libraryState) is not { } found
            || !NativeLibrary.TryLoad("libX11.so.6", out nint system)
            || !NativeLibrary.TryGetExport(system, "XFilterEvent", out nint original)
        )
            return;
        (nint address, int size) = found[libraryState];
        Span<nint> state = new((void*)address, size / sizeof(nint));
        int place = state.IndexOf(original);
        if (place < 0)
            return;
        filter = (delegate* unmanaged[Cdecl]<KeyEvent*, nuint, int>)original;
        state[place] = (nint)(delegate* unmanaged[Cdecl]<KeyEvent*, nuint, int>)&Filter;
    }

    /// <summary>
    /// Whether the input method has taken the key that is being reported. If the key comes back, <see cref="Filter"/> reports it.
    /// </summary>
    public static bool Keeps(int key, int scanCode)
    {
        if (isAsked)
            Latest[scanCode] = new Asked(key, askedAt, false);
        return isAsked;
    }

    public static void LetGo(int scanCode)
    {
        if (Latest.TryGetValue(scanCode, out Asked asked))
            Latest[scanCode] = asked with { IsUp = true };
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Filter(KeyEvent* happened, nuint window)
    {
        // copied, because some input methods clear the event
        KeyEvent before = *happened;
        int isTaken = filter(happened, window);
        isAsked = isTaken != 0 && before.Type == KeyPressed;
        askedAt = before.Time;
        if (isTaken != 0 || before.Type != KeyPressed)
            return isTaken;
        // a key that the input method had taken comes back with its old time
        if (Latest.TryGetValue(before.ScanCode, out Asked asked) && before.Time <= asked.Time)
        {
            InputEvents.Press(asked.Key, before.ScanCode);
            if (asked.IsUp)
                InputEvents.LetGo(asked.Key, before.ScanCode);
        }
        return isTaken;
    }
}
