using System;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

/// <summary>Tests in this collection run alone, because all tests of a process share the tables and the log.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public class OwnTablesCollection
{
    public const string Name = "Own tables";
}

/// <summary>
/// Installs the sample content. A test can change it and then load the tables. After the test, the former tables are loaded again, but
/// without the rows that <see cref="TestContent"/> had added.
/// </summary>
public abstract class OwnTables : IDisposable
{
    private readonly ResourceLoader? resources = LogicMain.ResourceLoader;
    private readonly JsonConverter json = LogicMain.Json;
    private readonly IDebugLog log = LogicMain.DebugLog_;
    private readonly LogicProfiler? profiler = LogicMain.Profiler;
    private readonly SignalAnimaitonTrackManager tracks = LogicMain.SignalTrackMgr;

    protected PlainHost Host { get; } = PlainHost.Install(ContentFolder.FindRepositoryFolder("tests/Logic.Tests/Fixtures/sample"));

    public void Dispose()
    {
        DB.Instance.ClearDB();
        if (resources is not null)
        {
            LogicMain.Instance.Initialize(resources, json, log, profiler!, tracks, "");
            // This loads the former tables, because the line above has installed the former resources again.
            Host.LoadTables();
        }
        GC.SuppressFinalize(this);
    }
}
