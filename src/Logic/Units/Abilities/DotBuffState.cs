namespace K.Logic;

/// <summary>A buff that takes effect at regular intervals: damage, healing, mana, a growing barrier or reflected damage.</summary>
public sealed class DotBuffState : BuffState
{
    [SameEverywhere]
    private float frequencyTick;
    private float frequency;

    public void SetFrequency(float seconds) => frequency = seconds;

    /// <summary>Makes the buff take effect in the next update.</summary>
    public void ActiveFrequencyImmediately() => frequencyTick = frequency;

    public override bool OnUpdate(Unit unit, float deltaTime)
    {
        if (!IsActive)
            return false;
        frequencyTick += deltaTime;
        if (frequency < frequencyTick)
        {
            frequencyTick -= frequency;
            ActiveFrequency(unit);
        }
        return IsTimeOver(deltaTime);
    }

    public void ActiveFrequency(Unit unit)
    {
        if (AbilityProp.HasFrequencyEffect())
            unit.AniCtrl.PlayTrackCommonEvent(AbilityProp.FREQUENCY_MOTION_ID);

        switch (AbilityType)
        {
            case enumAbility.DOT_DAMAGE:
                if (AttackerUnit != null)
                    unit.OnHitDotDamage(enumAbility.DOT_DAMAGE, enumRangeType.NONE, AttackerUnit, Param1, Param3);
                break;
            case enumAbility.DOT_HEAL:
                unit.Heal(Param1);
                break;
            case enumAbility.DOT_MANA_GAIN:
                AttackerUnit?.GetOwnerUser()?.AddCost(Param1);
                break;
            case enumAbility.DOT_BARRIER:
                GrowBarrier(unit);
                break;
            case enumAbility.DOT_REFLECT_DAMAGE:
                if (AttackerUnit != null)
                    unit.OnHit(enumAbility.DOT_REFLECT_DAMAGE, enumRangeType.NONE, AttackerUnit, (int)Value1);
                break;
        }
    }

    private void GrowBarrier(Unit unit)
    {
        // The barrier grows unless ATTACK_DAMAGE has hit the unit in the last Param3 milliseconds. Absorbed hits count, too.
        if (unit.lastAttackDamageTimeStamp != 0 && Param3 >= unit.NoAttackDamageTimeMS)
            return;
        // Value4 is what is left of the barrier, and Param4 its maximum. Param1 is the share of the maximum by which it grows, in
        // ten-thousandths.
        int former = (int)Value4;
        SetValue4(Value4 + Param4 * (Param1 / 10000f));
        if (Param4 < (int)Value4)
            SetValue4(Param4);
        if ((int)Value4 != former)
            unit.OnLifeChanged(true);
    }
}
