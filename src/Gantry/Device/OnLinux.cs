using Raylib_cs;

namespace Gantry.Device;

internal static unsafe class OnLinux
{
    /// <summary>
    /// Moves the window into the screen, and makes it smaller if necessary. Some window managers don't do that, so its title or its edges
    /// could lie outside.
    /// </summary>
    public static void Fit()
    {
        const string screens = "glfwGetMonitors";
        const string free = "glfwGetMonitorWorkarea";
        const string frame = "glfwGetWindowFrameSize";
        const string size = "glfwGetWindowSize";
        const string place = "glfwGetWindowPos";
        const string resize = "glfwSetWindowSize";
        const string move = "glfwSetWindowPos";
        if (!OperatingSystem.IsLinux() || HiddenFunctions.Find(screens, free, frame, size, place, resize, move) is not { } at)
            return;
        nint window = (nint)Raylib.GetWindowHandle();
        int count;
        int left;
        int top;
        int right;
        int bottom;
        int x;
        int y;
        int width;
        int height;
        nint* all = ((delegate* unmanaged[Cdecl]<int*, nint*>)at[screens].Address)(&count);
        int own = Raylib.GetCurrentMonitor();
        if (own >= count)
            return;
        ((delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, void>)at[free].Address)(all[own], &x, &y, &width, &height);
        Box room = new(x, y, x + width, y + height);
        ((delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, void>)at[frame].Address)(window, &left, &top, &right, &bottom);
        ((delegate* unmanaged[Cdecl]<nint, int*, int*, void>)at[place].Address)(window, &x, &y);
        ((delegate* unmanaged[Cdecl]<nint, int*, int*, void>)at[size].Address)(window, &width, &height);
        if (room.PlaceFor(new(x - left, y - top, x + width + right, y + height + bottom), left + right, top + bottom) is not { } better)
            return;
        ((delegate* unmanaged[Cdecl]<nint, int, int, void>)at[resize].Address)(
            window,
            better.Width - left - right,
            better.Height - top - bottom
        );
        ((delegate* unmanaged[Cdecl]<nint, int, int, void>)at[move].Address)(window, better.Left + left, better.Top + top);
    }
}
