namespace K.Logic;

/// <summary>
/// The actions and tracks of one unit model. Subclasses override <see cref="GetTrack"/> to return tracks that also contain the signals for
/// views.
/// </summary>
public class UnitAnimationTrackTable
{
    private readonly SignalAnimationTrackTable<SignalTable> trackTable = new();

    public virtual SignalAnimationTrackTable<SignalTable> TrackTable => trackTable;

    public SignalTable? SignalTable_ => trackTable.SignalTable_;

    public virtual bool InitTrackTable(int unitId, string modelFileName) => trackTable.InitTrackTable(unitId, modelFileName);

    public virtual UnitAnimationTrack? GetTrack(string? motionId) => trackTable.GetTrack(motionId);

    public virtual void Clear() => trackTable.Clear();

    public ActionBase? GetActionBaseInfo(string? aniName) => trackTable.GetActionBaseInfo(aniName);
}
