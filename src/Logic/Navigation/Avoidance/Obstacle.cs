namespace RVO;

/// <summary>One corner of an obstacle, and the edge from it to the next corner.</summary>
public sealed class Obstacle
{
    public Obstacle next_ = null!;
    public Obstacle previous_ = null!;
    public Vector2 direction_;
    public Vector2 point_;
    public int id_;
    public bool convex_;
    public int groundLayerBit_;
}
