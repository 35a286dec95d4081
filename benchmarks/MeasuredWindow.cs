using Gantry;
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

    /// <summary>The whole game, from <see cref="MainSystem.Begin"/> until it is quit.</summary>
    /// <returns>False where no window opens.</returns>
    public static bool Play(string title)
    {
        Folders.Assets = Repository.Find("packed")!;
        Log.ToConsole = false;
        // the terms would wait for an answer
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
