namespace K.Logic;

/// <summary>Decisions that several states need.</summary>
public static class FsmStateCommon
{
    /// <summary>
    /// Looks for a target, and attacks it or walks to it. Without a new target, tries to use a skill of the category. Returns false if the
    /// unit has found no target and started nothing.
    /// </summary>
    /// <param name="forceTarget">Looks for a target even if the unit already has one.</param>
    public static bool FindTargetOrUseSkill(Unit unit, bool forceTarget, UnitSkill.Category category)
    {
        if (!unit.CanBeAttack(category))
            return false;

        if (unit.SkillCtrl.HasSkillToTarget && (forceTarget || !unit.HasTarget()) && unit.FindAttackTarget(category) is { } target)
        {
            unit.OnFindTarget(target, category, false);
            return true;
        }

        int skillIndex = unit.GetAttackableSkillIndex(category);
        if (skillIndex == -1)
            return false;
        return unit.UseSkill(skillIndex) || SetState_MoveToTarget(unit);
    }

    public static bool SetState_MoveToTarget(Unit unit)
    {
        if (!unit.canMoveUnit)
            return false;
        unit.Fsm.TransitionState(
            unit.SkillCtrl.IsWaitWhileSkillCoolTime() ? enumUnitState.WaitSkillCoolTime : enumUnitState.MoveToTarget,
            false
        );
        return true;
    }

    /// <summary>
    /// While the unit's animation is paused, only deaths and quick movements, such as a knock-back or a dash, are updated.
    /// </summary>
    public static bool CanUpdate(enumUnitState state, Unit unit) =>
        state
            is enumUnitState.KnockBack
                or enumUnitState.Pull
                or enumUnitState.Rush
                or enumUnitState.Die
                or enumUnitState.DieAndRevive
                or enumUnitState.Leap
        || !unit.AniCtrl.IsPaused();

    public static bool CanChargingState(enumUnitState state) => state is enumUnitState.Default or enumUnitState.MoveToTarget;

    public static void PlayUnlessPlaying(Unit unit, enumUnitAni action)
    {
        if (!unit.AniCtrl.IsPlayingAction(action))
            unit.AniCtrl.PlayAction(action, null, null, true);
    }
}
