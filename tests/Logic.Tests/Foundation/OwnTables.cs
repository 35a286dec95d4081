using System;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

/// <summary>Tests that load tables of their own: the logic has one set for the whole program, so nothing may run beside them.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public class OwnTablesCollection
{
    public const string Name = "Own tables";
}

/// <summary>The sample content with changes, and afterwards whatever was installed before.</summary>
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
