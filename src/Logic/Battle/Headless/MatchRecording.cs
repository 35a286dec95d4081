using System.Collections.Generic;

namespace K.Logic;

/// <summary>The hash of the match's state after each frame and, if <c>keepValues</c> is set, the values themselves.</summary>
public sealed class MatchRecording
{
    private readonly List<MatchValue> current = [];

    public MatchRecording(bool keepValues) => Values = keepValues ? [] : null;

    public List<ulong> Hashes { get; } = [];

    /// <summary>The values of each frame, or null if only hashes are kept. A whole battle takes some hundred megabytes.</summary>
    public List<MatchValue[]>? Values { get; }

    public void Add(GameMain match)
    {
        MatchState.Read(match, current);
        Hashes.Add(MatchState.Hash(current));
        Values?.Add([.. current]);
    }
}

/// <summary>The first frame, and if known the first value, in which two runs of a battle differ.</summary>
/// <param name="Unit">The <c>UnitId</c> of the unit that has the value, or 0 if no unit has it.</param>
public sealed record MatchDifference(int Frame, MatchValue? First, MatchValue? Second, int Unit = 0)
{
    public override string ToString() =>
        string.Create(
            System.Globalization.CultureInfo.InvariantCulture,
            $"frame {Frame}{(Unit > 0 ? $", unit {Unit}" : "")}: {Describe(First)} against {Describe(Second)}"
        );

    private static string Describe(MatchValue? value) => value?.ToString() ?? "nothing";
}

/// <summary>Compares two runs of the same battle.</summary>
public static class MatchComparer
{
    /// <summary>
    /// Finds the first frame that differs, and the first different value in it if both recordings have kept their values. Returns null if
    /// the runs are the same.
    /// </summary>
    public static MatchDifference? FindFirstDifference(MatchRecording first, MatchRecording second)
    {
        int frames = System.Math.Min(first.Hashes.Count, second.Hashes.Count);
        for (int frame = 0; frame < frames; frame++)
        {
            if (first.Hashes[frame] != second.Hashes[frame])
                return FindValue(frame, first.Values?[frame] ?? [], second.Values?[frame] ?? []);
        }
        return first.Hashes.Count == second.Hashes.Count ? null : new MatchDifference(frames, null, null);
    }

    /// <summary>
    /// Steps two battles at the same time up to the first value that differs. No frames are kept. Returns null if they end without a
    /// difference.
    /// </summary>
    public static MatchDifference? FindFirstDifference(HeadlessMatch first, HeadlessMatch second)
    {
        List<MatchValue> firstValues = new();
        List<MatchValue> secondValues = new();
        while (!first.IsOver || !second.IsOver)
        {
            int frame = first.Frame;
            if (first.IsOver != second.IsOver)
                return new MatchDifference(frame, null, null);
            first.Step();
            second.Step();
            MatchState.Read(first.Main, firstValues);
            MatchState.Read(second.Main, secondValues);
            if (MatchState.Hash(firstValues) != MatchState.Hash(secondValues))
                return FindValue(frame, firstValues, secondValues);
        }
        return null;
    }

    /// <summary>Finds the first value of a frame that differs. Returns null if all values are the same.</summary>
    public static MatchDifference? FindDifference(int frame, IReadOnlyList<MatchValue> first, IReadOnlyList<MatchValue> second)
    {
        MatchDifference difference = FindValue(frame, first, second);
        return difference is { First: null, Second: null } ? null : difference;
    }

    private static MatchDifference FindValue(int frame, IReadOnlyList<MatchValue> first, IReadOnlyList<MatchValue> second)
    {
        for (int i = 0; i < System.Math.Max(first.Count, second.Count); i++)
        {
            MatchValue? a = i < first.Count ? first[i] : null;
            MatchValue? b = i < second.Count ? second[i] : null;
            if (a != b)
                return new MatchDifference(frame, a, b, UnitAt(a != null ? first : second, i));
        }
        return new MatchDifference(frame, null, null);
    }

    /// <summary>
    /// The <c>UnitId</c> of the unit that has the value at <c>index</c>, or 0 if no unit has it. All values of one unit stand together in
    /// the list.
    /// </summary>
    private static int UnitAt(IReadOnlyList<MatchValue> values, int index)
    {
        int start = index;
        while (start > 0 && values[start - 1].Owner == values[index].Owner)
            start--;
        for (int i = start; i < values.Count && values[i].Owner == values[index].Owner; i++)
        {
            if (values[i].Field.Name == "Unit.UnitId")
                return (int)values[i].Bits;
        }
        return 0;
    }
}
