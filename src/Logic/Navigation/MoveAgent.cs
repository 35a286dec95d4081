namespace K.Logic;

/// <summary>Moves one unit: its path finder says where to, its avoidance agent gets it through the crowd.</summary>
public class MoveAgent
{
    private PathFinder? pathfinder_;
    private RvoAgent? rvoAgent_;
    private Unit unit_ = null!;

    /// <summary>Only units that can move have one.</summary>
    public PathFinder? pathfinder => pathfinder_;

    /// <summary>Only units that take up room have one.</summary>
    public RvoAgent? rvoAgent => rvoAgent_;

    public void Init(Unit unit)
    {
        unit_ = unit;
        if (unit.canMoveUnit)
        {
            pathfinder_ ??= new PathFinder();
            pathfinder_.Init(unit);
        }
        if (unit.Radius > 0f && unit.UnitProp.OVERLAP_RADIUS > 0f)
        {
            rvoAgent_ ??= new RvoAgent();
            rvoAgent_.Init(unit);
            rvoAgent_.StopMove();
        }
    }

    public void Destroy()
    {
        rvoAgent_?.Destroy();
        rvoAgent_ = null;
        pathfinder_?.CancelSearchPath();
        pathfinder_ = null;
    }

    public void StartMove()
    {
        rvoAgent_?.StartMove();
        rvoAgent_?.OnStartMove_RVOSettings();
    }

    public void StopMove()
    {
        rvoAgent_?.StopMove();
        rvoAgent_?.OnStopMove_RVOSettings();
    }

    public void SetEnable(bool enable) => rvoAgent_?.SetEnable(enable);

    public void MoveToPos(Vector3 pos, bool checkWalkable) => rvoAgent_?.SetPosition(pos, checkWalkable);

    public void OnUpdate(float deltaTime) => rvoAgent_?.OnUpdate(deltaTime);

    public float GetRadius() => rvoAgent_?.Radius ?? 0f;

    public void OnWalkSpeedChanged() => rvoAgent_?.OnWalkSpeedChanged();

    public void SetBlockRVOLayerByTeam(enumTeam blockTeam) => rvoAgent_?.SetBlockRVOLayerByTeam(blockTeam);

    public void ApplyVelocity()
    {
        if (unit_.canMoveUnit)
            rvoAgent_?.ApplyVelocity();
    }

    public void RePathFinding(bool clearFailedPath) => pathfinder_?.RePathFinding(clearFailedPath);

    public void ResetPathFinding() => pathfinder_?.Reset();

    /// <summary>Steers towards the next point of the path; while there is none, the last direction holds.</summary>
    public void OnUpdate_Destination()
    {
        if (pathfinder_ == null || rvoAgent_ == null)
            return;
        if (!unit_.IsMovingState)
        {
            rvoAgent_.StopMove();
            return;
        }

        BuffState? confusion = unit_.BuffCtrl.GetActiveFirstBuff(enumAbility.CONFUSE);
        if (confusion != null)
            rvoAgent_.MoveToDirection(new Vector3(confusion.Value1, 0f, confusion.Value2));
        else if (pathfinder_.NextMovePosition(out Vector3 direction))
            rvoAgent_.MoveToDirection(direction);
    }
}
