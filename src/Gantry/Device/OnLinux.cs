/*
 * Compares the window's outer box, with title and edges, to the part of its screen that is free
 * for windows, and moves or shrinks the window if `PlaceFor` gives a better box. The window
 * library's functions are looked up by name and called through pointers of the types below. They
 * report place and size without the edges, so these are added for the comparison and taken off
 * again afterwards.
 */
using Raylib_cs;
using unsafe GetFour = delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, void>;
using unsafe GetScreens = delegate* unmanaged[Cdecl]<int*, nint*>;
using unsafe GetTwo = delegate* unmanaged[Cdecl]<nint, int*, int*, void>;
using unsafe SetTwo = delegate* unmanaged[Cdecl]<nint, int, int, void>;

namespace Gantry.Device;

/// <summary>The counterpart of <see cref="OnWindows.Fit"/> for Linux. Does nothing on other systems.</summary>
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
        GetScreens getScreens = (GetScreens)at[screens].Address;
        GetFour getFreeArea = (GetFour)at[free].Address;
        GetFour getFrame = (GetFour)at[frame].Address;
        GetTwo getPlace = (GetTwo)at[place].Address;
        GetTwo getSize = (GetTwo)at[size].Address;
        SetTwo setSize = (SetTwo)at[resize].Address;
        SetTwo setPlace = (SetTwo)at[move].Address;
        nint* all = getScreens(&count);
        int own = Raylib.GetCurrentMonitor();
        // Also ends here when no screen is reported: with a count of 0 even index 0 is too high,
        // so `all` is not read.
        if (own >= count)
            return;
        getFreeArea(all[own], &x, &y, &width, &height);
        // Built before `getPlace` and `getSize` overwrite the same four variables with the
        // window's values.
        Box room = new(x, y, x + width, y + height);
        getFrame(window, &left, &top, &right, &bottom);
        getPlace(window, &x, &y);
        getSize(window, &width, &height);
        Box outer = new(x - left, y - top, x + width + right, y + height + bottom);
        if (room.PlaceFor(outer, left + right, top + bottom) is not { } better)
            return;
        // With edges of 1 and a title of 30, a better box of 1280 × 720 at 0, 0 gives an inner
        // size of 1278 × 689 at 1, 30.
        setSize(window, better.Width - left - right, better.Height - top - bottom);
        setPlace(window, better.Left + left, better.Top + top);
    }
}
