namespace K.Logic;

// Moves the unit. MoveAgent connects it with the path search and the collision avoidance.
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

    /// <summary>Switches collision avoidance between this unit and others on or off.</summary>
    public void SetEnableRVO(bool enable) => moveAgent?.SetEnable(enable);

    public void RePathFinding()
    {
        if (!canMoveUnit)
            return;
        moveAgent?.RePathFinding(true);
        // A straight path needs no request. One that still waits is for an earlier destination, and its result would replace the new path.
        if (moveAgent?.pathfinder is { FindingPath: false } pathfinder)
            pathfinder.CancelSearchPath();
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

    /// <summary>
    /// Moves the unit to a position. With <paramref name="checkWalkable"/> only if that square is walkable. Previews and units without a
    /// <c>moveAgent</c> are always moved.
    /// </summary>
    public void RequestSetPosition(Vector3 pos, bool checkWalkable)
    {
        if (!IsPreview && moveAgent is not null)
        {
            // `checkWalkable` concerns only x and z, so the height changes in any case.
            Vector3 here = ActorTransform.Position_;
            ActorTransform.Position_ = new Vector3(here.x, pos.y, here.z);
            moveAgent.MoveToPos(pos, checkWalkable);
            return;
        }

        ActorTransform.Position_ = pos;
    }

    /// <summary>Sets the unit's height to that of the ground.</summary>
    public void Land() => ActorTransform.Position_ = Position with { y = GameConfig.Instance.GroundY };

    /// <summary>
    /// Ends a knock-back, pull or rush, and a move or jump that is part of an action. Transformations need this: a pull or rush pauses the
    /// unit's animation, which would still be paused when the unit returns to its first form.
    /// </summary>
    public void BreakOffFlight()
    {
        if (Fsm.CurState is UnitState_KnockBack or UnitState_Pull or UnitState_Rush)
        {
            Fsm.CurState.EndState(this);
            Fsm.ClearState();
        }

        StopSignalMove();
    }

    /// <summary>Ends a move or jump that is part of an action.</summary>
    public void StopSignalMove()
    {
        if (signalMoveCtrl is { IsMoving: true })
            signalMoveCtrl.OnMoveStop();
    }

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

    /// <summary>Whether no edge of an obstacle blocks a circle with that radius on its straight way to the target.</summary>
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
