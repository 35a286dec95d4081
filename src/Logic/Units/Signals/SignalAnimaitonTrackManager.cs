namespace K.Logic;

/// <summary>Hands out the track tables of the unit models; the host installs one that loads them.</summary>
public class SignalAnimaitonTrackManager
{
    /// <summary>The table of effects that any unit can play.</summary>
    public static readonly int CommonTrackTableId = 0;

    public virtual UnitAnimationTrackTable? Find(int unitId, string modelFileName) => null;

    public virtual void Clear() { }
}
