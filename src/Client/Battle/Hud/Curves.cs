namespace RuneClash.Battle;

internal static class Curves
{
    /// <summary>The value at that share of the curve's length.</summary>
    public static float AtRatio(this KeyCurve curve, float ratio) => curve.At(curve.Keys.Count == 0 ? ratio : ratio * curve.Length);
}
