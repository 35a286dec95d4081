using K.Logic;

namespace RVO;

/// <summary>One disc of the crowd.</summary>
public class Agent
{
    public int id_;
    public Unit? unit;
    public Vector2 pos;
    public Vector2 velocity_;
    public Vector2 prefVelocity_;
}
