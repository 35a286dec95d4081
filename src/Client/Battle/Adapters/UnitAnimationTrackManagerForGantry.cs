namespace K.Logic;

/// <summary>
/// The track tables that were loaded so far, one for each `UNIT_ID`. The table <see cref="SignalAnimaitonTrackManager.CommonTrackTableId"/>
/// contains the tracks that any unit can play. The name of the model is only used to load a table.
/// </summary>
public sealed class UnitAnimationTrackManagerForGantry : SignalAnimaitonTrackManager
{
    private readonly Dictionary<int, UnitAnimationTrackTableForGantry> trackTable = [];

    public override UnitAnimationTrackTable? Find(int unitId, string modelFileName) =>
        trackTable.TryGetValue(unitId, out UnitAnimationTrackTableForGantry? known) ? known : Load(unitId, modelFileName);

    public UnitAnimationTrackTable Load(int unitId, string modelFileName)
    {
        UnitAnimationTrackTableForGantry table = new();
        table.InitTrackTable(unitId, modelFileName);
        return trackTable[unitId] = table;
    }

    public void PreLoad(IUnitActor? ownerActor, int unitId, string modelFileName) =>
        (Find(unitId, modelFileName) as UnitAnimationTrackTableForGantry)?.PreLoadSignalTable(ownerActor);

    public override void Clear()
    {
        foreach (UnitAnimationTrackTableForGantry table in trackTable.Values)
            table.Clear();
        trackTable.Clear();
    }
}
