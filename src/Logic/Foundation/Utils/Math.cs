using System;

namespace K.Utils;

public static class Math
{
    public static float Clamp01(float f) =>
        f < 0f ? 0f
        : f > 1f ? 1f
        : f;

    public static float Clamp(float f, float min, float max) =>
        f < min ? min
        : f > max ? max
        : f;

    /// <summary>
    /// Unlike System.Math.Clamp, this doesn't throw an exception if <paramref name="min"/> is greater than <paramref name="max"/>.
    /// </summary>
    public static int Clamp(int f, int min, int max) =>
        f < min ? min
        : max < f ? max
        : f;

    public static int CeilToInt(float f) => (int)MathF.Ceiling(f);

    public static float CeilToFloat(float f) => MathF.Ceiling(f);

    public static int Max(int r, int l) => r > l ? r : l;

    public static float Max(float r, float l) => r > l ? r : l;
}
