using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>
/// Reports each key, character, click and wheel step to <see cref="Feed"/>, so nothing is lost in a slow frame. When the window library is
/// asked after each poll instead, it knows at most 16 characters, one wheel step and the current state of a button.
/// </summary>
internal static unsafe class InputEvents
{
    private const int Release = 0;

    private static readonly Dictionary<int, Key> KeysDown = [];

    private static Vec2 pointer;

    // `next…` are the window library's own listeners. `Listen` replaces them by the methods `Hear…`, which call them first, so that the
    // library still notices all input.
    private static delegate* unmanaged[Cdecl]<nint, int, int, int, int, void> nextKey;
    private static delegate* unmanaged[Cdecl]<nint, uint, void> nextCharacter;
    private static delegate* unmanaged[Cdecl]<nint, int, int, int, void> nextButton;
    private static delegate* unmanaged[Cdecl]<nint, double, double, void> nextMove;
    private static delegate* unmanaged[Cdecl]<nint, double, double, void> nextScroll;
    private static delegate* unmanaged[Cdecl]<int, int, sbyte*> nameOfKey;

    /// <returns>False when the events are not available on this system. Then the window library has to be asked after each poll.</returns>
    public static bool Listen()
    {
        const string key = "glfwSetKeyCallback";
        const string character = "glfwSetCharCallback";
        const string button = "glfwSetMouseButtonCallback";
        const string move = "glfwSetCursorPosCallback";
        const string scroll = "glfwSetScrollCallback";
        const string name = "glfwGetKeyName";
        // Sets a listener with one of these functions, and returns the listener that was set before.
        Func<string, nint, nint>? hear = OnWindows.Find();
        if (HiddenFunctions.Find(key, character, button, move, scroll, name) is { } at)
        {
            nint window = (nint)Raylib.GetWindowHandle();
            hear = (function, listener) => ((delegate* unmanaged[Cdecl]<nint, nint, nint>)at[function].Address)(window, listener);
            nameOfKey = (delegate* unmanaged[Cdecl]<int, int, sbyte*>)at[name].Address;
        }
        if (hear == null)
            return false;
        nextKey = (delegate* unmanaged[Cdecl]<nint, int, int, int, int, void>)hear(
            key,
            (nint)(delegate* unmanaged[Cdecl]<nint, int, int, int, int, void>)&HearKey
        );
        nextCharacter = (delegate* unmanaged[Cdecl]<nint, uint, void>)hear(
            character,
            (nint)(delegate* unmanaged[Cdecl]<nint, uint, void>)&HearCharacter
        );
        nextButton = (delegate* unmanaged[Cdecl]<nint, int, int, int, void>)hear(
            button,
            (nint)(delegate* unmanaged[Cdecl]<nint, int, int, int, void>)&HearButton
        );
        nextMove = (delegate* unmanaged[Cdecl]<nint, double, double, void>)hear(
            move,
            (nint)(delegate* unmanaged[Cdecl]<nint, double, double, void>)&HearMove
        );
        nextScroll = (delegate* unmanaged[Cdecl]<nint, double, double, void>)hear(
            scroll,
            (nint)(delegate* unmanaged[Cdecl]<nint, double, double, void>)&HearScroll
        );
        InputMethod.Watch();
        return true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearKey(nint window, int key, int scanCode, int action, int modifiers)
    {
        nextKey(window, key, scanCode, action, modifiers);
        if (key <= 0)
            return;
        if (action == Release)
            LetGo(key, scanCode);
        else if (!InputMethod.Keeps(key, scanCode))
            Press(key, scanCode);
    }

    /// <summary>Also called for a key that an input method has not used.</summary>
    internal static void Press(int key, int scanCode)
    {
        if (KeysDown.TryAdd(key, Written((Key)key, scanCode)))
            Feed.KeyDown(KeysDown[key]);
        // Backspace is reported like a character, also when it repeats, so that it stays in order with the typed text.
        if ((Key)key == Key.Backspace)
            Feed.Type("\b");
    }

    internal static void LetGo(int key, int scanCode)
    {
        InputMethod.LetGo(scanCode);
        if (KeysDown.Remove(key, out Key released))
            Feed.KeyUp(released);
    }

    /// <summary>
    /// Names a key by the letter that it writes in the player's keyboard layout, so that Ctrl+A also works on a French keyboard, where the
    /// A is at another place. Keys that write no Latin letter are named by their position on a US keyboard.
    /// </summary>
    private static Key Written(Key key, int scanCode)
    {
        if (key is <= Key.Space or >= Key.Escape)
            return key;
        char letter = OperatingSystem.IsWindows() ? OnWindows.LetterAt(scanCode) : NameOf((int)key, scanCode);
        return letter is >= 'A' and <= 'Z' ? (Key)letter : key;
    }

    /// <summary>The letter that a key writes, as a capital. For keys that write no Latin letter, something else than A to Z.</summary>
    private static char NameOf(int key, int scanCode)
    {
        const int lowerCaseBit = 0x20;
        sbyte* name = nameOfKey(key, scanCode);
        return name != null && name[1] == 0 ? (char)(name[0] & ~lowerCaseBit) : '\0';
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearCharacter(nint window, uint character)
    {
        nextCharacter(window, character);
        if (Rune.TryCreate(character, out Rune typed))
            Feed.Type(typed.ToString());
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearButton(nint window, int button, int action, int modifiers)
    {
        nextButton(window, button, action, modifiers);
        if (button == (int)MouseButton.Right && action != Release)
            Feed.GiveUp();
        if (button != (int)MouseButton.Left)
            return;
        GameWindow.TellFocus();
        if (action == Release)
        {
            Feed.Release();
            return;
        }
        // When the pointer leaves the window, `GameWindow` reports a place outside. If the pointer comes back exactly where it left, no
        // movement is reported, so its place is reported here.
        Feed.Move(GameWindow.ToPixels(pointer));
        Feed.Press();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearMove(nint window, double x, double y)
    {
        nextMove(window, x, y);
        pointer = new Vec2((float)x, (float)y);
        Feed.Move(GameWindow.ToPixels(pointer));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearScroll(nint window, double x, double y)
    {
        nextScroll(window, x, y);
        if (y != 0)
            Feed.Wheel((float)y);
    }
}
