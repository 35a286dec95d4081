using System.IO;
using Gantry.Device;

namespace Gantry.Tests;

public sealed class WindowLibraryTests
{
    /// <summary>
    /// Without the first six functions, clicks and typed characters can get lost in a slow frame. Without the others, a part of the window
    /// can lie outside the screen on Linux. Windows is not tested, because the class `OnWindows` works without them.
    /// </summary>
    [Theory]
    [InlineData("linux-x64", "libraylib.so")]
    [InlineData("osx-arm64", "libraylib.dylib")]
    [InlineData("osx-x64", "libraylib.dylib")]
    public void The_functions_that_the_window_library_does_not_export_are_found_on_each_system(string system, string file)
    {
        HashSet<string> names =
        [
            "glfwSetKeyCallback",
            "glfwSetCharCallback",
            "glfwSetMouseButtonCallback",
            "glfwSetCursorPosCallback",
            "glfwSetScrollCallback",
            "glfwGetKeyName",
            "glfwGetMonitors",
            "glfwGetMonitorWorkarea",
            "glfwGetWindowFrameSize",
            "glfwGetWindowSize",
            "glfwGetWindowPos",
            "glfwSetWindowSize",
            "glfwSetWindowPos",
        ];

        Dictionary<string, (nint Address, int Size)> found = HiddenFunctions.Read(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "runtimes", system, "native", file)),
            names
        );

        Assert.Equal(names.Order(), found.Keys.Order());
        Assert.Equal(names.Count, found.Values.Select(place => place.Address).Distinct().Count());
        Assert.DoesNotContain(0, found.Values.Select(place => place.Address));
    }
}
