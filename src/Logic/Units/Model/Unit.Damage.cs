using System;

namespace K.Logic;

// Damage and healing are collected first. `LateDamageProcess` applies them.
public sealed partial class Unit
{
    public bool CanRecvDamage()
    {
        return UnitProp.UNIT_TYPE is not (enumUnitType.SPELL or enumUnitType.PROJECTILE or enumUnitType.GIMMICK)
            && !BuffCtrl.IsActiveBuff(enumAbility.IMMORTAL)
            && !IsTeleporting();
    }

    public void OnHit(enumAbility abilityType, enumRangeType skillRangeType, Unit attacker, int damage)
    {
        if (StandIn != null)
        {
            StandIn.OnHit(abilityType, skillRangeType, attacker, damage);
            return;
        }
        if (IsDead || !CanRecvDamage())
            return;

        damage = BattleFormula.CalDamageReduce(damage, skillRangeType, attacker, this);
        if (damage > 0)
            CheckBarrier(ref damage);
        Status.AddDamage(damage);

        if (Status.WillDead())
            attacker.SkillCondtionRoot_?.Check_Kill(attacker, this);
        attackerEntityId = attacker.EntityId;
        Watchers.Tell(GameMain_.Trigger_.UnitEvent_.onDamaged, this);
        if (abilityType is enumAbility.PERCENT_DAMAGE or enumAbility.ATTACK_DAMAGE)
            SkillCondtionRoot_?.Check_Attacked(this, attacker, damage);

        GameMain_.BallanceStati_?.OnGetDamage(this, attacker, damage);
        GameMain_.BallanceStati_?.OnGiveDamage(attacker, this, damage);
    }

    /// <summary>
    /// Applies one tick of damage over time. <paramref name="damageFullRatio"/> is the share in 1/10000. <paramref name="damageType"/> says
    /// of what: the hit points (1), the maximum hit points (2) or the attack power (3) of this unit.
    /// </summary>
    public void OnHitDotDamage(enumAbility abilityType, enumRangeType skillRangeType, Unit attacker, int damageFullRatio, int damageType)
    {
        float ratio = damageFullRatio * 0.0001f;
        int whole = damageType switch
        {
            1 => Status.Hp,
            2 => Status.MaxHp,
            3 => Status.AttackPower,
            _ => 0,
        };
        OnHit(abilityType, skillRangeType, attacker, Rounding.HalfAwayFromZero(ratio * whole));
    }

    /// <summary>Lets a barrier absorb the damage. As long as anything of the barrier is left, it absorbs the whole hit.</summary>
    public void CheckBarrier(ref int damage)
    {
        BuffState? barrier = BuffCtrl.GetActiveFirstBuff(enumAbility.BARRIER);
        if (barrier is not null)
        {
            TakeFromBarrier(barrier, damage);
            damage = 0;
        }
        else
        {
            barrier = BuffCtrl.GetActiveFirstBuff(enumAbility.DOT_BARRIER);
            if (barrier == null)
                return;

            if (barrier.Value4 > 0f)
            {
                barrier.SetValue4(Math.Max(barrier.Value4 - damage, 0f));
                damage = 0;
            }
        }

        OnLifeChanged(false);
    }

    public void Heal(int addedHp)
    {
        if (Status.Hp + addedHp > Status.MaxHp)
            addedHp = Status.MaxHp - Status.Hp;
        Status.AddDamage(-addedHp);
    }

    public void HealWithRate(float rate) => Heal(Rounding.HalfAwayFromZero(Status.MaxHp * rate));

    /// <summary>Applies the collected damage and healing, and decides whether the unit dies.</summary>
    public void LateDamageProcess(float deltaTime)
    {
        if (IsDead)
        {
            // Hit points can also run out without damage, for example when the maximum decreases.
            if (!hasFallen)
                OnDie();
            return;
        }

        int decayed = Status.UpdateReducedHpByLifeTime(deltaTime);
        float total = Status.ApplyDamage();
        IsLifeKnown |= total != 0f;
        if (total > 0f)
        {
            BuffCtrl.OnEvent(UnitBuffController.enumEventType.Hitted);
            View?.OnHitDamge();
            Watchers.Tell(GameMain_.GameUI_.OnAlertTargetCircle, this);
            Watchers.Tell(GameMain_.GameUI_.DamagedUnit, this);
            GameMain_.UnitManager_.OnEvent_UnitDamaged(this);
        }
        else if (total < 0f)
        {
            View?.OnHealDamge();
            Watchers.Tell(GameMain_.GameUI_.OnAlertTargetCircle, this);
            Watchers.Tell(GameMain_.GameUI_.HealedUnit, this);
            GameMain_.UnitManager_.OnEvent_UnitHealed(this);
        }
        else if (decayed > 0)
        {
            OnLifeChanged(true);
        }

        if (Status.Hp < 1)
            OnDie();
        CheckDeathSummonSpellUnit_AllChildrenDead();
    }

    /// <summary>
    /// Ends the active buff of the same ability group, so that the new ability can replace it. Returns false instead if COMPARE_VALUE (see
    /// <see cref="enumCompareValue"/>) doesn't allow that.
    /// </summary>
    public bool CheckOverlapRule(AbilityProperty abilProp, int duration, int param1, int param2, int param3)
    {
        BuffState? active = BuffCtrl.GetActiveBuff(abilProp.ABILITY_GROUP_ID);
        if (active == null || active.AbilityProp.ABILITY_GROUP_ID != abilProp.ABILITY_GROUP_ID)
            return true;

        if (active.AbilityType == abilProp.ABILITY_TYPE)
        {
            bool wins = abilProp.COMPARE_VALUE switch
            {
                enumCompareValue.Duration => active.RemainTime < duration * 0.001f,
                enumCompareValue.Value1 => active.Param1 < param1,
                enumCompareValue.Value2 => active.Param2 < param2,
                enumCompareValue.Value3 => active.Param3 < param3,
                _ => true,
            };
            if (!wins)
                return false;
        }

        BuffCtrl.SetInActiveBuff(active);
        return true;
    }

    /// <summary>Whether this unit already took that ability of that skill from that projectile.</summary>
    public bool isCheckDuplicate(int entityId, int skillId, int abilityId) => duplicateCheckDic.Contains((entityId, skillId, abilityId));

    private void TakeFromBarrier(BuffState barrier, int damage)
    {
        bool usedUp = false;
        if (barrier.Value1 > 0f)
        {
            barrier.SetValue1(barrier.Value1 - 1f);
            usedUp = barrier.Value1 <= 0f;
        }

        if (barrier.Value2 > 0f)
        {
            barrier.SetValue2(barrier.Value2 - damage);
            usedUp |= barrier.Value2 <= 0f;
        }

        if (usedUp)
            BuffCtrl.SetInActiveBuff(barrier);
    }
}
