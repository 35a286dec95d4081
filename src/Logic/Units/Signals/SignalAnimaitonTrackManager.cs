namespace K.Logic;

/// <summary>Provides the tracks of the unit models. This base class has none; subclasses load them.</summary>
public class SignalAnimaitonTrackManager
{
    /// <summary>Id of the table with the tracks that any unit can play.</summary>
    public static readonly int CommonTrackTableId = 0;

    public virtual UnitAnimationTrackTable? Find(int unitId, string modelFileName) => null;

    public virtual void Clear() { }
}
