using System;

namespace K.Logic;

/// <summary>Moves one unit: its path finder says where to, its avoidance agent gets it through the crowd.</summary>
public class MoveAgent
{
    private PathFinder? pathfinder_;
    private RvoAgent? rvoAgent_;
    private Unit unit_ = null!;

    public PathFinder? pathfinder => pathfinder_;

    public RvoAgent? rvoAgent => rvoAgent_;

    public void Init(Unit unit) => throw new NotImplementedException();

    public void Destroy() => throw new NotImplementedException();

    public void StartMove() => throw new NotImplementedException();

    public void StopMove() => throw new NotImplementedException();

    public void SetEnable(bool enable) => throw new NotImplementedException();

    public void MoveToPos(Vector3 pos, bool checkWalkable) => throw new NotImplementedException();

    public void OnUpdate(float deltaTime) => throw new NotImplementedException();

    public float GetRadius() => throw new NotImplementedException();

    public void OnWalkSpeedChanged() => throw new NotImplementedException();

    public void SetBlockRVOLayerByTeam(enumTeam blockTeam) => throw new NotImplementedException();

    public void ApplyVelocity() => throw new NotImplementedException();

    public void RePathFinding(bool clearFailedPath) => throw new NotImplementedException();

    public void ResetPathFinding() => throw new NotImplementedException();

    public void OnUpdate_Destination() => throw new NotImplementedException();
}
