/*
 * Declares the parts of Unit for its life cycle, damage, path nodes, targets, movement and skills.
 * A call to nearly any method or property here ends in a NotImplementedException before it reads
 * or changes any state, so the signatures are what callers can rely on. The exception is
 * IsUpdateable, which answers from IsDestroyed.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

public sealed partial class Unit
{
    public void Init(GameMain gameMain, UnitCreateParam option, int entityId, bool isDummy, bool isPreview) => throw new NotImplementedException();

    public void InitControllers(UnitAnimationController ctrl, bool isPreview) => throw new NotImplementedException();

    public void InitMoveAgent() => throw new NotImplementedException();

    public void SetReadyState(bool bIsFrom_Transform_OR_DeathSummon) => throw new NotImplementedException();

    public void OnSummonCompleted(bool bPlayIdle) => throw new NotImplementedException();

    public void OnReady(bool bReadyImmediately) => throw new NotImplementedException();

    public void OnReadyEndComplete() => throw new NotImplementedException();

    /// <summary>
    /// OnEndedUseSkill calls this when the skill that ends has the category OnCreate, and does so
    /// before SkillCtrl.OnUsingSkillEnded, so the skill is still the current one during the call.
    /// </summary>
    public void OnEnded_ReadyAndOnCreateSkill() => throw new NotImplementedException();

    /// <summary>
    /// Tests IsDestroyed only, not IsDead, so true does not by itself mean that the unit is alive.
    /// </summary>
    public bool IsUpdateable() => !IsDestroyed;

    public void OnUpdate_HighFrame(float deltaTime) => throw new NotImplementedException();

    public void OnLateUpdate(float deltaTime) => throw new NotImplementedException();

    /// <summary>False: the body stays on the field as a corpse.</summary>
    public bool DestoryUnit(bool isLevelReset) => throw new NotImplementedException();

    // Damage and death
    public bool CanRecvDamage() => throw new NotImplementedException();

    public void OnHit(enumAbility abilityType, enumRangeType skillRangeType, Unit attacker, int damage) => throw new NotImplementedException();

    public void OnHitDotDamage(enumAbility abilityType, enumRangeType skillRangeType, Unit attacker, int damageFullRatio, int damageType) => throw new NotImplementedException();

    public void CheckBarrier(ref int damage) => throw new NotImplementedException();

    public void Heal(int addedHp) => throw new NotImplementedException();

    public void HealWithRate(float rate) => throw new NotImplementedException();

    /// <summary>
    /// OnEndedUseSkill calls this as its last step, and only if no skill is in use and the unit is
    /// neither dying nor dead. The combo gets its chance to start first, so a unit that goes on
    /// with a combo doesn't die between the two skills.
    /// </summary>
    public void OnDie() => throw new NotImplementedException();

    public void OnDie_MyDeathSummonChildUnit(int childEntityID, Unit fromThisUnit, BuffState? deathSummonBuffState) => throw new NotImplementedException();

    public void OnAdd_MyDeathSummonChildUnit(int childEntityID) => throw new NotImplementedException();

    public bool bIsDeathSummonSpellUnit_WaitForChildren() => throw new NotImplementedException();

    public void OnDieAnimationEnded() => throw new NotImplementedException();

    public void Revive(float hpRate) => throw new NotImplementedException();

    public void ReviveImmediately(float hpRate) => throw new NotImplementedException();

    public bool CheckOverlapRule(AbilityProperty abilProp, int duration, int param1, int param2, int param3) => throw new NotImplementedException();

    public bool isCheckDuplicate(int entityId, int skillId, int abilityId) => throw new NotImplementedException();

    // Path nodes
    public void TakePlaceNodeByCanNotMoveUnit() => throw new NotImplementedException();

    public void ClearCanNotMoveUnitTakingPathNode() => throw new NotImplementedException();

    public void TakePathNodeByMassWhenSkillUsing() => throw new NotImplementedException();

    public void ClearPathNodeByMassWhenSkillUsing() => throw new NotImplementedException();

    public void BlockPathNodeByAbility(int minmax_X, int min_Y, int max_Y) => throw new NotImplementedException();

    public void ClearBlockByAbilityNodeListAndNotifyRefresh() => throw new NotImplementedException();

    // Sides and targets
    public enumTeam EnemyTeam => throw new NotImplementedException();

    /// <summary>
    /// FindOnAnySide searches this team last, within Status.Sight, and only if the enemy and
    /// neutral searches found nothing.
    /// </summary>
    public enumTeam AllyTeamWithConfuse => throw new NotImplementedException();

    public int TargetEntityId => throw new NotImplementedException();

    public void Update_CacheData() => throw new NotImplementedException();

    public bool CanBeTarget(bool checkHide) => throw new NotImplementedException();

    /// <summary>
    /// TryUseCombo and FindOnAnySide ask this before they look for a skill or a target. False ends
    /// the combo chain or makes the search return null.
    /// </summary>
    public bool CanBeAttack(UnitSkill.Category category) => throw new NotImplementedException();

    public bool IsTeleporting() => throw new NotImplementedException();

    public bool CanUseHRSkill() => throw new NotImplementedException();

    /// <summary>
    /// UseSkill asks this only for skills that need a target, and still tests targetCtrl.Target_
    /// for null, because it takes the direction from that entity.
    /// </summary>
    public bool HasTarget() => throw new NotImplementedException();

    public bool HasTarget(Entity? target, Unit? targetUnit) => throw new NotImplementedException();

    /// <summary>
    /// OnFindTarget first passes 0 as the skill ID, because the choice of a skill depends on the
    /// new target. It records the real SKILL_ID once the index is known.
    /// </summary>
    public void SetTarget(Entity? target, int usedSkillID) => throw new NotImplementedException();

    public void ClearTarget() => throw new NotImplementedException();

    public bool IsTargetStateMoving() => throw new NotImplementedException();

    public bool IsTargetInSight() => throw new NotImplementedException();

    public bool IsTargetInSkillRange() => throw new NotImplementedException();

    public bool IsNotUnitTarget_OR_UnitTargetCanBeHit() => throw new NotImplementedException();

    /// <summary>
    /// OnFindTarget hands the result to SkillCtrl.GetAt and UseSkill without a check of its own. It
    /// relies on GetAt returning null for -1: UseSkill then returns false and the unit tries to
    /// walk to the target instead.
    /// </summary>
    public int GetAttackableSkillIndex(UnitSkill.Category category) => throw new NotImplementedException();

    public int GetAttackableSkillIndex(int skillid) => throw new NotImplementedException();

    public Entity? FindAttackTarget(UnitSkill.Category category) => throw new NotImplementedException();

    public Entity? FindAttackTarget(int skillId) => throw new NotImplementedException();

    public void OnFindTarget(Entity target, UnitSkill.Category category, bool force) => throw new NotImplementedException();

    public void TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(bool force) => throw new NotImplementedException();

    public void SetNextTickTransitionDefaultFsmState(bool force) => throw new NotImplementedException();

    public void OnCreatedUnit(Unit createdUnit) => throw new NotImplementedException();

    public bool QueryCanUseHRTargetSkill() => throw new NotImplementedException();

    // Movement and facing
    public void StartMove() => throw new NotImplementedException();

    public void StopMove() => throw new NotImplementedException();

    public void ApplyVelocity() => throw new NotImplementedException();

    public void OnWalkSpeedChanged() => throw new NotImplementedException();

    public void SetEnableRVO(bool enable) => throw new NotImplementedException();

    public void RePathFinding() => throw new NotImplementedException();

    public void ResetPathFinding() => throw new NotImplementedException();

    public bool IsFailedPathNode(PathNode node) => throw new NotImplementedException();

    public bool IsFindingPath() => throw new NotImplementedException();

    public bool GetCurrentPathPosition(out Vector3 pos) => throw new NotImplementedException();

    public void CancelSearchPath() => throw new NotImplementedException();

    public void RequestSetPosition(Vector3 pos, bool checkWalkable) => throw new NotImplementedException();

    public void SetRVOSimulationResultPos(Vector3 pos) => throw new NotImplementedException();

    public void ClearMoveTargetPos() => throw new NotImplementedException();

    public void ClearMoveTargetPosBuff() => throw new NotImplementedException();

    public bool QueryVisibility(Vector3 start, Vector3 target, float radius, out Vector3 intersectPoint) => throw new NotImplementedException();

    public bool QueryVisibilityFromMyPosition(Vector3 target, out Vector3 intersectPoint) => throw new NotImplementedException();

    /// <summary>
    /// UseSkill calls this after the target check and before the change to the UseSkill state. A
    /// dead unit skips both steps.
    /// </summary>
    public void LookTarget() => throw new NotImplementedException();

    public void RotateStop() => throw new NotImplementedException();

    // Skills
    public bool UseSkill(int _skillIndex, bool isCheckDead, Action? _EndSkill, int sacrificeNum, bool isSacrificeHud, int _skillCount) => throw new NotImplementedException();

    /// <summary>
    /// Strike ends the current skill without a combo if this returns false for its single target,
    /// or for all of its multiple targets.
    /// </summary>
    public bool UseSkill(Entity? target, Unit? targetUnit, SkillProperty skillProp) => throw new NotImplementedException();

    public void UserSkilllwithSkillProp(SkillProperty _skillProp, int sacrificeNum, bool sacrificeHud) => throw new NotImplementedException();

    /// <summary>
    /// UseSkill calls this only after it has started the animation, because the sub-skill hangs on
    /// a frame of that action. Skills without an animation return earlier and register none.
    /// </summary>
    public void RegisterSubSkill(UnitSkill skill) => throw new NotImplementedException();

    public void OnSignalSkill(SignalBase signal, bool _ignoreCurUsingSkill) => throw new NotImplementedException();

    /// <summary>
    /// Fire and Strike set firedSignal or multiTargetUsed before they call this, because their
    /// cached callbacks receive only the unit and the skill row.
    /// </summary>
    public void ForEachMultiTarget(IMultiTargetSignal signal, SkillProperty? skillProp, Func<Unit, SkillProperty, bool>? onTarget) => throw new NotImplementedException();

    /// <summary>
    /// Callers pass false for _checkCombo when the skill failed, which prevents a combo. Each combo
    /// raises _skillCount by one: a chain that starts at 0 is stopped when the skill with count 101
    /// ends, as 101 exceeds MaxComboCount.
    /// </summary>
    public void OnEndedUseSkill(int _skillIndex, int _skillCount, bool _checkCombo) => throw new NotImplementedException();

    public bool IsUsingSkill() => throw new NotImplementedException();
}
