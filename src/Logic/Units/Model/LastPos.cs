namespace K.Logic;

/// <summary>Where something last happened, and at which play time (ms).</summary>
public sealed class LastPos(long time, Vector3 pos)
{
    public readonly long time = time;

    public readonly Vector3 pos = pos;
}
