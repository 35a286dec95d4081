using System;
using System.Collections.Generic;

namespace K.Logic;

// Checks whether an ability may be applied to this unit, and handles the beginning and the end of abilities.
public sealed partial class Unit
{
    public bool OnApplyAbility(
        int skillId,
        enumRangeType skillRangeType,
        Unit attacker,
        AbilityProperty abilProp,
        AbilityParameter abilParam,
        Entity? targetEntity,
        int sacrificeNum,
        Vector3 forceDir,
        bool isSacrificeHud,
        Entity? checkDuplicateEntity
    )
    {
        if (StandIn != null)
            return StandIn.OnApplyAbility(
                skillId,
                skillRangeType,
                attacker,
                abilProp,
                abilParam,
                targetEntity,
                sacrificeNum,
                forceDir,
                isSacrificeHud,
                checkDuplicateEntity
            );
        if (IsDead && !abilProp.CanUseableWhenDie())
            return false;
        if (
            attacker != this
            && !CanApplyAbility(skillId, abilProp.ABILITY_BUFFTYPE, abilProp.ABILITY_GROUP_ID, abilProp.ABILITY_TYPE, attacker)
        )
        {
            return false;
        }
        if (abilProp.ABILITY_TYPE == enumAbility.MOVE_TO_THIS_UNIT_POS && !IsNearestCaller(attacker))
            return false;
        if (!CheckOverlapRule(abilProp, abilParam.duration, abilParam.value1, abilParam.value2, abilParam.value3))
            return false;
        if (checkDuplicateEntity != null)
        {
            if (isCheckDuplicate(checkDuplicateEntity.EntityId, skillId, abilProp.ABILITY_ID))
                return false;
            AddCheckDuplicate(checkDuplicateEntity.EntityId, skillId, abilProp.ABILITY_ID);
        }

        if (abilProp.ToDefaultState)
            View?.ReturnEffect(AniCtrl.CurrentPlayingActionName);
        if (!IsDead && !string.IsNullOrEmpty(abilProp.ABILITY_MOTION_ID))
            AniCtrl.PlayTrackCommonEvent(abilProp.ABILITY_MOTION_ID);

        if (!ApplyImmediateAbility(skillRangeType, attacker, abilProp, abilParam, targetEntity, sacrificeNum, forceDir, isSacrificeHud))
            ApplyRetainBuffAbility(skillId, abilProp, abilParam, attacker);
        SkillCtrl.Charge?.OnApplyAbility(this, abilProp);
        return true;
    }

    public bool CanApplyAbility(int attackerSkillID, enumAbilityBuffType buffType, int abilityGroupID, enumAbility ability, Unit? attacker)
    {
        if (UnitProp.UNIT_TYPE is enumUnitType.SPELL or enumUnitType.PROJECTILE || IsTeleporting())
            return false;
        int[]? immuneGroups = UnitProp.IMMUNE_ABILITY_GROUP_IDs;
        if (immuneGroups != null && Array.IndexOf(immuneGroups, abilityGroupID) >= 0)
            return false;
        if (attacker != null && IsVoidedSpell(attacker, attackerSkillID, ability))
            return false;
        return !IsBlockedByBuffTypeBarrier(buffType);
    }

    /// <summary>
    /// Remembers that the projectile <paramref name="entityId"/> has applied an ability of a skill to this unit. Called only for
    /// projectiles that fly on after a hit, but may hit each unit only once.
    /// </summary>
    public void AddCheckDuplicate(int entityId, int skillId, int abilityId) => duplicateCheckDic.Add((entityId, skillId, abilityId));

    public void OnRemovedAbility(BuffState? removedBuff, AbilityProperty abilityProp, AbilityParameter abilParam)
    {
        if (abilityProp.ToDefaultState && Fsm.NewState == null)
            SetNextTickTransitionDefaultFsmState(false);
        if (!string.IsNullOrEmpty(abilityProp.ABILITY_MOTION_ID))
            AniCtrl.StopTrackCommonEvent(abilityProp.ABILITY_MOTION_ID);
        EndRetainBuffAbility(removedBuff, abilityProp, abilParam);
        if (removedBuff != null && removedBuff.RemainTime == 0f)
            SkillCtrl.CondtionRoot?.Check_SkillAbilityDone(this, removedBuff.ParentSkillID, abilityProp.ABILITY_ID);
    }

    /// <summary>
    /// Whether one of the unit's skills has that ability. The skill in INSTANT_HR_SKILL_ID doesn't count. If the unit is transformed, the
    /// skills of its original form count, too.
    /// </summary>
    public bool isExistAbility(enumAbility kind) =>
        isExistAbility(UnitProp, kind) || (transformOriginUnit != null && isExistAbility(transformOriginUnit.UnitProp, kind));

    public static bool isExistAbility(UnitProperty row, enumAbility kind)
    {
        return Has(row.SKILL_ONCREATE)
            || Has(row.SKILL_ID1)
            || Has(row.SKILL_ID2)
            || Has(row.SKILL_ID3)
            || Has(row.SKILL_ID4)
            || Has(row.SKILL_ONDIE)
            || Has(row.HR_SKILL_ID);

        bool Has(int skillId) => skillId > 0 && DB.Instance.FindSkillProperty(skillId) is { } skill && skill.HasAbility(kind);
    }

    /// <summary>Takes over the buffs of the unit that this one replaces. Each buff starts again with the time it has left.</summary>
    public void SwitchBuff(UnitBuffController other)
    {
        BuffCtrl = other;
        AbilityParameter rest = new();
        other.Callback_ActiveBuff(buff =>
        {
            rest.CopyFrom(buff.Params);
            // At least 1 ms, because a duration of 0 means that the buff doesn't end.
            rest.duration = buff.RemainTime > 0f ? Math.Max(1, AbilityExtention.ConvertMiliSec(buff.RemainTime)) : 0;
            ApplyRetainBuffAbility(buff.ParentSkillID, buff.AbilityProp, rest, buff.AttackerUnit);
        });
        other.OnSwitchBuffCtrl(OnRemovedAbility);
        LoadAbilityEffect();
    }

    /// <summary>Gives the unit buffs back that it had before another unit transformed it.</summary>
    public void ResumeBuffs(List<BuffState> buffs)
    {
        for (int i = 0; i < buffs.Count; i++)
        {
            BuffState former = buffs[i];
            ApplyRetainBuffAbility(former.ParentSkillID, former.AbilityProp, former.Params.Clone(), former.AttackerUnit);
            // What is left of it, for example how often it still reflects damage.
            BuffCtrl.GetActiveBuff(former.AbilityProp.ABILITY_GROUP_ID)?.CopyValues(former);
            LoadAbilityEffect(former);
        }
    }

    /// <summary>
    /// Whether the unit follows the call of a Signpost. An aura still acts while its unit falls, and nobody must turn back to the ruins.
    /// Between two Signposts the unit goes to the nearer one. Otherwise it would turn to and fro with each call.
    /// </summary>
    private bool IsNearestCaller(Unit caller)
    {
        float distance = (caller.Position - Position).sqrMagnitude;
        List<Unit> units = GameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit other = units[i];
            if (
                other.UnitId == caller.UnitId
                && other is { IsDead: false, IsReady: true }
                && other.Team == caller.Team
                && (other.Position - Position).sqrMagnitude < distance
            )
                return false;
        }
        return !caller.IsDead;
    }

    private bool IsVoidedSpell(Unit attacker, int skillId, enumAbility ability)
    {
        UnitSkill.TeamFilterFlag voided = Status.SpellVoidFlag;
        if (
            voided == UnitSkill.TeamFilterFlag.None
            || attacker.UnitProp.UNIT_TYPE is not (enumUnitType.SPELL or enumUnitType.PROJECTILE)
            || BuffCtrl.GetActiveFirstBuff(enumAbility.SPELL_VOID) is not SpellVoidState spellVoid
        )
        {
            return false;
        }

        bool isVoidedTeam;
        if ((voided & UnitSkill.TeamFilterFlag.All) == UnitSkill.TeamFilterFlag.All)
        {
            isVoidedTeam = true;
        }
        else if ((voided & UnitSkill.TeamFilterFlag.Ally) != 0)
        {
            isVoidedTeam = attacker.Team == AllyTeamWithConfuse;
        }
        else
        {
            isVoidedTeam = (voided & UnitSkill.TeamFilterFlag.Enemy) != 0 && attacker.Team == UtilExtension.EnemyTeam(AllyTeamWithConfuse);
        }
        return isVoidedTeam
            && (spellVoid.Param3 == 0 || spellVoid.Param3 == (int)ability)
            && spellVoid.CheckAndCountSkillVoid(attacker.EntityId, skillId, (int)ability);
    }

    private bool IsBlockedByBuffTypeBarrier(enumAbilityBuffType buffType)
    {
        BuffState? barrier = BuffCtrl.GetActiveFirstBuff(enumAbility.BARRIER_BUFFTYPE);
        if (barrier == null || barrier.Param1 != (int)buffType)
            return false;
        if (barrier.Param2 > 0)
        {
            barrier.IncreaseValue2();
            if ((int)(barrier.Param2 - barrier.Value2) < 1)
                BuffCtrl.SetInActiveBuff(barrier);
        }
        return true;
    }
}
