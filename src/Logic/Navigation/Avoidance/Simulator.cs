using System;
using System.Collections.Generic;
using K.Logic;

namespace RVO;

/// <summary>Keeps moving units apart: everybody takes a share of each avoidance.</summary>
public class Simulator
{
    public const int AgentCapacity = 300;

    public KdTree kdTree_ = null!;

    public void Clear() => throw new NotImplementedException();

    public double doStep() => throw new NotImplementedException();

    public void processObstacles() => throw new NotImplementedException();

    public void LateUpdateProcess() => throw new NotImplementedException();

    public void revisionNonOverlapPos(ref K.Vector3 pos) => throw new NotImplementedException();

    public bool queryVisibility(K.Vector2 q1, K.Vector2 q2, float radius, out K.Vector2 intersect) => throw new NotImplementedException();
}
