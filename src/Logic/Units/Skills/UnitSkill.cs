/*
 * Decides when a unit may use a skill and which targets suit it. A use runs through OnBeginSkill,
 * OnSkillSignal and OnEndSkill in this order; they share isRecvSkillSignal, from which OnEndSkill
 * sees whether the cool time is due. OnUpdate counts both cool times down, CanUseSkill tests them
 * together with the conditions, and CanAttack adds charge, target, aim and range. The methods that
 * search for or filter targets go by the skill row and don't look at cool times.
 */
using System;

namespace K.Logic;

/// <summary>One skill of one unit: its table row, its category, its cool times and the state of its current use.</summary>
public sealed class UnitSkill
{
    /// <summary>When a unit uses a skill.</summary>
    public enum Category
    {
        None = 0,
        Default = 1,
        OnCreate = 2,
        OnDie = 3,
        HrSkill = 4,
        Combo = 5,
        Etc = 6,
        Max = 7,
    }

    /// <summary>Teams from the point of view of a unit.</summary>
    [Flags]
    public enum TeamFilterFlag
    {
        None = 0,
        Ally = 1,
        Enemy = 2,
        Netural = 4,
        /// <summary>
        /// The sum of the three flags, 1 + 2 + 4. A new flag has to be added here too.
        /// </summary>
        All = 7,
    }

    public enum CoolTimeResetType
    {
        First_CoolTime = 0,
        CoolTime = 1,
    }

    private readonly Category category;
    public readonly SkillProperty skillProp;

    [SameEverywhere]
    public float remainCoolTime;
    /// <summary>
    /// The full length of the second cool time, kept as the divisor for CustomCoolTimeRemainRatio.
    /// </summary>
    public float customCoolTime;

    [SameEverywhere]
    public float remainCustomCoolTime;
    public SkillCharge? skillCharge;

    /// <summary>True once the signal at which the skill takes effect has fired. Stays true until the next use begins.</summary>
    public bool isRecvSkillSignal;
    public Skill.SkillConditionGroup? conditionGroup;

    public UnitSkill(Unit self, SkillProperty prop, Category category, int skillIndex)
    {
        this.category = category;
        skillProp = prop;
        SkillIndex = skillIndex;
        // A new skill waits for FIRST_COOL_TIME, not COOLTIME. With 0 it is ready at once.
        remainCoolTime = prop.FIRST_COOL_TIME;
        IsFirstCooltime = prop.FIRST_COOL_TIME > 0f;
    }

    public Category Category_ => category;
    /// <summary>
    /// Stays true after the first cool time has run out, until OnEndSkill starts the normal one.
    /// </summary>
    public bool IsFirstCooltime { get; set; }
    public int SkillIndex { get; set; }
    public bool IsUsingSkill { get; set; }

    public bool IsRemainCoolTime => remainCoolTime > 0f;
    public bool IsRemainCustomCoolTime => remainCustomCoolTime > 0f;

    /// <summary>
    /// The part of the cool time that is over: with COOLTIME 8 and 2 left it is 0.75. A first cool
    /// time longer than COOLTIME gives 0 until less than COOLTIME is left, because Share clamps.
    /// </summary>
    public float CooltimeAlpha => skillProp.COOLTIME <= 0f ? 1f : 1f - Share(remainCoolTime, skillProp.COOLTIME);
    public float CoolTimeRemainRatio => Share(remainCoolTime, skillProp.COOLTIME);
    public float FirstCoolTimeRemainRatio => Share(remainCoolTime, skillProp.FIRST_COOL_TIME);
    public float CustomCoolTimeRemainRatio => Share(remainCustomCoolTime, customCoolTime);

    public bool HasAnimation => !string.IsNullOrEmpty(skillProp.MOTION_ID);
    public bool NeedCharge => skillCharge != null;
    public bool NeedTarget => skillProp.NeedTarget();

    public void SetSkillConditionGroup(Skill.SkillConditionGroup? group) => conditionGroup = group;

    public void SetSkillCharge(SkillCharge? charge) => skillCharge = charge;

    /// <summary>
    /// Starts a second cool time. The skill can't be used before both are over. Only units with <see cref="enumTimerType.VALUE_REPEAT"/> or
    /// <see cref="enumTimerType.VALUE_ONCE"/> need it, and there are none at present.
    /// </summary>
    public void SetCustomCoolTime(float c)
    {
        customCoolTime = c;
        remainCustomCoolTime = c;
    }

    /// <summary>
    /// Puts the skill back to the start of the chosen cool time and ends its use without going
    /// through OnEndSkill. The second cool time and the charge are not touched.
    /// </summary>
    public void Reset(Unit self, CoolTimeResetType type)
    {
        if (type == CoolTimeResetType.CoolTime)
        {
            remainCoolTime = skillProp.COOLTIME;
        }
        else if (type == CoolTimeResetType.First_CoolTime)
        {
            remainCoolTime = skillProp.FIRST_COOL_TIME;
            IsFirstCooltime = skillProp.FIRST_COOL_TIME > 0f;
        }
        IsUsingSkill = false;
    }

    public void OnUpdate(float deltaTime, Unit self)
    {
        // The last step can end a little below zero: 0.05 left and a step of 0.1 give -0.05.
        // Readers therefore test for more than 0, and Share clamps.
        if (remainCoolTime > 0f)
            remainCoolTime -= deltaTime;
        if (remainCustomCoolTime > 0f)
            remainCustomCoolTime -= deltaTime;
    }

    public void OnLateUpdate(float deltaTime, Unit self)
    {
        // The conditions are checked only once the main cool time is over. The second cool time
        // doesn't hold them back.
        if (remainCoolTime <= 0f && conditionGroup != null)
        {
            conditionGroup.Check(self);
            conditionGroup.ResetResultState();
        }
    }

    public void OnBeginSkill(Unit self)
    {
        // Cleared here so that the signal of an earlier use can't start the cool time for this
        // one.
        isRecvSkillSignal = false;
        IsUsingSkill = true;
    }

    public void OnSkillSignal(Unit self) => isRecvSkillSignal = true;

    /// <summary>
    /// Starts the cool time, unless the animation of the skill ended before the skill took effect. <paramref name="bForceReset"/> starts it
    /// even then.
    /// </summary>
    public void OnEndSkill(Unit self, bool bForceReset)
    {
        IsUsingSkill = false;
        // A skill without an animation counts as having taken effect, even if no signal has come.
        if (isRecvSkillSignal || bForceReset || !HasAnimation)
        {
            IsFirstCooltime = false;
            remainCoolTime = skillProp.COOLTIME;
            conditionGroup?.OnSkillUsed(this);
        }
        // Outside the condition above, so a use that was broken off also costs the charge,
        // although it starts no cool time.
        skillCharge?.StartCharge();
    }

    public bool CanUseSkill()
    {
        if (remainCoolTime > 0f || remainCustomCoolTime > 0f)
            return false;
        return conditionGroup == null || conditionGroup.IsSuccess();
    }

    /// <summary>
    /// Runs from the skill's own state to the geometry. A skill that needs no target returns before
    /// the target is touched, so aim and range don't matter to it.
    /// </summary>
    public bool CanAttack(Unit self, TargetController target)
    {
        if (!CanUseSkill())
            return false;
        if (skillCharge != null && !skillCharge.IsAttackable)
            return false;
        if (!skillProp.NeedTarget())
            return true;
        if (!target.CanBeTarget())
            return false;

        // A target can be a mere position without a unit. The tests of type, team and range are
        // then left out, and only the aim is checked.
        Unit? targetUnit = target.TargetUnit_;
        if (targetUnit != null)
        {
            UnitProperty targetProp = targetUnit.UnitProp;
            if (
                !UtilExtension.Contain_TargetUnitType(skillProp.TARGET_TYPE, targetProp.UNIT_TYPE)
                || !UtilExtension.Contain_TargetMoveType(skillProp.TARGET_MOVETYPE, targetProp.MOVETYPE)
                || !self.IsNotUnitTarget_OR_UnitTargetCanBeHit()
                || !UtilExtension.Contain_TargetFaction(skillProp.TARGET_FACTION, targetUnit.Team, self.AllyTeamWithConfuse)
            )
            {
                return false;
            }
        }

        Vector3 selfPos = self.Position;
        Vector3 targetPos = target.Position_;
        float dx = targetPos.x - selfPos.x;
        float dz = targetPos.z - selfPos.z;
        // If both stand on the same spot there is no direction to compare, so the angle test is
        // skipped. Height is ignored here and in the range test.
        if (skillProp.NeedMuzzleRotate() && (dx != 0f || dz != 0f))
        {
            Vector3 muzzle = self.MuzzleRotation * Vector3.forward;
            // The angle must be smaller than MUZZLE_ANGLE; an equal one fails.
            if (!(Vector3.Angle180(muzzle, new Vector3(dx, 0f, dz)) < skillProp.MUZZLE_ANGLE))
                return false;
        }
        if (targetUnit == null)
            return true;

        // Compares squares, which saves the root. With ATTACK_RANGE 5 and a radius of 1, reach is
        // 6; an offset of 3 and 5 gives 34 against 36 and is in range. The exact limit counts as
        // in range.
        float reach = skillProp.ATTACK_RANGE + target.Radius;
        return !(dx * dx + dz * dz > reach * reach);
    }

    public static bool CanUseTarget(Unit self, Unit target, SkillProperty skill)
    {
        if (!target.CanBeTarget(true) || !IsContainTargetType(skill.TARGET_TYPE, skill.TARGET_MOVETYPE, skill.TARGET_FACTION, self, target))
        {
            return false;
        }

        if (skill.TARGET_ID < 1)
            return true;
        // TARGET_ORDER says what TARGET_ID refers to: a buff that must be absent, a buff that must
        // be present, or the ID of the unit. Other orders ignore it, as does a TARGET_ID below 1
        // above.
        switch (skill.TARGET_ORDER)
        {
            case enumTargetOrder.CLOSE_WITHOUT_ABILITY:
            case enumTargetOrder.CLOSE_WITHOUT_ABILITY_HP_HIGHEST:
                return !target.BuffCtrl.IsActiveBuff(skill.TARGET_ID);
            case enumTargetOrder.CLOSE_WITH_ABILITY:
                return target.BuffCtrl.IsActiveBuff(skill.TARGET_ID);
            case enumTargetOrder.CLOSE_UNIT_ID:
                return target.UnitId == skill.TARGET_ID;
            default:
                return true;
        }
    }

    public static bool IsContainTargetType(
        enumTargetUnitType targetUnitType,
        enumTargetMoveType targetMoveType,
        enumTargetFaction targetFaction,
        Unit self,
        Unit target
    )
    {
        UnitProperty row = target.UnitProp;
        // Teams are judged from AllyTeamWithConfuse, not from the Team of the unit, as in
        // CanAttack. The two must stay in step, or a unit could choose targets that it then can't
        // attack.
        return UtilExtension.Contain_TargetUnitType(targetUnitType, row.UNIT_TYPE)
            && UtilExtension.Contain_TargetMoveType(targetMoveType, row.MOVETYPE)
            && UtilExtension.Contain_TargetFaction(targetFaction, target.Team, self.AllyTeamWithConfuse);
    }

    public static Unit? FindTargetFromHere(
        Vector3 fromHere,
        Vector3 targetSortCenterPos,
        CustomFindTargetFilterDelegate? filter,
        SkillProperty? skill,
        Unit owner,
        enumTeam targetTeam,
        float range,
        bool forceRange,
        bool bIsGuide_OR_Query
    )
    {
        if (skill == null || !skill.NeedTarget())
            return null;

        // The range of the caller counts if forceRange is set or the row has a RANGE other than 0.
        // Otherwise the skill supplies its own distance.
        float distance = !forceRange && skill.RANGE == 0f ? skill.GetSkillRangeAsFlagNumber() : range;
        Unit? found = owner.GameMain_.UnitManager_.FindTargetFromHere(
            fromHere,
            targetSortCenterPos,
            filter,
            distance,
            owner,
            skill,
            targetTeam,
            bIsGuide_OR_Query
        );
        // An attack skill must not hit its owner. The result is then null; no second search for
        // another target follows.
        bool wouldAttackItself = found != null && found.EntityId == owner.EntityId && skill.IsAttackSkillType();
        return wouldAttackItself ? null : found;
    }

    public Unit? FindTarget(Unit self, enumTeam targetTeam, float range, bool forceRange, bool bIsGuide_OR_Query)
    {
        Vector3 here = self.Position;
        return FindTargetFromHere(here, here, null, skillProp, self, targetTeam, range, forceRange, bIsGuide_OR_Query);
    }

    public string GetDebugString() => $"Skill. category={category}\n{skillProp.SKILL_ID}\n{skillProp.SKILL_NAME}\n{skillProp.SKILL_TYPE}";

    /// <summary>
    /// A whole of 0 or less gives 0, which avoids the division and reads as nothing remaining.
    /// </summary>
    private static float Share(float remaining, float whole) => whole > 0f ? Math.Clamp(remaining / whole, 0f, 1f) : 0f;
}
