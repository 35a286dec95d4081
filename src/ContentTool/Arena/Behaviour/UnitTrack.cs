using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>What one unit does from its first frame on.</summary>
/// <param name="FirstFrame">Frame of the scene in which the unit appeared.</param>
internal sealed record UnitTrack(Unit Unit, int FirstFrame)
{
    public List<Moment> Moments { get; } = [];

    /// <param name="frame">A frame of the scene.</param>
    public bool IsAliveAt(int frame) =>
        frame >= FirstFrame && frame < FirstFrame + Moments.Count && !Moments[frame - FirstFrame].Is(Facts.IsDead);

    /// <param name="frame">A frame of the scene in which the unit is on the board.</param>
    public Vector3 PositionAt(int frame) => Moments[frame - FirstFrame].Position;

    /// <summary>Finds the longest time in which something is true in each frame.</summary>
    /// <param name="within">The time is over when the unit is farther than this from where it was at its beginning.</param>
    /// <param name="uncounted">Moments with one of these facts don't count, but the time goes on after them.</param>
    /// <returns>The last moment of this time, and its length in frames.</returns>
    public (int Last, int Length) Longest(Predicate<Moment> isTrue, float within = float.MaxValue, Facts uncounted = Facts.None)
    {
        (int Last, int Length) longest = (0, 0);
        int length = 0;
        Vector3 start = default;
        for (int i = 0; i < Moments.Count; i++)
        {
            if (!isTrue(Moments[i]))
            {
                length = 0;
                continue;
            }
            if (length == 0 || (Moments[i].Position - start).magnitude > within)
            {
                length = 0;
                start = Moments[i].Position;
            }
            if (!Moments[i].IsAny(uncounted) && ++length > longest.Length)
                longest = (i, length);
        }
        return longest;
    }

    /// <param name="moment">Index of the moment at which it happened.</param>
    public Oddity Report(OddityKind kind, int moment, float amount, string text) =>
        new(kind, Unit, (FirstFrame + moment) / (float)GameConfig.FramesPerSecond, amount, text);
}
