namespace Gantry;

/// <summary>The clipboard for text, which other programs share. Without a window the text is known only to this program.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => Read == null ? own : Read() ?? "";
        set
        {
            own = value;
            Write?.Invoke(value);
        }
    }

    /// <summary>
    /// Reads the clipboard of the system. The function returns null if it finds no text. The property is null while there is no window.
    /// </summary>
    internal static Func<string?>? Read { get; set; }

    /// <summary>Writes to the clipboard of the system. The property is null while there is no window.</summary>
    internal static Action<string>? Write { get; set; }

    internal static void Reset() => own = "";
}
