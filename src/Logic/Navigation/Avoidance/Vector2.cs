namespace RVO;

/// <summary>A point of the ground in double precision: x is the world's x, y its z.</summary>
public struct Vector2
{
    public static readonly Vector2 ZERO = new(0.0, 0.0);

    public double x_;
    public double y_;

    public Vector2(double x, double y)
    {
        x_ = x;
        y_ = y;
    }
}
