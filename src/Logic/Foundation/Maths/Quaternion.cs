/*
 * Turns angles and directions into rotations, combines, applies and blends them, and reads angles
 * back. LookRotation and Internal_FromEulerRad build a rotation, the * operators combine two or
 * turn a vector, and Internal_ToEulerRad and YawOf return degrees. YawTowards and FromYaw are
 * shortcuts that have to match the longer paths bit by bit, so change both together. Turning
 * vectors and reading angles assume a length of about 1.
 */
using System;
using System.Globalization;

namespace K;

/// <summary>
/// A rotation in double precision. Some steps use single precision. Don't change the types or the order of the steps, because that would
/// change the battles.
/// </summary>
public struct Quaternion : IEquatable<Quaternion>
{
    public const float kEpsilon = 1e-6f;
    public const float radToDeg = 57.29578f;
    public const float degToRad = 0.017453292f;

    /// <summary>
    /// Compared with half the sine of the pitch, so the pole cases begin at a sine of 0.999, which
    /// is about 87.4 degrees.
    /// </summary>
    private const double PoleLimit = 0.4995f;

    public double x;
    public double y;
    public double z;
    public double w;

    public Quaternion(double x, double y, double z, double w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public static Quaternion identity => new(0.0, 0.0, 0.0, 1.0);

    public readonly double LengthSquared => abs2(this);

    public readonly Vector3 Xyz => new((float)x, (float)y, (float)z);

    /// <summary>
    /// The angles in degrees. Different angles can mean the same rotation, so reading can return others than those that were set.
    /// </summary>
    public Vector3 eulerAngles
    {
        // The angles come out from 0 to 360, so a pitch of -10 that was set alone reads as 350.
        readonly get => Internal_ToEulerRad(this);
        set => this = Internal_FromEulerRad(value);
    }

    public static double abs2(Quaternion q) => (((q.w * q.w) + (q.x * q.x)) + (q.y * q.y)) + (q.z * q.z);

    public static Quaternion conj(Quaternion q) => new(-q.x, -q.y, -q.z, q.w);

    public static Quaternion Inverse(Quaternion q)
    {
        // Dividing by the squared length makes this work for lengths other than 1, where conj is
        // not the inverse. All zeros give NaN.
        double n = abs2(q);
        return new Quaternion(-q.x / n, -q.y / n, -q.z / n, q.w / n);
    }

    public void Normalize()
    {
        // Adds the squares in another order than abs2, so calling that instead could change the
        // last bits.
        double n = System.Math.Sqrt((((x * x) + (y * y)) + (z * z)) + (w * w));
        x /= n;
        y /= n;
        z /= n;
        w /= n;
    }

    /// <summary>
    /// The product turns by r first and then by l.
    /// </summary>
    public static Quaternion operator *(Quaternion l, Quaternion r) =>
        new(
            (((l.w * r.x) + (l.x * r.w)) + (l.y * r.z)) - (l.z * r.y),
            (((l.w * r.y) + (l.y * r.w)) + (l.z * r.x)) - (l.x * r.z),
            (((l.w * r.z) + (l.z * r.w)) + (l.x * r.y)) - (l.y * r.x),
            (((l.w * r.w) - (l.x * r.x)) - (l.y * r.y)) - (l.z * r.z)
        );

    public static Vector3 operator *(Quaternion q, Vector3 p)
    {
        double x2 = q.x + q.x;
        double y2 = q.y + q.y;
        double z2 = q.z + q.z;
        double px = p.x;
        double py = p.y;
        double pz = p.z;
        // The rotation matrix, row by row
        double xx = 1.0 - ((q.y * y2) + (q.z * z2));
        double xy = (q.x * y2) - (q.w * z2);
        double xz = (q.x * z2) + (q.w * y2);
        double yx = (q.x * y2) + (q.w * z2);
        double yy = 1.0 - ((q.x * x2) + (q.z * z2));
        double yz = (q.y * z2) - (q.w * x2);
        double zx = (q.x * z2) - (q.w * y2);
        double zy = (q.y * z2) + (q.w * x2);
        double zz = 1.0 - ((q.x * x2) + (q.y * y2));
        return new Vector3(
            (float)((pz * xz) + ((py * xy) + (px * xx))),
            (float)((pz * yz) + ((px * yx) + (py * yy))),
            (float)(((px * zx) + (py * zy)) + (pz * zz))
        );
    }

    /// <summary>Adds or subtracts full turns until the angle is from 0 to 360. 360 is not changed to 0.</summary>
    public static float NormalizeAngle(float a)
    {
        // -90 becomes 270 and 725 becomes 5. A tiny negative angle can round to exactly 360.
        while (a > 360f)
            a -= 360f;
        while (a < 0f)
            a += 360f;
        return a;
    }

    public static Vector3 NormalizeAngles(Vector3 v) => new(NormalizeAngle(v.x), NormalizeAngle(v.y), NormalizeAngle(v.z));

    public static Quaternion LookRotation(Vector3 forward) =>
        Vector3.SqrMagnitude(forward) < Vector3.kEpsilon * Vector3.kEpsilon ? identity : LookRotation(forward, Vector3.up);

    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        // r, u and f are where +x, +y and +z end up, so they are the columns of the rotation
        // matrix. up only has to point roughly upwards, because u is calculated again from f and
        // r.
        Vector3 f = Vector3.Normalize(forward);
        Vector3 r = Vector3.Normalize(Vector3.Cross(up, f));
        Vector3 u = Vector3.Cross(f, r);
        float trace = f.z + (r.x + u.y);
        // Takes the root for w if the trace is positive, otherwise for the component with the
        // largest diagonal value, so that s stays well away from 0 before the division. Example:
        // forward (0, 0, -1) and up (0, 1, 0) give r = (-1, 0, 0), u = (0, 1, 0) and a trace of
        // -1. The y case gets s = 2 and returns (0, 1, 0, 0), a half turn.
        if (trace > 0f)
        {
            float s = MathF.Sqrt(trace + 1f);
            float k = 0.5f / s;
            return new Quaternion((u.z - f.y) * k, (f.x - r.z) * k, (r.y - u.x) * k, s * 0.5f);
        }
        if (f.z <= r.x && r.x >= u.y)
        {
            float s = MathF.Sqrt(((r.x + 1f) - u.y) - f.z);
            float k = 0.5f / s;
            return new Quaternion(s * 0.5f, (r.y + u.x) * k, (f.x + r.z) * k, (u.z - f.y) * k);
        }
        if (f.z < u.y)
        {
            float s = MathF.Sqrt(((u.y + 1f) - r.x) - f.z);
            float k = 0.5f / s;
            return new Quaternion((r.y + u.x) * k, s * 0.5f, (f.y + u.z) * k, (f.x - r.z) * k);
        }
        else
        {
            float s = MathF.Sqrt(((f.z + 1f) - r.x) - u.y);
            float k = 0.5f / s;
            return new Quaternion((f.x + r.z) * k, (f.y + u.z) * k, s * 0.5f, (r.y - u.x) * k);
        }
    }

    public static Quaternion Slerp(Quaternion q1, Quaternion q2, float blend)
    {
        double length1 = (q1.z * q1.z) + ((q1.y * q1.y) + ((q1.w * q1.w) + (q1.x * q1.x)));
        double length2 = (q2.z * q2.z) + ((q2.y * q2.y) + ((q2.w * q2.w) + (q2.x * q2.x)));
        if (length1 == 0.0)
            return length2 == 0.0 ? identity : q2;
        if (length2 == 0.0)
            return q1;

        // For lengths of 1, this is the cosine of half the angle between the rotations. The w
        // product is rounded after multiplying, the other factors before it.
        float c = (float)(q1.w * q2.w) + (((float)q1.z * (float)q2.z) + (((float)q1.x * (float)q2.x) + ((float)q1.y * (float)q2.y)));
        if (c >= 1f || c <= -1f)
            return q1;
        // q and -q are the same rotation. Negating q2 makes the blend take the shorter way.
        if (c < 0f)
        {
            q2 = new Quaternion(-q2.x, -q2.y, -q2.z, -q2.w);
            c = -c;
        }

        float a;
        float b;
        // Example: for rotations 90 degrees apart, c is 0.707 and h is 0.785, so a blend of 0.5
        // gives both weights 0.541. Near c = 1 the sine gets close to 0, so the weights are linear
        // there.
        if (c < 0.99f)
        {
            float h = (float)System.Math.Acos((double)c);
            float inverse = 1f / (float)System.Math.Sin((double)h);
            a = (float)System.Math.Sin((double)((1f - blend) * h)) * inverse;
            b = inverse * (float)System.Math.Sin((double)(h * blend));
        }
        else
        {
            a = 1f - blend;
            b = blend;
        }

        double x = (q2.x * b) + (q1.x * a);
        double y = (q2.y * b) + (q1.y * a);
        double z = (q2.z * b) + (q1.z * a);
        double w = (q2.w * b) + (q1.w * a);
        // The negated comparison is also true for NaN, which therefore ends as identity.
        if (!((z * z) + ((y * y) + ((w * w) + (x * x))) > 0.0))
            return identity;
        double n = System.Math.Sqrt((w * w) + ((z * z) + ((x * x) + (y * y))));
        return new Quaternion(x / n, y / n, z / n, w / n);
    }

    /// <summary>
    /// The yaw of a direction on the ground. It has exactly the same result as <see cref="YawOf"/> of <see cref="LookRotation(Vector3,
    /// Vector3)"/>, but leaves out the steps with zeros. Walking units call it each time their direction changes.
    /// </summary>
    public static float YawTowards(float x, float z)
    {
        float length = MathF.Sqrt((x * x) + (z * z));
        if (length is > Vector3.kEpsilon and < float.PositiveInfinity)
        {
            float fx = x / length;
            float fz = z / length;
            // This is the length of up × f. It can differ from 1 by rounding, so the division by
            // it must stay.
            float across = MathF.Sqrt((fz * fz) + (fx * fx));
            float rx = fz / across;
            float rz = -fx / across;
            float uy = (fz * rx) - (fx * rz);
            float trace = fz + (rx + uy);
            // With y = 0, uy is about 1, so only the w and y cases of LookRotation can occur. Both
            // use the same two numbers, swapped between qy and qw. Example: (1, 0) gives a trace
            // of 1, qy = qw = 0.707 and a yaw of 90.
            float s = MathF.Sqrt(trace > 0f ? trace + 1f : ((uy + 1f) - rx) - fz);
            double half = s * 0.5f;
            double other = (fx - rz) * (0.5f / s);
            (double qy, double qw) = trace > 0f ? (other, half) : (half, other);
            // YawOf adds a product with zero here, which changes nothing unless the sine itself is
            // zero.
            double sine = qy * (qw + qw);
            if (sine != 0.0)
                return NormalizeAngle((float)System.Math.Atan2(sine, 1.0 - ((qy * qy) + (qy * qy))) * radToDeg);
        }
        // For directions along the z axis, the result depends on the signs of zeros. So calculate all steps. The same for vectors with a
        // length near 0 or infinity.
        return YawOf(LookRotation(new Vector3(x, 0f, z), Vector3.up));
    }

    /// <summary>
    /// Has to return the same as the y of Internal_ToEulerRad, without calculating the other
    /// angles.
    /// </summary>
    public static float YawOf(Quaternion q)
    {
        double test = (q.x * q.w) - (q.y * q.z);
        double sumXY = (q.x * q.x) + (q.y * q.y);
        double unit = (q.w * q.w) + ((q.z * q.z) + sumXY);
        if (test > unit * PoleLimit || test < unit * -PoleLimit)
            return Internal_ToEulerRad(q).y;
        float ry = (float)System.Math.Atan2((q.y * (q.w + q.w)) + (q.x * (q.z + q.z)), 1.0 - (sumXY + sumXY));
        return NormalizeAngle(ry * radToDeg);
    }

    /// <summary>
    /// The same steps as in <see cref="Internal_FromEulerRad"/> for the angles 0, yaw and 0. Leaving out the constant factors would change
    /// the signs of some zeros.
    /// </summary>
    public static Quaternion FromYaw(float yaw)
    {
        float hy = (yaw * degToRad) * 0.5f;
        // These are the sines and cosines of 0. At a yaw of 270, for example, cy is negative and x
        // becomes -0.
        float sz = 0f;
        float cz = 1f;
        float sx = 0f;
        float cx = 1f;
        float sy = (float)System.Math.Sin((double)hy);
        float cy = (float)System.Math.Cos((double)hy);
        return new Quaternion(
            (cz * (cy * sx)) - (sz * (sy * cx)),
            (sz * (cy * sx)) + (cz * (sy * cx)),
            (sz * (cy * cx)) - (cz * (sy * sx)),
            (sz * (sy * sx)) + (cz * (cy * cx))
        );
    }

    /// <summary>The angles are in degrees, despite the name.</summary>
    public static Quaternion Internal_FromEulerRad(Vector3 e)
    {
        // The product of the three single turns: around x first, then y, then z.
        float hz = (e.z * degToRad) * 0.5f;
        float hy = (e.y * degToRad) * 0.5f;
        float hx = (e.x * degToRad) * 0.5f;
        float sz = (float)System.Math.Sin((double)hz);
        float cz = (float)System.Math.Cos((double)hz);
        float sy = (float)System.Math.Sin((double)hy);
        float cy = (float)System.Math.Cos((double)hy);
        float sx = (float)System.Math.Sin((double)hx);
        float cx = (float)System.Math.Cos((double)hx);
        return new Quaternion(
            (cz * (cy * sx)) - (sz * (sy * cx)),
            (sz * (cy * sx)) + (cz * (sy * cx)),
            (sz * (cy * cx)) - (cz * (sy * sx)),
            (sz * (sy * sx)) + (cz * (cy * cx))
        );
    }

    /// <summary>Returns degrees, despite the name.</summary>
    public static Vector3 Internal_ToEulerRad(Quaternion q)
    {
        double test = (q.x * q.w) - (q.y * q.z);
        double sumXY = (q.x * q.x) + (q.y * q.y);
        double unit = (q.w * q.w) + ((q.z * q.z) + sumXY);
        // Near the poles, yaw and roll turn around the same axis, so yaw gets the whole turn and
        // roll is 0. Example: (0.5, 0.5, -0.5, 0.5) has a test of 0.5 and a = 45 degrees, which
        // gives (90, 90, 0). Scaling the limit by unit makes the check independent of the length.
        if (test > unit * PoleLimit)
        {
            float a = (float)System.Math.Atan2((double)(float)q.y, (double)(float)q.x);
            return NormalizeAngles(new Vector3(90f, (a + a) * radToDeg, 0f));
        }
        if (test < unit * -PoleLimit)
        {
            float a = (float)System.Math.Atan2((double)(float)q.y, (double)(float)q.x);
            return NormalizeAngles(new Vector3(-90f, (a * -2f) * radToDeg, 0f));
        }
        double zx = (q.z * q.z) + (q.x * q.x);
        float ry = (float)System.Math.Atan2((q.y * (q.w + q.w)) + (q.x * (q.z + q.z)), 1.0 - (sumXY + sumXY));
        // At a length of 1, the pole checks above keep this argument within ±0.999, so Asin can't
        // return NaN.
        float rx = (float)System.Math.Asin(test + test);
        float rz = (float)System.Math.Atan2((q.z * (q.w + q.w)) + (q.y * (q.x + q.x)), 1.0 - (zx + zx));
        return NormalizeAngles(new Vector3(rx * radToDeg, ry * radToDeg, rz * radToDeg));
    }

    /// <summary>
    /// Compares without tolerance, so q and -q are not equal although they are the same rotation.
    /// </summary>
    public readonly bool Equals(Quaternion other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);

    public override readonly bool Equals(object? obj) => obj is Quaternion other && Equals(other);

    public override readonly int GetHashCode() =>
        FloatBits.Hash(x) ^ (FloatBits.Hash(y) << 2) ^ (FloatBits.Hash(z) >> 2) ^ (FloatBits.Hash(w) >> 1);

    public override readonly string ToString() =>
        string.Format(CultureInfo.InvariantCulture, "({0:F1}, {1:F1}, {2:F1}, {3:F1})", x, y, z, w);
}
