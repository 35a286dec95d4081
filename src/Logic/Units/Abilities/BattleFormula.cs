using System;

namespace K.Logic;

/// <summary>
/// Calculates the damage of an attack, and how much of it the target's abilities reduce or reflect. <c>hitterUnit</c> is the unit that was
/// hit.
/// </summary>
public static class BattleFormula
{
    /// <summary>A hit can be reflected at most this many times. Otherwise two units could reflect it back and forth without end.</summary>
    public const int MaxReflectDepth = 8;

    public static int CalDamage(UnitStatus attacker, int abilityParam)
    {
        float damage = abilityParam * 0.0001f * attacker.AttackPower;
        return damage < 1f ? 1 : Rounding.HalfAwayFromZero(damage);
    }

    public static int CalDamageReduce(int damage, enumRangeType _skillRangeType, Unit? attackerUnit, Unit hitterUnit)
    {
        if (attackerUnit == null)
            return damage;

        float reduced = CheckAndCalcDamageReduceAbility(hitterUnit, attackerUnit, _skillRangeType, 0f);
        reduced = CheckAndCalcDamageReflectAbility(damage, attackerUnit, hitterUnit, reduced);
        reduced = CheckAndCalcAndGiveDotReflectDamageAbility(damage, attackerUnit, hitterUnit, reduced);
        return (int)(damage * Math.Clamp(1f - reduced, 0f, 1f));
    }

    public static float CheckAndCalcDamageReduceAbility(
        Unit hitterUnit,
        Unit attackerUnit,
        enumRangeType _skillRangeType,
        float reduceRatio
    )
    {
        BuffState? buff = hitterUnit.BuffCtrl.GetActiveFirstBuff(enumAbility.DAMAGE_REDUCE);
        if (
            buff == null
            || (buff.Param1 != (int)enumRangeType.NONE && buff.Param1 != (int)_skillRangeType)
            || !UtilExtension.Contain_TargetUnitType((enumTargetUnitType)buff.Param2, attackerUnit.UnitProp.UNIT_TYPE)
        )
        {
            return reduceRatio;
        }
        return reduceRatio + buff.Value3;
    }

    public static float CheckAndCalcDamageReflectAbility(int damage, Unit attackerUnit, Unit hitterUnit, float reduceRatio)
    {
        BuffState? buff = hitterUnit.BuffCtrl.GetActiveFirstBuff(enumAbility.REFLECT_DAMAGE);
        UnitAbilityManager abilities = hitterUnit.GameMain_.AbilityManager_;
        if (buff == null || abilities.reflectDepth >= MaxReflectDepth)
            return reduceRatio;

        reduceRatio += buff.Value2 / 10000f;
        abilities.reflectDepth++;
        try
        {
            attackerUnit.OnHit(enumAbility.REFLECT_DAMAGE, enumRangeType.NONE, hitterUnit, (int)(damage * Math.Clamp(reduceRatio, 0f, 1f)));
        }
        finally
        {
            abilities.reflectDepth--;
        }

        if (buff.Value1 > 0f)
        {
            buff.SetValue1(buff.Value1 - 1f);
            if (buff.Value1 <= 0f)
                hitterUnit.BuffCtrl.RemoveBuff(enumAbility.REFLECT_DAMAGE);
        }
        return reduceRatio;
    }

    /// <summary>
    /// If the target has the ability GIVE_DOT_REFLECT_DAMAGE, it takes only a share of the damage, and the attacker takes the same amount
    /// repeatedly.
    /// </summary>
    public static float CheckAndCalcAndGiveDotReflectDamageAbility(int damage, Unit attackerUnit, Unit hitterUnit, float reduceRatio)
    {
        BuffState? buff = hitterUnit.BuffCtrl.GetActiveFirstBuff(enumAbility.GIVE_DOT_REFLECT_DAMAGE);
        if (buff == null)
            return reduceRatio;

        float share = Math.Clamp(buff.Param2 / 10000f, 0f, 1f);
        UnitAbilityManager abilities = hitterUnit.GameMain_.AbilityManager_;
        attackerUnit.OnApplyAbility(
            skillId: -1,
            enumRangeType.NONE,
            hitterUnit,
            abilities.GetDotReflectRow(buff.AbilityProp),
            abilities.GetDotReflectParams(buff.Params, (int)(damage * share)),
            targetEntity: null,
            sacrificeNum: -1,
            forceDir: Vector3.forward,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );
        return reduceRatio + (1f - share);
    }
}
