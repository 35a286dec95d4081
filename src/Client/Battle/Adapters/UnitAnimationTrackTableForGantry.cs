namespace K.Logic;

/// <summary>
/// The tracks of a model. A track contains the signals of one action, such as hits and shots, and here also effects and sounds. Actions and
/// their lengths come from the base class.
/// </summary>
public sealed class UnitAnimationTrackTableForGantry : UnitAnimationTrackTable
{
    private readonly SignalAnimationTrackTable<SignalTableForGantry> trackTableGantry = new();

    public override bool InitTrackTable(int unitId, string modelFileName)
    {
        base.InitTrackTable(unitId, modelFileName);
        return trackTableGantry.InitTrackTable(unitId, modelFileName);
    }

    public override UnitAnimationTrack? GetTrack(string? motionId) => trackTableGantry.GetTrack(motionId);

    public override void Clear()
    {
        base.Clear();
        trackTableGantry.Clear();
    }

    public void PreLoadSignalTable(IUnitActor? ownerActor)
    {
        if (trackTableGantry.SignalTable_ is { } signals)
            signals.CallbackSignal(null, signal => signal.PreLoad(ownerActor));
        else
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] UnitAnimationTrackTableForGantry.PreLoadSignalTable : unitId({0}) SignalTable_ is null.",
                ownerActor?.GetUnit()?.UnitId.ToString() ?? "null"
            );
    }
}
