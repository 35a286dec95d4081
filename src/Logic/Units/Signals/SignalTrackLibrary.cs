using System.Collections.Concurrent;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Provides the tracks for battles that are not shown on a screen. Reads sounds and effects, too. Without them, <see cref="QuickSort"/>
/// could put signals at the same frame in another order than in the client.
/// </summary>
public sealed class SignalTrackLibrary : SignalAnimaitonTrackManager
{
    // Battles on several threads share the tables.
    private readonly ConcurrentDictionary<int, UnitAnimationTrackTable> tables = [];

    public override UnitAnimationTrackTable Find(int unitId, string modelFileName) => tables.GetOrAdd(unitId, Load, modelFileName);

    public override void Clear() => tables.Clear();

    private static UnitAnimationTrackTable Load(int unitId, string modelFileName)
    {
        WholeFileTrackTable table = new();
        table.InitTrackTable(unitId, modelFileName);
        return table;
    }

    private sealed class WholeFileTrackTable : UnitAnimationTrackTable
    {
        private readonly SignalAnimationTrackTable<WholeFileSignalTable> wholeFile = new();

        public override bool InitTrackTable(int unitId, string modelFileName) =>
            base.InitTrackTable(unitId, modelFileName) && wholeFile.InitTrackTable(unitId, modelFileName);

        public override UnitAnimationTrack? GetTrack(string? motionId) => wholeFile.GetTrack(motionId);

        public override void Clear()
        {
            base.Clear();
            wholeFile.Clear();
        }
    }
}

/// <summary>
/// The signals of a file, including those that only change what players see and hear. These do nothing here, but influence the order in
/// which <see cref="UnitAnimationTrack.Sort"/> puts the others.
/// </summary>
public sealed class WholeFileSignalTable : SignalTable
{
    public List<SignalOfView>? signalList_sound = [];
    public List<SignalOfView>? signalList_effect = [];
    public List<SignalOfView>? signalList_camera = [];
    public List<SignalOfView>? signalList_material = [];
    public List<SignalOfView>? signalList_lineRenderer = [];
    public List<SignalProjectile>? signalList_projectileForGantry = [];

    /// <summary>
    /// A file can contain each projectile in two lists. The client uses only <see cref="signalList_projectileForGantry"/>, so this class
    /// does the same, unless that list is empty.
    /// </summary>
    public override void OnLoaded()
    {
        if (signalList_projectileForGantry is { Count: > 0 })
            signalList_projectile?.Clear();
    }

    public override void CallbackSignal(string? filterAniName, Callback onCallback)
    {
        base.CallbackSignal(filterAniName, onCallback);
        Report(signalList_sound, filterAniName, onCallback);
        Report(signalList_effect, filterAniName, onCallback);
        Report(signalList_camera, filterAniName, onCallback);
        Report(signalList_material, filterAniName, onCallback);
        Report(signalList_lineRenderer, filterAniName, onCallback);
        Report(signalList_projectileForGantry, filterAniName, onCallback);
    }
}

public sealed class SignalOfView : SignalBase;
