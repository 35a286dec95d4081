namespace K.Logic;

public class UnitState_Stun : UnitFsmStateBase
{
    private float durationTime;

    public override enumUnitState stateEnum => enumUnitState.Stun;

    public void SetTime(float durationTime) => this.durationTime = durationTime;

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
