using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Only one thread at a time may call the graphics driver. <see cref="Leave"/> releases it, and <see cref="Take"/> gets it for the calling
/// thread.
/// </summary>
internal interface IDriverHold
{
    void Take();
    void Leave();
}

/// <summary>
/// Passes the driver from thread to thread on Linux. <see cref="Find"/> must be called by the thread that has opened the window.
/// </summary>
internal sealed partial class DriverHold : IDriverHold
{
    private readonly nint display = CurrentDisplay();
    private readonly nint window = CurrentWindow();
    private readonly nint context = CurrentContext();

    /// <returns>null on other systems, and when there is no window that was opened through GLX.</returns>
    public static DriverHold? Find()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            DriverHold hold = new();
            return hold.display != 0 && hold.context != 0 ? hold : null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    public void Take() => _ = MakeCurrent(display, window, context);

    public void Leave() => _ = MakeCurrent(display, 0, 0);

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    private static partial nint CurrentDisplay();

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDrawable")]
    private static partial nint CurrentWindow();

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentContext")]
    private static partial nint CurrentContext();

    [LibraryImport("libGL.so.1", EntryPoint = "glXMakeCurrent")]
    private static partial int MakeCurrent(nint display, nint window, nint context);
}
