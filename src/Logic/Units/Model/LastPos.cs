namespace K.Logic;

/// <summary>The place of a summon, a death or a tutorial's hint, and the play time in milliseconds at which it happened.</summary>
public sealed class LastPos(long time, Vector3 pos)
{
    public readonly long time = time;

    public readonly Vector3 pos = pos;
}
