using System;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

/// <summary>
/// For tests that load their own tables. All battles of a process share one set of tables, so no other test may run at the same time.
/// </summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public class OwnTablesCollection
{
    public const string Name = "Own tables";
}

/// <summary>Installs the sample content, which the test can change, and restores the former content afterwards.</summary>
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
            Host.LoadTables();
        }
        GC.SuppressFinalize(this);
    }
}
