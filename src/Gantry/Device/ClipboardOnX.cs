using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading;

namespace Gantry.Device;

/// <summary>
/// Reads the clipboard on Linux, where the program from which a text was copied sends it on request. The window library would wait for the
/// answer without a timeout, so the game would hang if the other program hangs. It would also wait forever if the drawing thread received
/// the answer instead, because both threads use the same connection to the X server. So this class has its own connection, and a timeout.
/// </summary>
internal static unsafe partial class ClipboardOnX
{
    /// <summary>Number of the X event that answers a request for the clipboard.</summary>
    private const int Answer = 31;

    /// <summary>Format of a property that holds a text: 8 bits for each unit.</summary>
    private const int Letters = 8;

    /// <summary>Index of the field in the answer that says where the text is; 0 there = the request was refused.</summary>
    private const int PlaceInAnswer = 7;

    /// <summary>At most this much of a text is read, in units of four bytes.</summary>
    private const int LongestText = 1 << 16;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(0.5);

    private static nint display;
    private static nint window;
    private static nint clipboard;
    private static nint text;
    private static nint place;

    /// <summary>The window library's window, if it has put a text of this program into the clipboard; else 0.</summary>
    private static nint writer;

    /// <summary>The last text that this program has put into the clipboard.</summary>
    private static string written = "";

    /// <returns>False on other systems, and when the X library or the X server is missing.</returns>
    public static bool Open()
    {
        if (!OperatingSystem.IsLinux())
            return false;
        try
        {
            display = OpenX(null);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return false;
        }
        if (display == 0)
            return false;
        window = MakeWindow(display, RootOf(display), 0, 0, 1, 1, 0, 0, 0);
        clipboard = NameOf(display, "CLIPBOARD", 0);
        text = NameOf(display, "UTF8_STRING", 0);
        place = NameOf(display, "RUNE_CLASH_PASTED", 0);
        return true;
    }

    /// <summary>Remembers a text of this program. Call it after the window library has put the text into the clipboard.</summary>
    public static void NoteWritten(string own) => (writer, written) = (OwnerOf(display, clipboard), own);

    /// <returns>null when the clipboard holds no text, or when the other program doesn't send it in time and as a whole.</returns>
    public static string? Read()
    {
        nint owner = OwnerOf(display, clipboard);
        if (owner == 0)
            return null;
        // the clipboard belongs to this program, which can't answer itself while it waits
        if (owner == writer)
            return written;
        nint* told = stackalloc nint[24];
        // removes answers that came after the last timeout
        while (Hear(display, window, Answer, told) != 0) { }
        _ = Ask(display, clipboard, text, place, window, 0);
        _ = Flush(display);
        for (long start = Stopwatch.GetTimestamp(); Hear(display, window, Answer, told) == 0; Thread.Sleep(1))
        {
            if (Stopwatch.GetElapsedTime(start) > Patience)
                return null;
        }
        if (told[PlaceInAnswer] == 0)
            return null;
        const int anyKind = 0;
        int fault = Take(
            display,
            window,
            place,
            from: 0,
            LongestText,
            isRemoved: 1,
            wanted: anyKind,
            out nint kind,
            out int size,
            out nint length,
            out _,
            out nint letters
        );
        if (fault != 0)
            return null;
        string? pasted = kind == text && size == Letters ? Marshal.PtrToStringUTF8(letters, (int)length) : null;
        if (letters != 0)
            _ = Free(letters);
        return pasted;
    }

    public static void Close()
    {
        if (display != 0)
            _ = CloseX(display);
        display = writer = 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenX(string? name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseX(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint RootOf(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XCreateSimpleWindow")]
    private static partial nint MakeWindow(
        nint display,
        nint parent,
        int x,
        int y,
        uint width,
        uint height,
        uint edge,
        nint edgeColor,
        nint color
    );

    [LibraryImport("libX11.so.6", EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint NameOf(nint display, string name, int onlyKnown);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetSelectionOwner")]
    private static partial nint OwnerOf(nint display, nint selection);

    [LibraryImport("libX11.so.6", EntryPoint = "XConvertSelection")]
    private static partial int Ask(nint display, nint selection, nint kind, nint place, nint window, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XFlush")]
    private static partial int Flush(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XCheckTypedWindowEvent")]
    private static partial int Hear(nint display, nint window, int kind, nint* told);

    [LibraryImport("libX11.so.6", EntryPoint = "XGetWindowProperty")]
    private static partial int Take(
        nint display,
        nint window,
        nint place,
        nint from,
        nint longest,
        int isRemoved,
        nint wanted,
        out nint kind,
        out int size,
        out nint length,
        out nint left,
        out nint content
    );

    [LibraryImport("libX11.so.6", EntryPoint = "XFree")]
    private static partial int Free(nint memory);
}
