/*
 * Moves a unit at constant speed to a destination that is adjusted if an obstacle covers it.
 * PrePare, which is static, works out destination, velocity and times from the ability's
 * parameters and tells whether a dash is possible. Init stores such values, and has to run before
 * BeginState. DoingState then sets the position from the elapsed time, and Arrive undoes what
 * BeginState changed, both on arrival and in EndState.
 */
using System;

namespace K.Logic;

/// <summary>The unit dashes in a straight line. Its animation is paused.</summary>
public sealed class UnitState_Rush : UnitFsmStateBase
{
    /// <summary>
    /// The numbers are matched against value1 of the ability, so they can't be changed on their
    /// own.
    /// </summary>
    private enum Direction
    {
        Side = 1,
        Forward = 2,
        Target = 3,
    }

    private Vector3 startPos;
    private Vector3 destPos;
    private Vector3 moveVelocity;
    private float totalMovingTime = 1f;
    private float movingTime;

    public override enumUnitState stateEnum => enumUnitState.Rush;

    /// <summary>Returns false if the unit has no destination or is already there, or if the speed is 0.</summary>
    public static bool PrePare(
        Unit? moveUnit,
        AbilityParameter? abilParam,
        out Vector3 revisionedDestPos,
        out Vector3 velocity,
        out float moveTotalTime,
        out float moveTime
    )
    {
        revisionedDestPos = Vector3.zero;
        velocity = Vector3.zero;
        moveTotalTime = 0f;
        moveTime = 0f;
        if (moveUnit == null || abilParam == null)
            return false;

        Vector3 desired = CalcDestPosition(moveUnit, abilParam);
        if (desired == moveUnit.Position)
            return false;
        CalcMoveTotalTime(moveUnit, desired, abilParam.value3, out revisionedDestPos, out velocity, out moveTotalTime, out moveTime);
        // With a speed of 0 the dash would never end.
        return moveTotalTime > 0f && float.IsFinite(moveTotalTime);
    }

    /// <summary>
    /// The team's direction gives value2 its sign, for Side as well: a value of 3 and a direction
    /// of -1 move the unit by -3 on the x axis. Target ignores value2. Without a target, or with
    /// another value1, the result is the unit's own position, which PrePare rejects.
    /// </summary>
    public static Vector3 CalcDestPosition(Unit unit, AbilityParameter abilParam)
    {
        float distance = UtilExtension.TeamMovingDirZ(unit.Team) * abilParam.value2;
        return (Direction)abilParam.value1 switch
        {
            Direction.Side => unit.Position + new Vector3(distance, 0f, 0f),
            Direction.Forward => unit.Position + new Vector3(0f, 0f, distance),
            Direction.Target => unit.targetCtrl.Target_?.Position ?? unit.Position,
            _ => unit.Position,
        };
    }

    /// <summary>
    /// Gives two times: moveTime until the unit reaches the adjusted destination, and moveTotalTime
    /// until the state ends. For a way of 10 at speed 5, the total is 2 seconds. If an obstacle
    /// stops the unit after 6, moveTime is 1.2 and the unit stands there for the remaining 0.8.
    /// </summary>
    public static void CalcMoveTotalTime(
        Unit unit,
        Vector3 desiredDestPos,
        float speed,
        out Vector3 revisionedDestPos,
        out Vector3 velocity,
        out float moveTotalTime,
        out float moveTime
    )
    {
        Vector3 position = unit.Position;
        Vector3 way = desiredDestPos - position;
        Vector3 direction = Vector3.Normalize(way);
        velocity = direction * speed;
        moveTotalTime = Vector3.Magnitude(way) / speed;
        revisionedDestPos = desiredDestPos;

        NodeContainor nodes = unit.GameMain_.NodeContainor_;
        // Only the destination counts. An obstacle on the way doesn't stop the dash if the
        // destination itself is free.
        if (nodes.IsRvoObstacle_OR_InvalidPos(desiredDestPos) && !unit.QueryVisibilityFromMyPosition(desiredDestPos, out Vector3 nearSide))
        {
            revisionedDestPos = nearSide;
            // If the obstacle ends just behind the destination, the unit can pass it and stop on the far side.
            Vector3 behind = position + direction * (nodes.NodeSizeHalf + moveTotalTime * speed);
            if (
                !nodes.IsRvoObstacle_OR_InvalidPos(behind)
                && !unit.QueryVisibility(behind, position, unit.MovingOverlapRadius, out Vector3 farSide)
                && (farSide - desiredDestPos).sqrMagnitude < (nearSide - desiredDestPos).sqrMagnitude
            )
            {
                revisionedDestPos = farSide;
            }
        }

        moveTime = Vector3.Magnitude(revisionedDestPos - position) / speed;
        // The far side can lie beyond the desired destination. With 11 instead of 10 at speed 5,
        // the total grows from 2 to 2.2 seconds, so the unit isn't cut off before it gets there.
        moveTotalTime = Math.Max(moveTotalTime, moveTime);
    }

    /// <summary>
    /// Takes the start from the unit's present position, so the unit must not have moved since the
    /// velocity and times were calculated.
    /// </summary>
    public void Init(Unit unit, Vector3 destPos, Vector3 moveVelocity, float totalMovingTime, float movingTime)
    {
        startPos = unit.Position;
        this.destPos = destPos;
        this.moveVelocity = moveVelocity;
        this.totalMovingTime = totalMovingTime;
        this.movingTime = movingTime;
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.SetEnableRVO(false);
        unit.AniCtrl.SetAnimationPause(true);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (totalMovingTime <= stateDoingTime)
        {
            // The last update usually passes the end time, so the exact destination is set before
            // the unit lands.
            unit.RequestSetPosition(destPos, false);
            Arrive(unit);
            if (unit.Fsm.NewState == null)
                unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
            return;
        }
        // After movingTime the unit is held at destPos, as the velocity would carry it on into the
        // obstacle.
        unit.RequestSetPosition(stateDoingTime >= movingTime ? destPos : startPos + stateDoingTime * moveVelocity, false);
    }

    private static void Arrive(Unit unit)
    {
        // A freeze that is still active keeps the animation paused after the dash.
        unit.AniCtrl.SetAnimationPause(unit.BuffCtrl.IsActiveBuff(enumAbility.FREEZE));
        unit.Land();
        unit.SetEnableRVO(true);
    }

    /// <summary>
    /// Follows a normal arrival as well, so Arrive has to bear being called twice. If the dash is
    /// interrupted, it is the only call.
    /// </summary>
    public override void EndState(Unit unit) => Arrive(unit);
}
