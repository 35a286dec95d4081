/*
 * Keeps a unit down for a set time after its death and then gets it up with a set share of its
 * health. Init copies the delay, the health share and the skill from the REVIVE ability, and has
 * to run before BeginState, which removes nearly all buffs. From then on the step field decides
 * what DoingState does: the end of the death animation starts the countdown, and the end of the
 * countdown calls GetUp. EndState uses the revival skill, if there is one.
 */
using System;

namespace K.Logic;

/// <summary>The unit dies and is revived after a while.</summary>
public sealed class UnitState_DieAndRevive : UnitFsmStateBase
{
    /// <summary>
    /// DoingState acts only in Wait and Revive. Die lasts until the animation's callback, and in
    /// WaitAnimatin the call to Unit.Revive has already been made.
    /// </summary>
    public enum Step
    {
        None = 0,
        Die = 1,
        Wait = 2,
        Revive = 3,
        WaitAnimatin = 4,
    }

    private Step step;
    private float dieDuration;
    /// <summary>
    /// An index below 1 means that no skill is known yet. The index outlives the state, so the
    /// skill is added at most once.
    /// </summary>
    private int activateSkillIndexWhenRevive;
    private float hpRate = 1f;
    private float dieReverseAniTime;
    private float dieAniTotalLength;

    public override enumUnitState stateEnum => enumUnitState.DieAndRevive;

    public void Init(Unit unit)
    {
        if (unit.BuffCtrl.GetActiveFirstBuff(enumAbility.REVIVE) is not { } revive)
            return;

        if (activateSkillIndexWhenRevive < 1)
        {
            activateSkillIndexWhenRevive = unit.SkillCtrl.GetSkillIndex(revive.Param1);
            if (activateSkillIndexWhenRevive < 1 && unit.SkillCtrl.AddSkill(revive.Param1, UnitSkill.Category.Etc) is { } added)
                activateSkillIndexWhenRevive = added.SkillIndex;
        }
        // Param2 is in milliseconds and Param3 in ten-thousandths: 3000 and 5000 give 3 seconds
        // and a rate of 0.5.
        dieDuration = revive.Param2 * 0.001f;
        hpRate = revive.Param3 * 0.0001f;
        unit.BuffCtrl.SetInActiveBuff(revive);
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        UnitAnimationController ani = unit.AniCtrl;
        unit.ClearTarget();
        ani.Callback_AnimationEnded();
        // Has to be read before the next line removes the SACRIFICE buff, or the wrong animation
        // would play.
        bool isSacrificed = unit.BuffCtrl.IsActiveBuff(enumAbility.SACRIFICE);
        unit.BuffCtrl.RemoveBuffWithCompareFunc(static buff => buff.AbilityType != enumAbility.DEATH_SUMMON);
        step = Step.Die;
        unit.SetEnableRVO(false);

        enumUnitAni action = isSacrificed ? enumUnitAni.Sacrifice : enumUnitAni.Die;
        if (ani.HasAction(Extension_Ani.aniSuspend))
            action = enumUnitAni.Suspend;
        unit.View?.Material_SetLock_SignalMaterial(true);
        // The countdown in DoingState can't start before this callback, so the length of the
        // animation adds to dieDuration.
        ani.PlayAction(action, null, () => step = Step.Wait, true);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        switch (step)
        {
            case Step.Wait:
                dieDuration -= deltaTime;
                if (dieDuration <= 0f)
                    GetUp(unit);
                break;
            case Step.Revive:
                dieReverseAniTime += deltaTime;
                if (dieAniTotalLength - dieReverseAniTime < 0f)
                    unit.ReviveImmediately(hpRate);
                break;
        }
    }

    private void GetUp(Unit unit)
    {
        UnitAnimationController ani = unit.AniCtrl;
        step = Step.Revive;
        unit.SetEnableRVO(true);
        unit.OnRise();
        if (ani.HasAction(Extension_Ani.aniRevive))
        {
            unit.Revive(hpRate);
            step = Step.WaitAnimatin;
        }
        else
        {
            // Without a revive animation the death animation runs backwards, and DoingState
            // revives the unit once more than its full length has passed.
            dieReverseAniTime = 0f;
            dieAniTotalLength = ani.GetAnimationTimeLength(Extension_Ani.aniDie);
            ani.ReversePlayAni_withoutSignal(Extension_Ani.aniDie);
        }
    }

    public override void EndState(Unit unit)
    {
        step = Step.Die;
        if (activateSkillIndexWhenRevive > 0)
            unit.UseSkill(activateSkillIndexWhenRevive);
    }
}
