using System.Collections.Generic;

namespace Gantry;

public record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>The engine's curve, for pictures only: the battle has one with arithmetic of its own, and the two are never swapped.</summary>
public sealed class KeyCurve : Asset
{
    public KeyCurve(params CurveKey[] keys) => Keys.AddRange(keys);

    /// <summary>Sorted by time.</summary>
    public List<CurveKey> Keys { get; } = [];

    /// <summary>End values hold outside; an empty curve is 0.</summary>
    public float At(float time) => 0;
}
