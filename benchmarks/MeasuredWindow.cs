using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

internal static class MeasuredWindow
{
    /// <returns>null if no window can be opened. The reason is printed.</returns>
    public static GameWindow? Open(string title)
    {
        GameWindow? window = GameWindow.Open(title, 1280, 720, out string reason);
        if (window == null)
            Console.Error.WriteLine(reason);
        return window;
    }

    /// <summary>Runs the whole game, from <see cref="MainSystem.Begin"/> until it quits.</summary>
    /// <returns>false if no window can be opened.</returns>
    public static bool Play(string title)
    {
        Folders.Assets = Repository.Find("packed")!;
        Log.ToConsole = false;
        // Closes the page with the terms by itself. Otherwise the game would wait until a player accepts them.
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
