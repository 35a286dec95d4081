namespace K.Logic;

/// <summary>
/// The unit's last state. It uses the unit's skill on death, plays the death animation unless that skill has its own, and then removes the
/// unit, unless it stays as a corpse. SELF_BOMB can end the unit without skill and animation.
/// </summary>
public sealed class UnitState_Die : UnitFsmStateBase
{
    private bool dieAnimationPlay = true;

    public override enumUnitState stateEnum => enumUnitState.Die;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        bool isBodyLeft = unit.BuffCtrl.GetActiveFirstBuff(enumAbility.SELF_BOMB) is not { } bomb || bomb.Param1 == 1;
        bool isSacrificed = unit.BuffCtrl.IsActiveBuff(enumAbility.SACRIFICE);
        unit.BuffCtrl.OnDie(unit);

        if (isBodyLeft && unit.UnitProp.SKILL_ONDIE > 0)
            UseSkillOnDie(unit);
        if (!dieAnimationPlay)
            return;
        if (!isBodyLeft)
        {
            unit.OnDieAnimationEnded();
            return;
        }
        // If the match is about to end, the client's display of the defeat decides which units play the animation.
        if (IsGameOverNextFrame(unit.GameMain_))
            return;
        unit.AniCtrl.PlayAction(isSacrificed ? enumUnitAni.Sacrifice : enumUnitAni.Die, null, unit.OnDieAnimationEnded, true);
    }

    private void UseSkillOnDie(Unit unit)
    {
        int skillId = unit.UnitProp.SKILL_ONDIE;
        int skillIndex = unit.SkillCtrl.GetSkillIndex(skillId);
        if (unit.SkillCtrl.GetAt(skillIndex) is not { } skill)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] unitSkill is null. DieSkillID({0}) skillIndex({1})", skillId, skillIndex);
            return;
        }

        if (unit.FindAttackTarget(UnitSkill.Category.OnDie) is { } target)
            unit.SetTarget(target, skillId);
        unit.UseSkill(skillIndex, isCheckDead: false);
        if (skill.HasAnimation)
            dieAnimationPlay = false;
    }

    private static bool IsGameOverNextFrame(GameMain match) =>
        match.Rule_ != null && !match.IsPlayMode(enumPlayMode.PreviewSimulator) && match.Rule_.GetNextFrameWillGameOver();

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (!dieAnimationPlay && !unit.IsUsingSkill())
            unit.OnDieAnimationEnded();
    }
}
