namespace K.Logic;

/// <summary>Position and play time (milliseconds) of the last summon or the last death.</summary>
public sealed class LastPos(long time, Vector3 pos)
{
    public readonly long time = time;

    public readonly Vector3 pos = pos;
}
