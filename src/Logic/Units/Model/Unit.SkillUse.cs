using System;
using System.Collections.Generic;

namespace K.Logic;

// Uses the unit's skills.
public sealed partial class Unit
{
    /// <summary>A longer chain of combo skills is an error in the tables.</summary>
    private const int MaxComboCount = 100;

    // These delegates are created only once, because units use skills very often. The fields below them hold the values that they need or
    // return.
    private Action? endCurrentUse;
    private Func<Unit, SkillProperty, bool>? fireAtMultiTarget;
    private Func<Unit, SkillProperty, bool>? useSkillOnMultiTarget;
    private int currentUseSkillCount;
    private SignalProjectile? firedSignal;
    private bool multiTargetUsed;

    /// <summary>Starts one of the unit's skills. False when it cannot be used now.</summary>
    public bool UseSkill(
        int _skillIndex,
        bool isCheckDead = true,
        Action? _EndSkill = null,
        int sacrificeNum = -1,
        bool isSacrificeHud = true,
        int _skillCount = 0
    )
    {
        if (SkillCtrl.GetAt(_skillIndex) is not { } skill || (isCheckDead && IsDead) || !SkillCtrl.IsCharged(_skillIndex))
            return false;
        if (IsToldToStay && skill.Category_ is not (UnitSkill.Category.OnCreate or UnitSkill.Category.OnDie))
            return false;

        // The interrupted action reports its end before the new one begins.
        AniCtrl.Callback_AnimationEnded();
        SkillCtrl.SetUsingSkill(_skillIndex);
        Entity target = this;
        Vector3 direction = Vector3.zero;
        if (skill.NeedTarget)
        {
            if (!HasTarget() || targetCtrl.Target_ == null)
            {
                OnEndedUseSkill(SkillCtrl.CurrentUsingSkillIdx, _skillCount, false);
                return false;
            }

            target = targetCtrl.Target_;
            direction = DirectionTo(target);
            Watchers.Tell(GameMain_.Trigger_.UnitEvent_.onEnterCombat, this);
        }

        if (!IsDead)
        {
            LookTarget();
            BuffCtrl.OnEvent(UnitBuffController.enumEventType.UseSkill);
            Fsm.TransitionState(enumUnitState.UseSkill, false);
        }

        GameMain_.BallanceStati_?.OnUseSkill(this, skill);
        OnEndCurrentSkill = _EndSkill;
        Watchers.Tell(GameMain_.Trigger_.UnitEvent_.onUseSkill, this, skill);

        if (!skill.HasAnimation)
        {
            SkillCtrl.UseSkillWithoutSignal(
                skill,
                target,
                direction,
                SkillCtrl.AllyTeamWhenUseSkill,
                ActorTransform,
                sacrificeNum,
                isSacrificeHud,
                checkDuplicateEntity: null
            );
            OnEndedUseSkill(SkillCtrl.CurrentUsingSkillIdx, _skillCount, true);
            OnEndCurrentSkill?.Invoke();
            return true;
        }

        endCurrentUse ??= EndCurrentUse;
        currentUseSkillCount = _skillCount;
        AniCtrl.PlayActionWithAniName(
            skill.skillProp.MOTION_ID,
            enumUnitAniCategory.Skill,
            onNextFrameWillEnd: endCurrentUse,
            onEnded: null,
            blend: true,
            sacrificeNum,
            isSacrificeHud
        );
        RegisterSubSkill(skill);
        return true;
    }

    /// <summary>Applies a skill at once, without an animation: to the given target, or to this unit if the skill needs no target.</summary>
    public bool UseSkill(Entity? target, Unit? targetUnit, SkillProperty skillProp) =>
        UseSkillRow(target, targetUnit, skillProp, prevSacrificeNum, isPrevSacrificeHud);

    /// <summary>
    /// Applies a skill at once, without an animation: to the current target, or to this unit if the skill needs no target.
    /// </summary>
    public void UserSkilllwithSkillProp(SkillProperty _skillProp, int sacrificeNum, bool sacrificeHud) =>
        UseSkillRow(targetCtrl.Target_, targetCtrl.TargetUnit_, _skillProp, sacrificeNum, sacrificeHud);

    public void RegisterSubSkill(UnitSkill skill)
    {
        if (skill.skillProp.SUB_SKILL_ID > 0)
            AniCtrl.SignalController_.AddCustomFrameCallback(skill.skillProp.SUB_SKILL_USE_FRAME, OnCurrentSkillAniFiredSubSkillFrame);
    }

    public void OnCurrentSkillAniFiredSubSkillFrame()
    {
        if (SkillCtrl.CurrentUsingSkill is { } skill && DB.Instance.FindSkillProperty(skill.skillProp.SUB_SKILL_ID) is { } row)
            UserSkilllwithSkillProp(row, prevSacrificeNum, isPrevSacrificeHud);
    }

    /// <summary>
    /// Called at the frame of the running action at which its skill hits or fires. <paramref name="signal"/> describes that hit or shot.
    /// </summary>
    public void OnSignalSkill(SignalBase signal, bool _ignoreCurUsingSkill)
    {
        if (SkillCtrl.CurrentUsingSkill is not { } skill)
            return;

        if (signal is SignalProjectile projectile)
            Fire(projectile, skill.skillProp);
        else if (signal is SignalSkill hit)
            Strike(hit, skill.skillProp);

        // A hit without a target has already ended the skill. It costs nothing then.
        if (SkillCtrl.CurrentUsingSkill is not { } used)
            return;
        if (used is { Category_: UnitSkill.Category.HrSkill, isRecvSkillSignal: false })
            PayForHeraldSkill(used);
        used.OnSkillSignal(this);
    }

    /// <summary>
    /// Calls back for the targets of a signal that acts on several units, at most <see cref="IMultiTargetSignal.GetMultiTargetCount"/> of
    /// them. Some signals search the targets again first. If the callback returns false, null replaces the target in the list.
    /// </summary>
    public void ForEachMultiTarget(IMultiTargetSignal signal, SkillProperty? skillProp, Func<Unit, SkillProperty, bool>? onTarget)
    {
        if (signal.GetMultiTargetSkillId() != 0)
            skillProp = DB.Instance.FindSkillProperty(signal.GetMultiTargetSkillId());
        if (skillProp == null)
            return;

        // A `SignalSkill`, or its subclass `SignalProjectile`, comes from the battle. Other signals come from views, which draw lines to
        // the targets. Views must not change the targets, because machines without views would then calculate another battle.
        bool isView = signal is not SignalSkill;
        List<Unit?> targets = targetCtrl.GetMultiTarget();
        if (signal.IsMultiTargetStart())
        {
            List<Unit> found = GameMain_.UnitManager_.FindMultiTarget(
                Status.Sight,
                Status.NeutralSight,
                signal.GetMultiTargetAngle(),
                this,
                skillProp,
                isView
            );
            if (isView)
                targets = [.. found];
            else
                targetCtrl.UpdateMultiTarget(found);
        }

        if (onTarget == null)
            return;

        for (int i = 0; i < signal.GetMultiTargetCount() && i < targets.Count; i++)
        {
            if (targets[i] is not { } target || onTarget(target, skillProp))
                continue;
            // The callback can have shortened the list.
            if (i < targets.Count)
                targets[i] = null;
        }
    }

    public void OnEndedUseSkill(int _skillIndex, int _skillCount, bool _checkCombo)
    {
        if (SkillCtrl.CurrentUsingSkill is { } skill)
        {
            if (skill.Category_ == UnitSkill.Category.OnCreate)
                OnEnded_ReadyAndOnCreateSkill();
            SkillCtrl.OnUsingSkillEnded();

            bool heraldSkillIsNext = SkillCtrl.Reserved_HrSkill && CanBeAttack_ && !IsDead;
            if (Fsm.IsState(enumUnitState.UseSkill) && !heraldSkillIsNext)
                TryUseCombo(skill.skillProp.COMBO_SKILL_ID, _skillCount, _checkCombo);
        }

        if (!SkillCtrl.IsUsingSkill && !isDying && !IsDead && DiesWithItsSkill())
            OnDie();
    }

    public bool IsUsingSkill() => SkillCtrl.IsUsingSkill;

    public void LateUpdateSkill(float deltaTime) => SkillCtrl.LateSkillUpdate(deltaTime);

    private Vector3 DirectionTo(Entity target) => (target.Position - Position).Normalized;

    private void EndCurrentUse()
    {
        int skillCount = currentUseSkillCount;
        OnEndCurrentSkill?.Invoke();
        OnEndedUseSkill(SkillCtrl.CurrentUsingSkillIdx, skillCount, true);
    }

    private bool UseSkillRow(Entity? target, Unit? targetUnit, SkillProperty row, int sacrificeNum, bool isSacrificeHud)
    {
        Vector3 direction = Vector3.zero;
        if (!row.NeedTarget())
            target = this;
        else if (target == null || !HasTarget(target, targetUnit))
            return false;
        else
            direction = DirectionTo(target);

        if (row.IsAuraSkillType())
        {
            if (targetCtrl.Target_ is { } aimedAt)
                direction = DirectionTo(aimedAt);
            AuraCtrl.AddAura(this, row, direction, 0);
            View?.ShowAbilityRange(row);
        }
        else
        {
            SkillCtrl.UseSkillWithoutSignal_WithSkillProperty(
                row,
                target,
                direction,
                SkillCtrl.AllyTeamWhenUseSkill,
                ActorTransform,
                sacrificeNum,
                isSacrificeHud,
                checkDuplicateEntity: null
            );
        }

        return true;
    }

    private void Fire(SignalProjectile signal, SkillProperty row)
    {
        if (signal.IsMultiTarget())
        {
            firedSignal = signal;
            fireAtMultiTarget ??= FireAtMultiTarget;
            ForEachMultiTarget(signal, row, fireAtMultiTarget);
            return;
        }

        ProjectileManager projectiles = GameMain_.ProjectileManager_;
        if (signal.isChainMultiCheck)
            projectiles.CreateProjectile<ChainProjectile>(this, targetCtrl.Target_, targetCtrl.Position_, signal, row, null);
        else
            projectiles.CreateProjectile<Projectile>(this, targetCtrl.Target_, targetCtrl.Position_, signal, row, null);
    }

    private bool FireAtMultiTarget(Unit target, SkillProperty row)
    {
        GameMain_.ProjectileManager_.CreateProjectile<Projectile>(this, target, target.Position, firedSignal!, row, null);
        return true;
    }

    private void Strike(SignalSkill signal, SkillProperty row)
    {
        bool used;
        if (signal.IsMultiTarget())
        {
            multiTargetUsed = false;
            useSkillOnMultiTarget ??= UseSkillOnMultiTarget;
            ForEachMultiTarget(signal, row, useSkillOnMultiTarget);
            used = multiTargetUsed;
        }
        else
        {
            used = UseSkill(targetCtrl.Target_, targetCtrl.TargetUnit_, row);
        }

        if (!used)
            OnEndedUseSkill(SkillCtrl.CurrentUsingSkillIdx, 0, false);
    }

    private bool UseSkillOnMultiTarget(Unit target, SkillProperty row)
    {
        bool used = UseSkill(target, target, row);
        multiTargetUsed |= used;
        return used;
    }

    private void PayForHeraldSkill(UnitSkill skill)
    {
        if (GameMain_.IsPlayMode(enumPlayMode.PreviewSimulator))
        {
            SkillCtrl.Reserved_HrSkill = false;
            return;
        }

        if (GameMain_.UserManager_.FindUser(OwnerUserId) is not { } owner)
            return;

        if (UnitProp.INSTANT_HR_SKILL_ID < 1)
        {
            owner.ConsumeSkillPoint(skill.skillProp.HRSKILL_COST);
            Watchers.Tell(GameMain_.GameUI_.OnAfter_ConsumeSkillPoint, owner, skill.skillProp);
        }

        owner.SetHrSkillReserve(false, null);
    }

    private void TryUseCombo(int comboSkillId, int skillCount, bool checkCombo)
    {
        if (!checkCombo || comboSkillId == 0)
        {
            OnEndCurrentSkill = null;
            return;
        }

        if (skillCount > MaxComboCount)
        {
            LogicMain.DebugLog_.LogError("[E] COMBO Count 100. Guess StackOverFlow. Please Check.");
            return;
        }

        if (!CanBeAttack(UnitSkill.Category.Combo))
            return;

        int index = SkillCtrl.GetAttackableSkillIndex(targetCtrl, comboSkillId);
        if (index != -1)
            UseSkill(index, _skillCount: skillCount + 1);
    }

    /// <summary>
    /// Whether the unit dies when its skill ends. Units of type SPELL or PROJECTILE exist only to use their skill, so they die with it. A
    /// life time keeps them alive, and so do living units that they have marked: where such a unit dies, the spell summons another one.
    /// Units of other types die only if they have a SELF_BOMB buff.
    /// </summary>
    private bool DiesWithItsSkill()
    {
        if (UnitProp.UNIT_TYPE is enumUnitType.SPELL or enumUnitType.PROJECTILE)
            return !(UnitProp.LIFETIME > 0f) && deathSummonChildList is not { Count: > 0 };
        return BuffCtrl.IsActiveBuff(enumAbility.SELF_BOMB);
    }
}
