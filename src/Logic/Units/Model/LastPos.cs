namespace K.Logic;

/// <summary>Position of a summon, a death or a tutorial's hint, and its play time in milliseconds.</summary>
public sealed class LastPos(long time, Vector3 pos)
{
    public readonly long time = time;

    public readonly Vector3 pos = pos;
}
