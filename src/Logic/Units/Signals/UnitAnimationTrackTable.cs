namespace K.Logic;

/// <summary>
/// The actions of one unit model and their tracks. A track contains the signals of one action. Here these are only the ones that the rules
/// of battle need, such as hits and shots. Subclasses override <see cref="GetTrack"/> to add sounds and effects.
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
