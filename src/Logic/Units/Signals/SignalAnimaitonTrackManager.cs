namespace K.Logic;

/// <summary>
/// Provides the tracks of the unit models. A track contains the signals of one action. This base class has no tracks; subclasses load them.
/// </summary>
public class SignalAnimaitonTrackManager
{
    /// <summary>Id of the table with the tracks that any unit can play.</summary>
    public static readonly int CommonTrackTableId = 0;

    public virtual UnitAnimationTrackTable? Find(int unitId, string modelFileName) => null;

    public virtual void Clear() { }
}
