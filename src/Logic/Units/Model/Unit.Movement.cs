namespace K.Logic;

public sealed partial class Unit
{
    public void StartMove()
    {
        if (canMoveUnit)
            moveAgent?.StartMove();
    }

    public void StopMove() => moveAgent?.StopMove();

    public void ApplyVelocity() => moveAgent?.ApplyVelocity();

    public void OnWalkSpeedChanged() => moveAgent?.OnWalkSpeedChanged();

    /// <summary>Whether the unit takes part in the crowd's mutual avoidance.</summary>
    public void SetEnableRVO(bool enable) => moveAgent?.SetEnable(enable);

    public void RePathFinding()
    {
        if (canMoveUnit)
            moveAgent?.RePathFinding(true);
    }

    public void ResetPathFinding()
    {
        if (canMoveUnit)
            moveAgent?.ResetPathFinding();
    }

    public bool IsFailedPathNode(PathNode node) => moveAgent?.pathfinder is { } pathfinder && pathfinder.failedPath.ContainNode(node);

    public bool IsFindingPath() => moveAgent?.pathfinder is { FindingPath: true };

    public bool GetCurrentPathPosition(out Vector3 pos)
    {
        if (moveAgent?.pathfinder is { } pathfinder)
            return pathfinder.GetCurrentPathPosition(out pos);

        pos = Vector3.zero;
        return false;
    }

    public void CancelSearchPath()
    {
        if (moveAgent?.pathfinder is { FindingPath: true } pathfinder)
            pathfinder.CancelSearchPath();
    }

    /// <summary>Puts the unit somewhere else; with <paramref name="checkWalkable"/> only where one can stand.</summary>
    public void RequestSetPosition(Vector3 pos, bool checkWalkable)
    {
        if (!IsPreview && moveAgent is not null)
        {
            // The crowd knows only the ground: the height is ours alone.
            Vector3 here = ActorTransform.Position_;
            ActorTransform.Position_ = new Vector3(here.x, pos.y, here.z);
            moveAgent.MoveToPos(pos, checkWalkable);
            return;
        }

        ActorTransform.Position_ = pos;
    }

    /// <summary>Back onto the ground, after whatever held the unit in the air.</summary>
    public void Land() => ActorTransform.Position_ = Position with { y = GameConfig.Instance.GroundY };

    /// <summary>Ends whatever throws the unit about. A body that leaves the field in flight would come back to it frozen.</summary>
    public void BreakOffFlight()
    {
        if (Fsm.CurState is UnitState_KnockBack or UnitState_Pull or UnitState_Rush)
        {
            Fsm.CurState.EndState(this);
            Fsm.ClearState();
        }

        StopSignalMove();
    }

    /// <summary>Another movement has taken over from the one an action's signals had begun.</summary>
    public void StopSignalMove()
    {
        if (signalMoveCtrl is { IsMoving: true })
            signalMoveCtrl.OnMoveStop();
    }

    /// <summary>Takes over where the crowd has pushed the unit.</summary>
    public void SetRVOSimulationResultPos(Vector3 pos) => ActorTransform.Position_ = pos;

    public void ClearMoveTargetPos()
    {
        moveTargetPosSetBuff = null;
        MoveTargetPos = Vector3.zero;
    }

    public void ClearMoveTargetPosBuff()
    {
        if (moveTargetPosSetBuff is not null)
            BuffCtrl.RemoveBuff(moveTargetPosSetBuff.AbilityType);
    }

    /// <summary>Whether a disc can slide from one point to the other without meeting an obstacle of the map.</summary>
    public bool QueryVisibility(Vector3 start, Vector3 target, float radius, out Vector3 intersectPoint)
    {
        intersectPoint = Vector3.zero;
        if (GameMain_.RvoSimulator is not { } simulator)
            return false;

        bool visible = simulator.queryVisibility(new Vector2(start.x, start.z), new Vector2(target.x, target.z), radius, out Vector2 hit);
        intersectPoint = new Vector3(hit.x, 0f, hit.y);
        return visible;
    }

    public bool QueryVisibilityFromMyPosition(Vector3 target, out Vector3 intersectPoint) =>
        QueryVisibility(Position, target, MovingOverlapRadius, out intersectPoint);
}
