namespace Gantry;

/// <param name="In">Slope on the way to the key, value per second.</param>
/// <param name="Out">Slope on the way from it.</param>
public record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>The engine's curve, for pictures only: the battle has one with arithmetic of its own, and the two are never swapped.</summary>
public sealed class KeyCurve : Asset
{
    public KeyCurve(params ReadOnlySpan<CurveKey> keys) => Keys.AddRange(keys);

    /// <summary>Sorted by time.</summary>
    public List<CurveKey> Keys { get; } = [];

    /// <summary>Time of the last key; 0 without keys.</summary>
    public float Length => Keys.Count == 0 ? 0 : Keys[^1].Time;

    /// <summary>End values hold outside; an empty curve is 0.</summary>
    public float At(float time)
    {
        if (Keys.Count == 0)
            return 0;
        int next = 0;
        while (next < Keys.Count && Keys[next].Time <= time)
            next++;
        if (next == 0)
            return Keys[0].Value;
        if (next == Keys.Count)
            return Keys[^1].Value;

        CurveKey a = Keys[next - 1];
        CurveKey b = Keys[next];
        float length = b.Time - a.Time;
        // A tangent without end is how a curve jumps: it holds until the next key.
        if (!float.IsFinite(a.Out) || !float.IsFinite(b.In))
            return a.Value;
        float t = (time - a.Time) / length;
        float t2 = t * t;
        float t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value
            + (t3 - 2 * t2 + t) * length * a.Out
            + (3 * t2 - 2 * t3) * b.Value
            + (t3 - t2) * length * b.In;
    }
}
