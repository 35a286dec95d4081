using System;

namespace K.Logic;

/// <summary>Ties one unit to its agent in the crowd.</summary>
public class RvoAgent
{
    public RVO.Agent agent = null!;

    public int RvoAgentId => agent.id_;

    public float Radius => throw new NotImplementedException();

    public void Init(Unit unit) => throw new NotImplementedException();
}
