using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Keeps from the game what the player does within an input method: the Enter that confirms a Japanese word must not send
/// the message, nor Backspace take letters that stand in the field already. The window library reports each key before
/// the input method has answered, so this listens to the answers: a key that it didn't want comes back, with its old time.
/// </summary>
internal static unsafe class InputMethod
{
    private const int KeyPressed = 2;

    /// <summary>The start of the window system's event, as it lies in memory.</summary>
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

    /// <summary>Puts itself between the window library and the function through which input methods get their keys.</summary>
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

    /// <summary>Whether the key that is being reported went to the input method. If it comes back, it is pressed then.</summary>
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
        // some input methods wipe the event
        KeyEvent before = *happened;
        int isTaken = filter(happened, window);
        isAsked = isTaken != 0 && before.Type == KeyPressed;
        askedAt = before.Time;
        if (isTaken == 0 && before.Type == KeyPressed && Latest.TryGetValue(before.ScanCode, out Asked asked) && before.Time <= asked.Time)
        {
            InputEvents.Press(asked.Key, before.ScanCode);
            if (asked.IsUp)
                InputEvents.LetGo(asked.Key, before.ScanCode);
        }
        return isTaken;
    }
}
