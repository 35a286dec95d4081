using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading;

namespace RuneClash.Tests;

/// <summary>A screen without a screen, for the whole test class. Draws with the processor.</summary>
public sealed class VirtualDisplay : IDisposable
{
    private readonly Process server;
    private readonly nint connection;

    public VirtualDisplay()
    {
        // without -noreset it starts anew whenever its last window closes, and the next window may find it gone
        server = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1400x900x24 -noreset -nolisten tcp") { RedirectStandardOutput = true, RedirectStandardError = true })!;
        server.ErrorDataReceived += (_, _) => { };
        server.BeginErrorReadLine();
        Name = ":" + (server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("Xvfb did not start; ./test installs it"));
        connection = XOpenDisplay(Name);
        Assert.True(connection != 0, $"no connection to display {Name}");
    }

    public string Name { get; }

    /// <summary>Pixels from the top left of the screen.</summary>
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

    /// <param name="keys">Names such as "Escape" or "a".</param>
    public void Press(params ReadOnlySpan<string> keys)
    {
        foreach (string key in keys)
            foreach (int down in (ReadOnlySpan<int>)[1, 0])
            {
                _ = XTestFakeKeyEvent(connection, XKeysymToKeycode(connection, XStringToKeysym(key)), down, 0);
                _ = XFlush(connection);
                // a key that is up again before the next frame was never seen by those who look at its state
                Thread.Sleep(40);
            }
    }

    /// <summary>Without a window manager nobody else gives a window the keyboard.</summary>
    public void FocusPointed()
    {
        _ = XQueryPointer(connection, XDefaultRootWindow(connection), out _, out nint window, out _, out _, out _, out _, out _);
        _ = XSetInputFocus(connection, window, 1, 0);
        _ = XFlush(connection);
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
    private static extern int XQueryPointer(nint connection, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y, out uint mask);

    [DllImport("libX11.so.6")]
    private static extern int XSetInputFocus(nint connection, nint window, int revertTo, ulong time);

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
