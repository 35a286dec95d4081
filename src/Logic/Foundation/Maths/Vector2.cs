using System;
using System.Globalization;

namespace K;

/// <summary>
/// Two floats. Don't change the order of the calculations. Each step rounds its result, so another order gives slightly different results.
/// </summary>
public struct Vector2 : IEquatable<Vector2>
{
    public const float kEpsilon = 1e-5f;

    public float x;
    public float y;

    public Vector2(float x, float y)
    {
        this.x = x;
        this.y = y;
    }

    public static Vector2 zero => default;

    public static float Dot(Vector2 a, Vector2 b) => (a.x * b.x) + (a.y * b.y);

    public static float Magnitude(Vector2 a) => MathF.Sqrt((a.x * a.x) + (a.y * a.y));

    public static float SqrMagnitude(Vector2 a) => (a.x * a.x) + (a.y * a.y);

    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);

    /// <summary>Returns true if the two are nearly the same. <see cref="Equals(Vector2)"/> compares exactly.</summary>
    public static bool operator ==(Vector2 a, Vector2 b) => SqrMagnitude(a - b) < kEpsilon * kEpsilon;

    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);

    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);

    public override readonly bool Equals(object? obj) => obj is Vector2 other && Equals(other);

    public override readonly int GetHashCode() => FloatBits.Hash(x) ^ (FloatBits.Hash(y) << 2);

    public override readonly string ToString() => string.Format(CultureInfo.InvariantCulture, "({0:F1}, {1:F1})", x, y);
}
