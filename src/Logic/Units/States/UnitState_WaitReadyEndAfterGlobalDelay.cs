/*
 * Waits until the remaining delay is exceeded and then reports the end of the ready phase.
 * EndState and OnReserveCanceled make the same report if the wait is cut short, and check
 * bOnReadyCompleted so as not to repeat it.
 */
namespace K.Logic;

/// <summary>The rest of the summon delay after <see cref="UnitState_Ready"/>. The unit can already be hit.</summary>
public sealed class UnitState_WaitReadyEndAfterGlobalDelay : UnitFsmStateBase
{
    private bool bOnReadyCompleted;

    public override enumUnitState stateEnum => enumUnitState.WaitReadyEndAfterGlobalDelay;

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (unit.Status.RemainDelayWaitTimeAfterGlobalDelay < stateDoingTime)
        {
            unit.OnReadyEndComplete();
            bOnReadyCompleted = true;
        }
    }

    public override void EndState(Unit unit)
    {
        if (!bOnReadyCompleted)
            unit.OnReadyEndComplete();
    }

    public override void OnReserveCanceled(Unit unit)
    {
        if (bOnReadyCompleted)
            return;
        // Set before the call, so that EndState doesn't report again if the call leads there.
        bOnReadyCompleted = true;
        unit.OnReadyEndComplete();
    }
}
