namespace Trellis;

/// <summary>Moves a value towards a target. Fast at first, then slower, and the same at any frame rate.</summary>
public static class Springs
{
    public static Vec3 Step(Vec3 from, Vec3 to, float strength, float seconds) => Vec3.Lerp(from, to, Share(strength, seconds));

    public static float Step(float from, float to, float strength, float seconds) => float.Lerp(from, to, Share(strength, seconds));

    /// <summary>Share of the remaining distance that is covered in that time.</summary>
    public static float Share(float strength, float seconds) => 1 - MathF.Exp(-strength * seconds);
}
