namespace K;

/// <summary>
/// A curve between keys, with times from 0 to 1. Each section is a cubic polynomial. The movement of units depends on such curves, so the
/// results have to be the same on all computers. Don't rearrange the calculation, because that changes how it rounds.
/// </summary>
public struct Curve
{
    public Keyframe[]? keys;

    public Curve(Keyframe[]? keys)
    {
        this.keys = keys;
    }

    /// <summary>Starts at <paramref name="min"/> and ends at <paramref name="max"/>. It is flat at both ends.</summary>
    public Curve(float min, float max)
    {
        keys = [new Keyframe(0f, min), new Keyframe(1f, max)];
    }

    public static Curve zeroToOne => new(0f, 1f);

    public readonly bool IsNull => keys == null || keys.Length == 0;

    /// <summary>
    /// Finds the keys before and after a time. Before 0 and after 1 the first or last section continues. A missing key has only zeros.
    /// </summary>
    public readonly void EvaluateKeyFrame(float t, out Keyframe cur, out Keyframe next)
    {
        cur = default;
        next = default;
        if (keys == null)
            return;
        if (t > 0f && t < 1f)
        {
            for (int i = 0; i < keys.Length; i++)
            {
                if (keys[i].m_Time > t)
                {
                    next = keys[i];
                    return;
                }
                cur = keys[i];
            }
        }
        else if (t <= 0f)
        {
            cur = KeyOrZero(0);
            next = KeyOrZero(1);
        }
        else if (t >= 1f)
        {
            cur = KeyOrZero(keys.Length - 2);
            next = KeyOrZero(keys.Length - 1);
        }
    }

    public readonly float Evaluate(float t)
    {
        EvaluateKeyFrame(t, out Keyframe cur, out Keyframe next);
        return Evaluate(t, cur, next);
    }

    public static float Evaluate(float t, Keyframe k0, Keyframe k1)
    {
        float t0 = k0.m_Time;
        float y0 = k0.m_Value;
        float m0 = k0.m_OutTangent;
        float t1 = k1.m_Time;
        float y1 = k1.m_Value;
        float m1 = k1.m_InTangent;

        // The coefficients are fractions with the denominator (t0 - t1)³.
        float d = ((t1 * ((t0 * 3f) * t1)) + ((t0 * (t0 * t0)) - (t1 * (t1 * t1)))) - ((t0 * (t0 * 3f)) * t1);

        // Coefficient of t³
        float a = ((y1 + y1) + (((((t0 * m0) + (t0 * m1)) - (m0 * t1)) - (t1 * m1)) - (y0 + y0))) / d;

        // Coefficient of t²
        float b = -((t0 * t0) * m0) - ((t0 * (t0 + t0)) * m1);
        b += m0 * (t1 * (t1 + t1));
        b += (t1 * t1) * m1;
        b -= m0 * (t0 * t1);
        b += (t0 * t1) * m1;
        b += (t0 * 3f) * y0;
        b -= (t0 * 3f) * y1;
        b += (y0 * 3f) * t1;
        b -= (t1 * 3f) * y1;
        b /= d;

        // Coefficient of t
        float c = ((t0 * (t0 * t0)) * m1) - (m0 * (t1 * (t1 * t1)));
        c -= m0 * (t1 * (t0 * t1));
        c -= (t1 * ((t0 + t0) * t1)) * m1;
        c += m0 * ((t0 * (t0 + t0)) * t1);
        c += ((t0 * t0) * t1) * m1;
        c -= ((t0 * 6f) * y0) * t1;
        c += ((t0 * 6f) * t1) * y1;
        c /= d;

        // Constant term
        float e = (m0 * (t1 * (t1 * (t0 * t1)))) - (m0 * (t1 * ((t0 * t0) * t1)));
        e += (t1 * ((t0 * t0) * t1)) * m1;
        e -= ((t0 * (t0 * t0)) * t1) * m1;
        e -= t1 * (t1 * (y0 * t1));
        e += (t0 * (t0 * t0)) * y1;
        e += t1 * (((t0 * 3f) * y0) * t1);
        e -= ((t0 * (t0 * 3f)) * t1) * y1;
        e /= d;

        float cubicAndSquare = (((a * t) * t) * t) + ((b * t) * t);
        return e + ((c * t) + cubicAndSquare);
    }

    private readonly Keyframe KeyOrZero(int index) => index >= 0 && index < keys!.Length ? keys[index] : default;
}
