using Gantry.Device;

namespace RuneClash.Benchmarks;

internal static class MeasuredWindow
{
    /// <returns>None where no window opens; why is told.</returns>
    public static GameWindow? Open(string title)
    {
        GameWindow? window = GameWindow.Open(title, 1280, 720, out string reason);
        if (window == null)
            Console.Error.WriteLine(reason);
        return window;
    }
}
