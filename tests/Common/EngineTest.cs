using System.IO;

namespace RuneClash.Tests;

/// <summary>
/// The engine is static and exists once for the whole process. So each test begins with an empty world and its own folders.
/// </summary>
public abstract class EngineTest : IDisposable
{
    protected const double Tick = 1 / 60.0;

    protected EngineTest()
    {
        Folder = Directory.CreateTempSubdirectory("gantry").FullName;
        Folders.Data = Path.Combine(Folder, "data");
        Folders.Assets = Path.Combine(Folder, "assets");
        Directory.CreateDirectory(Folders.Assets);
        Log.ToConsole = false;
        Engine.Reset();
    }

    protected string Folder { get; }

    protected static string[] Complaints => [.. Log.Recent.Where(entry => entry.Kind != LogKind.Info).Select(entry => entry.Message)];

    /// <summary>The game's content folder, for tests that need its fonts.</summary>
    protected static string ContentFolder() => Repository.Find("content")!;

    protected static void Steps(int count, double seconds = Tick)
    {
        for (int i = 0; i < count; i++)
            Engine.Step(seconds);
    }

    public void Dispose()
    {
        Engine.Reset();
        Directory.Delete(Folder, true);
        GC.SuppressFinalize(this);
    }
}
