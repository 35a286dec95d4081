namespace K.Logic;

/// <summary>
/// The place where a card was played, a unit appeared or died, or a lesson pointed to the board, and the play time in milliseconds at which
/// that happened.
/// </summary>
public sealed class LastPos(long time, Vector3 pos)
{
    public readonly long time = time;

    public readonly Vector3 pos = pos;
}
