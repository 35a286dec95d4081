using System.Runtime.CompilerServices;

namespace K.Logic;

// Finds out whom the unit can attack, and whether it can be attacked itself.
public sealed partial class Unit
{
    /// <summary>The team that this unit attacks. It is its own team while a CONTROL ability is active.</summary>
    public enumTeam EnemyTeam => IsControlled ? Team : UtilExtension.EnemyTeam(Team);

    /// <summary>The team that this unit supports. It is the opposing team while a CONTROL ability is active.</summary>
    public enumTeam AllyTeamWithConfuse => IsControlled ? UtilExtension.EnemyTeam(Team) : Team;

    public int TargetEntityId => targetCtrl.EntityId_;

    /// <summary>True while a STATE_IDLE ability makes the unit stand still. It neither walks nor attacks then.</summary>
    public bool IsToldToStay => BuffCtrl.IsActiveBuff(enumAbility.STATE_IDLE);

    private bool IsControlled => BuffCtrl.IsActiveBuff(enumAbility.CONTROL);

    private bool IsDrawnToUnit => BuffCtrl.IsActiveBuff(enumAbility.TOSUBJECT_MOVE) || BuffCtrl.IsActiveBuff(enumAbility.TOSUMMONER_MOVE);

    /// <summary>
    /// Updates the cached values that target searches read. <see cref="CanBeAttack_"/> is whether this unit itself can attack.
    /// </summary>
    public void Update_CacheData()
    {
        CanBeTargetWithOutHide_ = CanBeTarget_Internal(false);
        CanBeTargetWithHide_ = CanBeTargetWithOutHide_ && !BuffCtrl.IsActiveBuff(enumAbility.HIDING);
        CanBeHit_ = CanBeHit_Internal();
        CanBeAttack_ = CanBeAttack_Internal();
    }

    public bool CanBeTarget_Internal(bool checkHide)
    {
        return !IsDead
            && Radius > 0f
            && UnitProp.UNIT_TYPE is not (enumUnitType.SPELL or enumUnitType.PROJECTILE)
            && !IsTeleporting()
            && !(checkHide && BuffCtrl.IsActiveBuff(enumAbility.HIDING));
    }

    public bool CanBeHit_Internal() => IsReady;

    public bool CanBeAttack_Internal() =>
        !IsDead && IsReady && !AniCtrl.IsPaused() && SkillCtrl.HasSkill && BuffCtrl.CanBeAttack() && !IsTeleporting();

    public bool CanBeTarget(bool checkHide) => checkHide ? CanBeTargetWithHide_ : CanBeTargetWithOutHide_;

    /// <summary>
    /// Whether the unit may start an attack with a skill of that category now. Cooldowns and <see cref="IsToldToStay"/> are checked
    /// separately.
    /// </summary>
    public bool CanBeAttack(UnitSkill.Category category)
    {
        if (!CanBeAttack_)
            return false;
        if (IsDead)
            return category == UnitSkill.Category.OnDie;
        if (category != UnitSkill.Category.Combo || AniCtrl?.SignalController_ is not { } action)
            return true;

        // A combo skill starts in the last two frames of the running action.
        return action._CurrentFrameCount == action._AnimationEndFrame || action._CurrentFrameCount == action._AnimationEndFrame - 1;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool IsTeleporting() => Fsm.CurState is UnitState_Teleport;

    public bool CanUseHRSkill() => IsHerald && !IsControlled;

    public bool HasTarget() => HasTarget(targetCtrl.Target_, targetCtrl.TargetUnit_);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool HasTarget(Entity? target, Unit? targetUnit)
    {
        if (target is not null && (targetUnit == null || targetUnit.CanBeTargetWithHide_))
            return true;
        return targetUnit is not null && IsDrawnToUnit;
    }

    public void SetTarget(Entity? target, int usedSkillID) => targetCtrl.SetTarget(usedSkillID, target);

    public void ClearTarget()
    {
        targetCtrl.SetTarget(0, null);
        View?.OnSignal_Clear_LineRenderer();
    }

    public bool IsTargetStateMoving() => targetCtrl.TargetUnit_ is { IsMovingState: true };

    public bool IsTargetInSight()
    {
        if (!HasTarget())
            return false;

        float reach = targetCtrl.Radius + Status.Sight;
        return (Position - targetCtrl.Position_).sqrMagnitude <= reach * reach;
    }

    /// <summary>
    /// Returns false whenever the unit has a target, although the name says otherwise. Don't correct it: because of this, a unit on the way
    /// to its target (<see cref="UnitState_MoveToTarget"/>) keeps searching for other targets.
    /// </summary>
    public bool IsTargetInSkillRange()
    {
        if (HasTarget())
            return false;

        float radius = targetCtrl.Radius;
        float range = SkillCtrl.SkillRange_min;
        float sqrDistance = (Position - targetCtrl.Position_).sqrMagnitude;
        return sqrDistance <= (radius + range) * (radius + range) || sqrDistance >= (range - radius) * (range - radius);
    }

    public bool IsNotUnitTarget_OR_UnitTargetCanBeHit() =>
        HasTarget() && (targetCtrl.TargetUnit_ == null || targetCtrl.TargetUnit_.CanBeHit_);

    public int GetAttackableSkillIndex(UnitSkill.Category category) =>
        AniCtrl.IsPaused() ? -1 : SkillCtrl.GetAttackableSkillIndex(targetCtrl, category);

    public int GetAttackableSkillIndex(int skillid) => AniCtrl.IsPaused() ? -1 : SkillCtrl.GetAttackableSkillIndex(skillid);

    /// <summary>Finds a target for the skills of that category: first an enemy, then a neutral unit, then an ally.</summary>
    public Entity? FindAttackTarget(UnitSkill.Category category) => FindOnAnySide(category, false);

    public Entity? FindAttackTarget(int skillId) => SkillCtrl.GetUnitSkill(skillId) is { } skill ? FindAttackTarget(skill.Category_) : null;

    /// <summary>
    /// Attacks a target that was found. If no skill can be used on it yet, the unit walks there or waits. A unit that can't walk returns to
    /// its default state.
    /// </summary>
    public void OnFindTarget(Entity target, UnitSkill.Category category, bool force)
    {
        // Units that are still being summoned can be taunted, too, but must not fight back yet.
        if (!IsReady || IsToldToStay)
            return;

        SetTarget(target, 0);
        int index = GetAttackableSkillIndex(category);
        if (SkillCtrl.GetAt(index) is { } skill)
            targetCtrl.SetTargetUsedSkillID(skill.skillProp.SKILL_ID);
        if (!UseSkill(index) && !FsmStateCommon.SetState_MoveToTarget(this))
            Fsm.TransitionState(enumUnitState.Default, force);
    }

    public void TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(bool force)
    {
        if (IsDead)
            return;

        if (!IsToldToStay && FindAttackTarget(UnitSkill.Category.Default) is { } target)
            OnFindTarget(target, UnitSkill.Category.Default, force);
        else
            SetNextTickTransitionDefaultFsmState(force);
    }

    public void SetNextTickTransitionDefaultFsmState(bool force)
    {
        ClearTarget();
        enumUnitState next;
        if (IsToldToStay && !force)
            next = enumUnitState.None;
        else if (canMoveUnit && SkillCtrl.IsWaitWhileSkillCoolTime())
            next = enumUnitState.WaitSkillCoolTime;
        else
            next = IsDrawnToUnit ? enumUnitState.MoveToTarget : enumUnitState.Default;
        Fsm.TransitionState(next, force);
    }

    /// <summary>
    /// Called for each new unit on the field, but not when a unit transforms. If the new unit belongs to another team and is closer than
    /// the target to which this unit walks, this unit searches a target again.
    /// </summary>
    public void OnCreatedUnit(Unit createdUnit)
    {
        if (
            createdUnit.Team != Team
            && createdUnit.CanBeTargetWithHide_
            && (Position - targetCtrl.Position_).sqrMagnitude > (Position - createdUnit.Position).sqrMagnitude
        )
            bReservedFindTargetFromOnCreateOtherNearUnit = true;
        SkillCondtionRoot_?.Check_Summon(this, createdUnit);
    }

    public void PostFSMUpdate() => UpdateReservedFindTargetFromOnCreateOtherNearUnit();

    public void UpdateReservedFindTargetFromOnCreateOtherNearUnit()
    {
        if (!bReservedFindTargetFromOnCreateOtherNearUnit)
            return;

        if (HasTarget() && Fsm.IsState(enumUnitState.MoveToTarget) && FindAttackTarget(UnitSkill.Category.Default) is { } target)
            OnFindTarget(target, UnitSkill.Category.Default, false);
        bReservedFindTargetFromOnCreateOtherNearUnit = false;
    }

    /// <summary>
    /// For Heralds whose skill looks for its target itself: whether it would find one now. The card of the skill in the player's hand shows
    /// it.
    /// </summary>
    public bool QueryCanUseHRTargetSkill()
    {
        if (targetCtrlForHRTargetSkillQuery is not { } query)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[CanUseHRTargetSkill()] Only for Heralds whose skill looks for its target itself (HRAttack_Unit_Find_Target): "
                    + "entityId={0}, unitId={1}, {2}",
                EntityId,
                UnitId,
                UnitProp.UNIT_TYPE
            );
            return false;
        }

        query.SetTarget(0, FindHRSkillTargetForQuery(UnitSkill.Category.HrSkill));
        bool found = SkillCtrl.GetUseHRTargetSkillIndex(query) >= 0 && CanBeAttack_ && !IsDead;
        query.SetTarget(0, null);
        return found;
    }

    public Entity? FindHRSkillTargetForQuery(UnitSkill.Category category) => FindOnAnySide(category, true);

    private Entity? FindOnAnySide(UnitSkill.Category category, bool isHeraldQuery)
    {
        if (!CanBeAttack(category))
            return null;

        UnitSkill.TeamFilterFlag sides = SkillCtrl.GetTeamFilterFlag(category);
        Entity? target = null;
        if ((sides & UnitSkill.TeamFilterFlag.Enemy) != 0)
            target = Find(EnemyTeam, Status.Sight);
        if (target == null && (sides & UnitSkill.TeamFilterFlag.Netural) != 0)
            target = Find(enumTeam.Neutral, Status.NeutralSight);
        if (target == null && (sides & UnitSkill.TeamFilterFlag.Ally) != 0)
            target = Find(AllyTeamWithConfuse, Status.Sight);
        return target;

        Entity? Find(enumTeam team, float range) =>
            isHeraldQuery ? SkillCtrl.FindHRSkillTarget(team, range, true) : SkillCtrl.FindTarget(team, category, range);
    }

    private void InitTargetCtrlForHRTargetSkillQuery()
    {
        if (!IsHerald || DB.Instance.FindSkillProperty(UnitProp.HR_SKILL_ID) is not { SKILL_TYPE: enumSkillType.HRAttack_Unit_Find_Target })
            return;

        targetCtrlForHRTargetSkillQuery = new TargetController();
        targetCtrlForHRTargetSkillQuery.Init(this);
    }
}
