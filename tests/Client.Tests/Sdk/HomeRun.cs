using System.IO;
using Gantry;
using K.Logic;
using RuneClash.Sdk;
using VelmoraS;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>A platform and settings of its own, as on a machine where the game was never started.</summary>
internal sealed class HomeRun : IDisposable
{
    private readonly IOutside former = ClassLoader.Outside;
    private readonly string formerFolder = Folders.Data;

    public HomeRun()
    {
        Folders.Data = Directory.CreateTempSubdirectory("RuneClash-home-").FullName;
        Store.Reload();
        ClassLoader.Outside = Platform;
        Session.CreateSession();
    }

    public HomePlatform Platform { get; private set; } = new();

    /// <summary>A folder for a home server of its own, at ports that nobody uses. The game looks there too.</summary>
    /// <param name="opponentWait">Seconds until the computer sits down with who is not alone.</param>
    public static string MakeServerFolder(float opponentWait = 8)
    {
        string folder = Directory.CreateTempSubdirectory("home-").FullName;
        HomeSettings settings = HomeSettings.Load(folder);
        OwnPorts.Take(settings);
        (settings.opponentWait, settings.lessons) = (opponentWait, false);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        return folder;
    }

    /// <summary>The game was killed and starts anew with what the disk holds at this moment.</summary>
    /// <param name="isCut">The file of its state was being written by something else, or the disk is worn.</param>
    public void Kill(bool isCut = false)
    {
        string[] files = Directory.GetFiles(Folders.Data, "platform.json*");
        byte[][] held = Array.ConvertAll(files, File.ReadAllBytes);
        // what was on its way when the game died must not arrive now
        Platform.Save();
        for (int i = 0; i < files.Length; i++)
            File.WriteAllBytes(
                files[i],
                isCut && files[i].EndsWith("json", StringComparison.Ordinal) ? held[i][..(held[i].Length / 2)] : held[i]
            );
        Begin();
    }

    /// <summary>The game ends and starts anew.</summary>
    public void Restart()
    {
        Platform.Save();
        Begin();
    }

    private void Begin()
    {
        ClassLoader.Outside = Platform = new();
        Session.CreateSession();
    }

    public void Dispose()
    {
        Platform.Save();
        ClassLoader.Outside = former;
        string folder = Folders.Data;
        // first of all nobody writes there any more
        Folders.Data = formerFolder;
        OwnFolder.Delete(folder);
        Store.Reload();
    }
}
