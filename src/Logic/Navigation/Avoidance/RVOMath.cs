using System;

namespace RVO;

/// <summary>Vector functions of the collision avoidance.</summary>
public static class RVOMath
{
    /// <summary>
    /// Tolerance for rounding errors. Keep the <c>f</c>: the double 0.00001 is slightly different, and units could then walk differently.
    /// </summary>
    public const double RVO_EPSILON = 0.00001f;

    public static double sqr(double a) => a * a;

    public static double sqrt(double a) => Math.Sqrt(a);

    public static double fabs(double a) => Math.Abs(a);

    public static double abs(Vector2 a) => Math.Sqrt(absSq(a));

    public static double absSq(Vector2 a) => a * a;

    public static double det(Vector2 a, Vector2 b) => a.x_ * b.y_ - a.y_ * b.x_;

    public static Vector2 normalize(Vector2 a) => a / abs(a);

    /// <summary>Squared distance of c from the segment between a and b.</summary>
    public static double distSqPointLineSegment(Vector2 a, Vector2 b, Vector2 c)
    {
        double r = ((c - a) * (b - a)) / absSq(b - a);
        if (r < 0.0)
            return absSq(c - a);
        if (r > 1.0)
            return absSq(c - b);
        return absSq(c - (a + r * (b - a)));
    }

    /// <summary>Greater than 0 if c is to the left of the line from a to b, and less than 0 if it is to the right.</summary>
    public static double leftOf(Vector2 a, Vector2 b, Vector2 c) => det(a - c, b - a);

    public static bool equalsToZero(double a) => Math.Abs(a) <= RVO_EPSILON;

    /// <summary>
    /// Compares the pairs by their first numbers, and by the second ones if those are equal. Returns less than 0 if the first pair is
    /// smaller.
    /// </summary>
    public static int compareFloatPair(double a1, double a2, double b1, double b2)
    {
        if (a1 != b1)
            return a1 < b1 ? -1 : 1;
        return a2 == b2 ? 0
            : a2 < b2 ? -1
            : 1;
    }
}
