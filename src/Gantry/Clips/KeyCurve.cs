namespace Gantry;

/// <summary>One point of a <see cref="KeyCurve"/>.</summary>
/// <param name="In">Slope of the curve before the key.</param>
/// <param name="Out">Slope of the curve after the key.</param>
public record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>
/// A curve through keys, for what players see. The battle logic has its own curve with other arithmetic, so don't use this one there.
/// </summary>
public sealed class KeyCurve : Asset
{
    public KeyCurve(params ReadOnlySpan<CurveKey> keys) => Keys.AddRange(keys);

    /// <summary>Must be sorted by time.</summary>
    public List<CurveKey> Keys { get; } = [];

    /// <summary>Time of the last key; 0 without keys.</summary>
    public float Length => Keys.Count == 0 ? 0 : Keys[^1].Time;

    /// <summary>The value at that time. Before the first key and after the last one it stays the same. 0 without keys.</summary>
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
        // With an infinite slope the value stays the same until the next key.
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
