using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

internal static class MeasuredWindow
{
    /// <returns>
    /// null if the window could not be opened. The reason is printed. Without a suitable display, <see cref="GameWindow.Open"/> ends the
    /// program instead.
    /// </returns>
    public static GameWindow? Open(string title)
    {
        GameWindow? window = GameWindow.Open(title, 1280, 720, out string reason);
        if (window == null)
            Console.Error.WriteLine(reason);
        return window;
    }

    /// <summary>
    /// Runs the whole game until it quits. Set <see cref="MainSystem.Begin"/> before, to choose what it does at its start.
    /// </summary>
    /// <returns>false if the window could not be opened.</returns>
    public static bool Play(string title)
    {
        Folders.Assets = Repository.Find("packed")!;
        Log.ToConsole = false;
        // Nobody is there to read the pages of the publisher's platform, such as its terms of service, so they close by themselves.
        Sdk.HomePages.HasReader = false;
        using GameWindow? window = Open(title);
        if (window == null)
            return false;
        using SceneRenderer renderer = new(window.MakeDevice());
        Engine.Renderer = renderer;
        window.Poll();
        MainSystem.LoadMain();
        window.Run();
        return true;
    }
}
