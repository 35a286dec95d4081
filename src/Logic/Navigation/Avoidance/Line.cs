namespace RVO;

/// <summary>A border of allowed velocities: everything left of it is free.</summary>
public struct Line
{
    public Vector2 direction;
    public Vector2 point;

    public Line(Vector2 direction, Vector2 point)
    {
        this.direction = direction;
        this.point = point;
    }
}
