namespace Gantry;

/// <summary>Text that other programs share. Without a window it is kept for this run only.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => Read?.Invoke() ?? own;
        set
        {
            own = value;
            Write?.Invoke(value);
        }
    }

    /// <summary>The window's ways to it.</summary>
    internal static Func<string?>? Read { get; set; }

    internal static Action<string>? Write { get; set; }

    internal static void Reset() => own = "";
}
