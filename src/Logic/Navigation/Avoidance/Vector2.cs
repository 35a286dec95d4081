using System;

namespace RVO;

/// <summary>A position or velocity on the ground in double precision. <c>x_</c> is the world's x, and <c>y_</c> its z.</summary>
public readonly struct Vector2
{
    public static readonly Vector2 ZERO = new(0.0, 0.0);

    public readonly double x_;
    public readonly double y_;

    public Vector2(double x, double y)
    {
        x_ = x;
        y_ = y;
    }

    public float Magnitude => (float)Math.Sqrt(RVOMath.absSq(this));

    public bool isZero => x_ == 0.0 && y_ == 0.0;

    /// <summary>The vector with a length of 1. Zero stays zero.</summary>
    public Vector2 Normalize => isZero ? this : RVOMath.normalize(this);

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x_ + b.x_, a.y_ + b.y_);

    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x_ - b.x_, a.y_ - b.y_);

    public static Vector2 operator -(Vector2 a) => new(-a.x_, -a.y_);

    /// <summary>The dot product.</summary>
    public static double operator *(Vector2 a, Vector2 b) => a.x_ * b.x_ + a.y_ * b.y_;

    public static Vector2 operator *(double scalar, Vector2 a) => new(scalar * a.x_, scalar * a.y_);

    public static Vector2 operator *(Vector2 a, double scalar) => scalar * a;

    public static Vector2 operator /(Vector2 a, double scalar) => new(a.x_ / scalar, a.y_ / scalar);

    public override string ToString() => FormattableString.Invariant($"({x_}, {y_})");
}
