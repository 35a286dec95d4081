namespace K.Logic;

/// <summary>Stands ready to strike while a skill that roots the unit cools down.</summary>
public sealed class UnitState_WaitSkillCoolTime : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.WaitSkillCoolTime;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.StopMove();
        FsmStateCommon.PlayUnlessPlaying(unit, enumUnitAni.battle_idle);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        int skillIndex = unit.HasTarget() ? unit.GetAttackableSkillIndex(UnitSkill.Category.Default) : -1;
        if (skillIndex != -1)
            FsmStateCommon.UseSkill(unit, skillIndex);
        else if (!unit.SkillCtrl.IsWaitWhileSkillCoolTime())
            // The target is gone, or has left the reach of every skill in the meantime.
            unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
    }
}
