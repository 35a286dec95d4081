namespace Gantry;

/// <summary>
/// The keys of a US keyboard. In other keyboard layouts a letter key is named by the letter that it writes, if the system reports it, and
/// any other key by its position. The numbers are those of the window library.
/// </summary>
public enum Key
{
    None = 0,
    Space = 32,
    Apostrophe = 39,
    Comma = 44,
    Minus = 45,
    Period = 46,
    Slash = 47,
    D0 = 48,
    D1,
    D2,
    D3,
    D4,
    D5,
    D6,
    D7,
    D8,
    D9,
    Semicolon = 59,
    Equal = 61,
    A = 65,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    LeftBracket = 91,
    Backslash,
    RightBracket,
    Grave = 96,
    Escape = 256,
    Return,
    Tab,
    Backspace,
    Insert,
    Delete,
    Right,
    Left,
    Down,
    Up,
    PageUp,
    PageDown,
    Home,
    End,
    CapsLock = 280,
    ScrollLock,
    NumLock,
    PrintScreen,
    Pause,
    F1 = 290,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Pad0 = 320,
    Pad1,
    Pad2,
    Pad3,
    Pad4,
    Pad5,
    Pad6,
    Pad7,
    Pad8,
    Pad9,
    PadDecimal,
    PadDivide,
    PadMultiply,
    PadSubtract,
    PadAdd,
    PadEnter,
    PadEqual,
    LeftShift = 340,
    LeftControl,
    LeftAlt,
    LeftSuper,
    RightShift,
    RightControl,
    RightAlt,
    RightSuper,
    Menu,
}

/// <summary>The keyboard: which keys are down, and what was typed.</summary>
public static class Keys
{
    private const int Count = 512;
    private static readonly bool[] Downs = new bool[Count];

    /// <summary>The frame in which each key last went down. Comparing frames saves clearing the array in each frame.</summary>
    private static readonly int[] DownFrames = new int[Count];

    /// <summary>The frame in which each key was last released.</summary>
    private static readonly int[] UpFrames = new int[Count];
    private static char[] typed = new char[32];
    private static int typedCount;

    /// <summary>Characters that were typed since the last frame. Composed characters arrive complete, and Backspace is '\b'.</summary>
    public static ReadOnlySpan<char> Typed => typed.AsSpan(0, typedCount);

    public static bool WentDown(Key key) => IsNow(DownFrames[(int)key]);

    public static bool IsDown(Key key) => Downs[(int)key];

    public static bool WentUp(Key key) => IsNow(UpFrames[(int)key]);

    internal static bool Changed(int key) => IsNow(DownFrames[key & (Count - 1)]) || IsNow(UpFrames[key & (Count - 1)]);

    /// <summary>Whether a key that acts on text has gone down in this frame. See <see cref="Acts"/>.</summary>
    internal static bool HasActed { get; private set; }

    /// <summary>
    /// Whether a key acts on text instead of writing it: Enter, arrow keys and similar ones, and keys for characters together with Ctrl or
    /// Super.
    /// </summary>
    internal static bool Acts(int key) =>
        (Key)key is >= Key.Escape and < Key.CapsLock and not Key.Backspace or Key.PadEnter || (Key)key < Key.Escape && IsCommandDown;

    private static bool IsCommandDown =>
        IsDown(Key.LeftControl) || IsDown(Key.RightControl) || IsDown(Key.LeftSuper) || IsDown(Key.RightSuper);

    internal static void Begin()
    {
        typedCount = 0;
        HasActed = false;
    }

    internal static void Press(int key, bool down)
    {
        key &= Count - 1;
        if (Downs[key] == down)
            return;
        Downs[key] = down;
        (down ? DownFrames : UpFrames)[key] = Clock.Frame;
        HasActed |= down && Acts(key);
    }

    internal static void ReleaseAll()
    {
        for (int key = 0; key < Count; key++)
            Press(key, false);
    }

    internal static void Type(string text)
    {
        if (typedCount + text.Length > typed.Length)
            Array.Resize(ref typed, (typedCount + text.Length) * 2);
        text.CopyTo(typed.AsSpan(typedCount));
        typedCount += text.Length;
    }

    private static bool IsNow(int frame) => frame == Clock.Frame && frame > 0;

    internal static void Reset()
    {
        Array.Clear(Downs);
        Array.Clear(DownFrames);
        Array.Clear(UpFrames);
        typedCount = 0;
    }
}
