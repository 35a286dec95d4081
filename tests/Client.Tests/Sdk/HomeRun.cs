using System;
using System.IO;
using Gantry;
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

    /// <summary>The game was killed and starts anew.</summary>
    public void Restart()
    {
        Platform.Save();
        ClassLoader.Outside = Platform = new();
        Session.CreateSession();
    }

    public void Dispose()
    {
        Platform.Save();
        ClassLoader.Outside = former;
        Directory.Delete(Folders.Data, recursive: true);
        Folders.Data = formerFolder;
        Store.Reload();
    }
}
