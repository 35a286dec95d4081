using System;

namespace K.Logic;

/// <summary>
/// The first part of the summon delay, in which the unit can't be hit. <see cref="UnitState_WaitReadyEndAfterGlobalDelay"/> is the rest.
/// </summary>
public sealed class UnitState_Ready : UnitFsmStateBase
{
    private float readyTime;
    private Action? playIdleAfterSummon;

    public override enumUnitState stateEnum => enumUnitState.Ready;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        readyTime = unit.Status.ReadyCoolTime;
        playIdleAfterSummon ??= () => PlayIdleAfterSummon(unit);
        unit.AniCtrl.PlayAction(unit.GetSummonAni(), playIdleAfterSummon, null, false);
    }

    private static void PlayIdleAfterSummon(Unit unit)
    {
        if ((unit.Status.SummonStyle & enumUnitSummonStyle.PlaySummonAni) != 0 && unit.UnitProp.SKILL_ONCREATE == 0)
            unit.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (stateDoingTime > 0f)
            unit.View?.Material_SetAlpha_WhenSummon(readyTime, stateDoingTime);
        unit.SetElapsedReadyTime(stateDoingTime);
        if (readyTime < stateDoingTime)
            Complete(unit);
    }

    /// <summary>A unit whose summoning is interrupted still becomes ready. Otherwise it could never attack or be hit.</summary>
    public override void EndState(Unit unit)
    {
        if (!unit.IsReady)
            Complete(unit);
    }

    public override void OnReserveCanceled(Unit unit) => EndState(unit);

    private static void Complete(Unit unit)
    {
        unit.OnSummonCompleted(false);
        unit.OnReady(false);
    }
}
