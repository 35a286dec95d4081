using System.IO;
using Gantry;
using K.Logic;
using RuneClash.Sdk;
using VelmoraS;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>A new platform with its own data folder, as on a computer on which the game was never started.</summary>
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

    /// <summary>Makes a folder with settings for a home server at unused ports. The game uses the same folder.</summary>
    /// <param name="opponentWait">
    /// Seconds until an AI player becomes the opponent. An eighth of this time is enough if nobody is online who could become the opponent.
    /// </param>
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

    /// <summary>Restarts the platform with its files as they are at this moment, as after a crash of the game.</summary>
    /// <param name="isCut">Whether the file with the platform's state is damaged.</param>
    public void Kill(bool isCut = false)
    {
        string[] files = Directory.GetFiles(Folders.Data, "platform.json*");
        byte[][] held = Array.ConvertAll(files, File.ReadAllBytes);
        // Finish writing first, so that nothing is written after the files were put back.
        Platform.Save();
        for (int i = 0; i < files.Length; i++)
            File.WriteAllBytes(
                files[i],
                isCut && files[i].EndsWith("json", StringComparison.Ordinal) ? held[i][..(held[i].Length / 2)] : held[i]
            );
        Begin();
    }

    /// <summary>Saves the platform's state and restarts the platform, as when the game is closed and started again.</summary>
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
        // change the folder first, so that nobody writes to the deleted one
        Folders.Data = formerFolder;
        OwnFolder.Delete(folder);
        Store.Reload();
    }
}
