using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading;
using SkiaSharp;

namespace RuneClash.Tests;

/// <summary>A virtual X display. The processor draws its windows.</summary>
public sealed class VirtualDisplay : IDisposable
{
    private const int UsualWidth = 1400;
    private const int UsualHeight = 900;

    private readonly Process server;
    private readonly nint connection;
    private readonly int width;
    private readonly int height;

    public VirtualDisplay()
        : this(UsualWidth, UsualHeight) { }

    internal VirtualDisplay(int width, int height)
    {
        (this.width, this.height) = (width, height);
        server = Process.Start(
            new ProcessStartInfo("Xvfb", $"-displayfd 1 -screen 0 {width}x{height}x24 -noreset -nolisten tcp")
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        server.ErrorDataReceived += (_, _) => { };
        server.BeginErrorReadLine();
        Name = ":" + (server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("Xvfb did not start; ./test installs it"));
        connection = XOpenDisplay(Name);
        Assert.True(connection != 0, $"no connection to display {Name}");
    }

    public string Name { get; }

    /// <summary>Size in relation to the usual display, in which a window of 1280 × 720 fits.</summary>
    internal double Scale => width / (double)UsualWidth;

    /// <summary>Moves the pointer to a pixel, counted from the top left of the display.</summary>
    public void MoveTo(int x, int y)
    {
        _ = XTestFakeMotionEvent(connection, -1, x, y, 0);
        _ = XFlush(connection);
    }

    public void Hold(bool pressed)
    {
        _ = XTestFakeButtonEvent(connection, 1, pressed ? 1 : 0, 0);
        _ = XFlush(connection);
    }

    /// <param name="keys">Names of keys, such as "Escape" or "a".</param>
    public void Press(params ReadOnlySpan<string> keys)
    {
        foreach (string key in keys)
        foreach (int down in (ReadOnlySpan<int>)[1, 0])
        {
            _ = XTestFakeKeyEvent(connection, XKeysymToKeycode(connection, XStringToKeysym(key)), down, 0);
            _ = XFlush(connection);
            // Hold each key for a moment, as a player does.
            Thread.Sleep(40);
        }
    }

    public void Paste()
    {
        byte control = XKeysymToKeycode(connection, XStringToKeysym("Control_L"));
        _ = XTestFakeKeyEvent(connection, control, 1, 0);
        Press("v");
        _ = XTestFakeKeyEvent(connection, control, 0, 0);
        _ = XFlush(connection);
    }

    /// <summary>Takes the clipboard and never answers requests for its text, as a program that hangs.</summary>
    internal void CopyAndFallSilent()
    {
        _ = XSetSelectionOwner(connection, XInternAtom(connection, "CLIPBOARD", 0), XDefaultRootWindow(connection), 0);
        _ = XFlush(connection);
    }

    /// <summary>Gives the keyboard to the window under the pointer. There is no window manager that would do it.</summary>
    public void FocusPointed()
    {
        _ = XQueryPointer(connection, XDefaultRootWindow(connection), out _, out nint window, out _, out _, out _, out _, out _);
        _ = XSetInputFocus(connection, window, 1, 0);
        _ = XFlush(connection);
    }

    /// <summary>Moves the window that was opened last. It is in the middle of the display, above all others.</summary>
    internal void MoveWindowInTheMiddle(int x, int y)
    {
        MoveTo(width / 2, height / 2);
        _ = XQueryPointer(connection, XDefaultRootWindow(connection), out _, out nint window, out _, out _, out _, out _, out _);
        _ = XMoveWindow(connection, window, x, y);
        _ = XFlush(connection);
    }

    /// <summary>Sets the scale of the desktop. 96 is the normal one.</summary>
    internal void Enlarge(int dotsPerInch)
    {
        const int resources = 23;
        const int text = 31;
        const int replace = 0;
        string said = $"Xft.dpi:\t{dotsPerInch}\n";
        _ = XChangeProperty(connection, XDefaultRootWindow(connection), resources, text, 8, replace, said, said.Length);
        _ = XFlush(connection);
    }

    /// <summary>Resizes the window under the pointer.</summary>
    internal void ResizePointed(int newWidth, int newHeight)
    {
        _ = XQueryPointer(connection, XDefaultRootWindow(connection), out _, out nint window, out _, out _, out _, out _, out _);
        _ = XResizeWindow(connection, window, newWidth, newHeight);
        _ = XFlush(connection);
    }

    /// <summary>Takes a screenshot of the whole display.</summary>
    internal unsafe SKBitmap Photograph()
    {
        const int allPlanes = -1;
        const int wholePixels = 2;
        nint image = XGetImage(connection, XDefaultRootWindow(connection), 0, 0, width, height, allPlanes, wholePixels);
        // the address of the pixels comes after four numbers: width, height, offset and format
        nint pixels = Marshal.ReadIntPtr(image, 4 * sizeof(int));
        SKBitmap photograph = new(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque);
        new ReadOnlySpan<byte>((void*)pixels, width * height * 4).CopyTo(photograph.GetPixelSpan());
        _ = XFree(pixels);
        _ = XFree(image);
        return photograph;
    }

    public void Dispose()
    {
        _ = XCloseDisplay(connection);
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(string name);

    [DllImport("libX11.so.6")]
    private static extern int XCloseDisplay(nint connection);

    [DllImport("libX11.so.6")]
    private static extern int XFlush(nint connection);

    [DllImport("libX11.so.6")]
    private static extern nint XDefaultRootWindow(nint connection);

    [DllImport("libX11.so.6")]
    private static extern int XQueryPointer(
        nint connection,
        nint window,
        out nint root,
        out nint child,
        out int rootX,
        out int rootY,
        out int x,
        out int y,
        out uint mask
    );

    [DllImport("libX11.so.6")]
    private static extern int XSetInputFocus(nint connection, nint window, int revertTo, ulong time);

    [DllImport("libX11.so.6")]
    private static extern int XSetSelectionOwner(nint connection, nint selection, nint window, ulong time);

    [DllImport("libX11.so.6")]
    private static extern nint XInternAtom(nint connection, string name, int onlyKnown);

    [DllImport("libX11.so.6")]
    private static extern int XMoveWindow(nint connection, nint window, int x, int y);

    [DllImport("libX11.so.6")]
    private static extern int XResizeWindow(nint connection, nint window, int width, int height);

    [DllImport("libX11.so.6")]
    private static extern int XChangeProperty(
        nint connection,
        nint window,
        nint property,
        nint type,
        int bits,
        int mode,
        string data,
        int length
    );

    [DllImport("libX11.so.6")]
    private static extern nint XGetImage(nint connection, nint window, int x, int y, int width, int height, nint planes, int format);

    [DllImport("libX11.so.6")]
    private static extern int XFree(nint memory);

    [DllImport("libX11.so.6")]
    private static extern nuint XStringToKeysym(string name);

    [DllImport("libX11.so.6")]
    private static extern byte XKeysymToKeycode(nint connection, nuint keysym);

    [DllImport("libXtst.so.6")]
    private static extern int XTestFakeKeyEvent(nint connection, uint keycode, int pressed, nuint delay);

    [DllImport("libXtst.so.6")]
    private static extern int XTestFakeMotionEvent(nint connection, int screen, int x, int y, ulong delay);

    [DllImport("libXtst.so.6")]
    private static extern int XTestFakeButtonEvent(nint connection, uint button, int pressed, ulong delay);
}
