namespace K.Logic;

/// <summary>
/// Some skills don't let the unit walk while they cool down. It stands still in this state, and attacks its target as soon as it can use a
/// skill.
/// </summary>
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
            unit.UseSkill(skillIndex);
        else if (!unit.SkillCtrl.IsWaitWhileSkillCoolTime())
            // The cooldown is over, but the unit has no target, or can't use a skill on it.
            unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
    }
}
