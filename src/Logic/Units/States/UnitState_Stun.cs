namespace K.Logic;

/// <summary>The unit is stunned. It neither walks nor attacks.</summary>
public sealed class UnitState_Stun : UnitFsmStateBase
{
    private float durationTime;

    public override enumUnitState stateEnum => enumUnitState.Stun;

    /// <summary>Starts the stun time. If the unit is already stunned, the time begins again.</summary>
    public void SetTime(float durationTime)
    {
        this.durationTime = durationTime;
        stateDoingTime = 0f;
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.AniCtrl.PlayAction(enumUnitAni.Stun, null, null, true);
        unit.StopMove();
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (durationTime <= stateDoingTime)
            unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
    }

    public override void EndState(Unit unit) => unit.BuffCtrl.RemoveBuff(enumAbility.STUN);
}
