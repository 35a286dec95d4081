namespace RVO;

/// <summary>A limit for the velocity of an agent. It forbids all velocities to the right of the line.</summary>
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
