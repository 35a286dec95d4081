using System;

namespace K.Logic;

/// <summary>
/// The state machine of a unit. Callers request a state with <see cref="TransitionState(enumUnitState, bool)"/>. An accepted request
/// replaces an earlier one. The state begins at the next update at which <see cref="FsmStateCommon.CanUpdate"/> allows it, unless the unit
/// is already in it. In the update in which a state begins, <see cref="UnitFsmStateBase.DoingState"/> is not called.
/// </summary>
public sealed class UnitFSM
{
    private readonly UnitFsmStateBase?[] fsmStates = new UnitFsmStateBase?[(int)enumUnitState.Rush + 1];
    private Unit? unit;

    [SameEverywhere]
    private UnitFsmStateBase? curState;

    [SameEverywhere]
    private UnitFsmStateBase? newState;
    private float movedTimeSec;

    public UnitFsmStateBase? CurState => curState;
    public UnitFsmStateBase? NewState => newState;
    public bool isMovingState => curState is { isDoingMove: true };

    /// <summary>Seconds the unit has been walking without a break. A freeze doesn't count as a break.</summary>
    public float MovingTimeSec => movedTimeSec;

    public float CurStateDoingFrameCount => curState?.StateDoingFrame ?? 0;

    public void Init(Unit unit)
    {
        this.unit = unit;
        movedTimeSec = 0f;
        Array.Clear(fsmStates);

        Set(enumUnitState.None, new UnitState_Idle());
        Set(enumUnitState.Ready, new UnitState_Ready());
        Set(enumUnitState.WaitReadyEndAfterGlobalDelay, new UnitState_WaitReadyEndAfterGlobalDelay());

        bool canMove = unit.canMoveUnit;
        switch (unit.UnitProp.UNIT_TYPE)
        {
            case enumUnitType.HERALD:
            case enumUnitType.CREATURE:
                Set(enumUnitState.Default, canMove ? new UnitState_MoveOnWayPoint() : new UnitState_Idle());
                Set(enumUnitState.WaitSkillCoolTime, new UnitState_WaitSkillCoolTime());
                Set(enumUnitState.Teleport, new UnitState_Teleport());
                break;
            case enumUnitType.TOWER:
            case enumUnitType.BUILDING:
                Set(enumUnitState.Default, new UnitState_TowerIdle());
                Set(enumUnitState.TimeOver, new UnitState_TimeOver());
                break;
            case enumUnitType.GIMMICK:
                Set(enumUnitState.Default, new UnitState_TowerIdle());
                break;
            default:
                Set(enumUnitState.Default, new UnitState_Idle());
                break;
        }

        Set(enumUnitState.Die, new UnitState_Die());
        Set(enumUnitState.UseSkill, new UnitState_UseSkill());
        Set(enumUnitState.Stun, new UnitState_Stun());
        Set(enumUnitState.DieAndRevive, new UnitState_DieAndRevive());

        if (canMove)
        {
            Set(enumUnitState.MoveToTarget, new UnitState_MoveToTarget());
            Set(enumUnitState.KnockBack, new UnitState_KnockBack());
            Set(enumUnitState.Leap, new UnitState_Leap());
            Set(enumUnitState.Pull, new UnitState_Pull());
            Set(enumUnitState.Rush, new UnitState_Rush());
        }
    }

    private void Set(enumUnitState key, UnitFsmStateBase state) => fsmStates[(int)key] = state;

    /// <summary>
    /// Requests a state. Returns null if the unit can't enter it. Otherwise returns the state object, so that the caller can pass values to
    /// it.
    /// </summary>
    public UnitFsmStateBase? TransitionState(enumUnitState newStateEnum, bool force)
    {
        if (unit == null || !IsAccepted(unit, newStateEnum, force))
            return null;

        UnitFsmStateBase? replaced = newState;
        newState = (uint)newStateEnum < (uint)fsmStates.Length ? fsmStates[(int)newStateEnum] : null;
        if (newState == null)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] TransisionState : Not found state : {0}, unitType={1}, unitid={2}",
                newStateEnum,
                unit.UnitProp.UNIT_TYPE,
                unit.UnitId
            );
            return null;
        }
        if (replaced != null && replaced != newState)
            replaced.OnReserveCanceled(unit);
        return newState;
    }

    public T? TransitionState<T>(enumUnitState newStateEnum, bool force)
        where T : UnitFsmStateBase => TransitionState(newStateEnum, force) as T;

    private static bool IsAccepted(Unit unit, enumUnitState state, bool force)
    {
        if (unit.IsDead)
            return state is enumUnitState.Die or enumUnitState.DieAndRevive or enumUnitState.TimeOver;
        bool isOwnWill = state is enumUnitState.Default or enumUnitState.MoveToTarget or enumUnitState.WaitSkillCoolTime;
        return !isOwnWill || force || !unit.IsToldToStay;
    }

    public void OnUpdate(float deltaTime)
    {
        if (unit == null)
            return;

        if (newState != null)
        {
            if (newState == curState)
            {
                newState = null;
            }
            else if (FsmStateCommon.CanUpdate(newState.stateEnum, unit))
            {
                curState?.EndState(unit);
                curState = newState;
                newState = null;
                curState.BeginState(unit);
                unit.Update_CacheData();
                return;
            }
        }

        if (curState == null || !FsmStateCommon.CanUpdate(curState.stateEnum, unit))
            return;
        CheckMoveBeginTime(deltaTime);
        curState.DoingState(unit, deltaTime);
    }

    public void CheckMoveBeginTime(float deltaTime) => movedTimeSec = isMovingState ? movedTimeSec + deltaTime : 0f;

    /// <summary>Leaves the current state without calling its EndState. A requested state stays requested.</summary>
    public void ClearState() => curState = null;

    public bool IsState(enumUnitState state) => curState != null && curState.stateEnum == state;

    public enumUnitState GetCurrentStateEnum() => curState?.stateEnum ?? enumUnitState.None;
}
