namespace RuneClash.Battle;

internal static class Curves
{
    /// <summary>The value at a point of the curve, where 0 is its beginning and 1 its end.</summary>
    public static float AtRatio(this KeyCurve curve, float ratio) => curve.At(ratio * curve.Length);
}
