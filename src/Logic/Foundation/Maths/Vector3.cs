using System;
using System.Globalization;
using K.Logic;

namespace K;

/// <summary>
/// A position, direction or size on the battlefield. Each operation rounds its result to float, in the written order. Don't rearrange the
/// sums, because that would change the battles.
/// </summary>
public struct Vector3 : IEquatable<Vector3>
{
    public const float kEpsilon = 1e-5f;

    private const float RadToDeg = 57.29578f;

    public float x;
    public float y;
    public float z;

    public Vector3(float x, float y, float z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    public static Vector3 zero => default;

    public static Vector3 forward => new(0f, 0f, 1f);

    public static Vector3 up => new(0f, 1f, 0f);

    public static Vector3 right => new(1f, 0f, 0f);

    public readonly float sqrMagnitude => SqrMagnitude(this);

    public readonly float magnitude => Magnitude(this);

    public readonly Vector3 Normalized => Normalize(this);

    public readonly bool isZero => x == 0f && y == 0f && z == 0f;

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static Vector3 operator *(Vector3 a, float d) => new(a.x * d, a.y * d, a.z * d);

    public static Vector3 operator *(float d, Vector3 a) => new(a.x * d, a.y * d, a.z * d);

    public static Vector3 operator /(Vector3 a, float d) => new(a.x / d, a.y / d, a.z / d);

    /// <summary>Returns true if the two are nearly the same. <see cref="Equals(Vector3)"/> compares exactly.</summary>
    public static bool operator ==(Vector3 a, Vector3 b) => SqrMagnitude(a - b) < kEpsilon * kEpsilon;

    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);

    public static float SqrMagnitude(Vector3 a) => ((a.x * a.x) + (a.y * a.y)) + (a.z * a.z);

    public static float Magnitude(Vector3 a) => MathF.Sqrt(SqrMagnitude(a));

    /// <summary>Returns the vector with a length of 1, or zero if the vector is too short to have a direction.</summary>
    public static Vector3 Normalize(Vector3 v)
    {
        float length = Magnitude(v);
        return length > kEpsilon ? v / length : zero;
    }

    public readonly Vector3 Normalize() => Normalize(this);

    public static float Dot(Vector3 a, Vector3 b) => ((a.x * b.x) + (a.y * b.y)) + (a.z * b.z);

    public static Vector3 Cross(Vector3 a, Vector3 b) =>
        new((a.y * b.z) - (a.z * b.y), (a.z * b.x) - (a.x * b.z), (a.x * b.y) - (a.y * b.x));

    public static Vector3 Reflect(Vector3 d, Vector3 n)
    {
        float k = Dot(d, n) * -2f;
        return new Vector3(d.x + (n.x * k), d.y + (n.y * k), d.z + (n.z * k));
    }

    public static Vector3 Lerp(Vector3 a, Vector3 b, float t)
    {
        t = Utils.Math.Clamp01(t);
        return new Vector3(a.x + ((b.x - a.x) * t), a.y + ((b.y - a.y) * t), a.z + ((b.z - a.z) * t));
    }

    /// <summary>Unsigned angle between two directions, 0 to 180 degrees.</summary>
    public static float Angle180(Vector3 from, Vector3 to)
    {
        float c = Dot(Normalize(from), Normalize(to));
        c = c > 1f ? 1f : c;
        c = c < -1f ? -1f : c;
        return (float)System.Math.Acos((double)c) * RadToDeg;
    }

    /// <summary>
    /// The angle between two directions on the ground, from 0 to 360 degrees, counted from <paramref name="from"/> towards +x.
    /// <paramref name="from"/> must point to +z or −z, because only the x of <paramref name="to"/> decides whether the angle is greater
    /// than 180.
    /// </summary>
    public static float Angle360(Vector3 from, Vector3 to)
    {
        if (Vector_Extension.Equal(from, to))
            return 0f;
        float fromLength = MathF.Sqrt((from.x * from.x) + (from.z * from.z));
        float toLength = MathF.Sqrt((to.x * to.x) + (to.z * to.z));
        float c = ((from.x * to.x) + (from.z * to.z)) / (fromLength * toLength);
        if (c >= 1f)
            return 0f;
        if (c <= -1f)
            return 180f;
        float angle = (float)System.Math.Acos((double)c) * RadToDeg;
        return to.x < 0f ? 360f - angle : angle;
    }

    /// <summary>Turns a direction on the ground by an angle in degrees. 90 degrees turn +z to −x. The result has a y of 0.</summary>
    public static Vector3 VectorByAngle(Vector3 from, float angle)
    {
        float r = (float)DegreeToRadian(angle);
        float c = (float)System.Math.Cos((double)r);
        float s = (float)System.Math.Sin((double)r);
        return new Vector3((from.x * c) - (from.z * s), 0f, (from.z * c) + (from.x * s));
    }

    public static double DegreeToRadian(double angle) => angle * 3.141592653589793 / 180.0;

    public readonly Vector3 CreateAndAddY(float addY) => new(x, y + addY, z);

    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);

    public override readonly bool Equals(object? obj) => obj is Vector3 other && Equals(other);

    public override readonly int GetHashCode() => FloatBits.Hash(x) ^ (FloatBits.Hash(y) << 2) ^ (FloatBits.Hash(z) >> 2);

    public override readonly string ToString() => string.Format(CultureInfo.InvariantCulture, "({0:F1}, {1:F1}, {2:F1})", x, y, z);
}
