using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The values of one unit, such as hit points and speed: what the tables say, changed by the unit's buffs.</summary>
public sealed class UnitStatus
{
    private int attack;

    [SameEverywhere]
    private int hp;

    [SameEverywhere]
    private int maxHP;
    private float lifeTimeSec;
    private float walkSpeed;

    [SameEverywhere]
    private int damageTotalOneFrame;

    [SameEverywhere]
    private int reducedHpByLifeTime;

    /// <summary>
    /// <see cref="AliveTime"/> at the last call of <see cref="BeginWear"/>. From then on a unit with a life time loses its hit points
    /// evenly (see <see cref="UpdateReducedHpByLifeTime"/>).
    /// </summary>
    private float wearStart;

    /// <summary>Seconds from <see cref="wearStart"/> until the unit has lost all its hit points.</summary>
    private float wearTime;

    /// <summary><see cref="reducedHpByLifeTime"/> at <see cref="wearStart"/>.</summary>
    private int wornBefore;

    /// <summary><see cref="MaxHp"/> at <see cref="wearStart"/>.</summary>
    private int wearingMax;
    private Unit? unit;
    private float attackPowerRate = 1f;
    private float walkSpeedAbsSum;
    private float walkSpeedRateSum = 1f;
    private float maxHpAbs;
    private float maxHpRate = 1f;

    /// <summary>
    /// Value of <see cref="UnitBuffController.HasAny"/> at the last calculation. When the last buffs are gone, the values are calculated
    /// once more.
    /// </summary>
    private bool wasBuffed = true;

    public float RotationSpeed { get; private set; }

    /// <summary>Seconds of the summon delay in which the unit can't be hit, at most GLOBAL_UNIT_SUMMON_DELAY.</summary>
    public float ReadyCoolTime { get; private set; }

    /// <summary>Seconds of the summon delay beyond <see cref="ReadyCoolTime"/>.</summary>
    public float RemainDelayWaitTimeAfterGlobalDelay { get; private set; }

    public float Sight { get; private set; } = 2f;

    public float Mass { get; private set; } = 1f;

    public float NeutralSight { get; private set; } = 1f;

    /// <summary>Seconds the unit has been on the field.</summary>
    [SameEverywhere]
    public float AliveTime { get; private set; }

    public enumUnitSummonStyle SummonStyle { get; private set; }

    public float AttackSpeedRate { get; private set; } = 1f;

    /// <summary>The teams whose spells a SPELL_VOID ability of the unit blocks.</summary>
    public UnitSkill.TeamFilterFlag SpellVoidFlag { get; private set; }

    public int Hp => hp - reducedHpByLifeTime;

    public int MaxHp => (int)(maxHP * maxHpRate + maxHpAbs);

    public int AttackPower => Rounding.HalfAwayFromZero(attack * attackPowerRate);

    public float HpRemainRate
    {
        get
        {
            int max = MaxHp;
            return max < 1 ? 0f : Hp / (float)max;
        }
    }

    public int HpPercent => Math.Min(Rounding.HalfAwayFromZero(HpRemainRate * 100f), 100);

    public float WalkSpeed => Math.Max(0f, walkSpeed + walkSpeedAbsSum) * Math.Max(0f, walkSpeedRateSum);

    public float WalkSpeedResultRatio => unit == null ? 1f : WalkSpeed / unit.UnitProp.MOVESPEED;

    /// <summary>
    /// The unit's barrier: a BARRIER with a damage limit, else a DOT_BARRIER, else a BARRIER without a limit. null if it has none.
    /// </summary>
    public BuffState? BarrierState
    {
        get
        {
            BuffState? barrier = unit?.BuffCtrl.GetActiveFirstBuff(enumAbility.BARRIER);
            if (barrier is { Param2: > 0 })
                return barrier;
            return unit?.BuffCtrl.GetActiveFirstBuff(enumAbility.DOT_BARRIER) ?? barrier;
        }
    }

    /// <summary>Damage that the barrier can still absorb; 0 if there is no barrier or its damage is not limited.</summary>
    public int Barrier
    {
        get
        {
            BuffState? barrier = BarrierState;
            int left = barrier?.AbilityType switch
            {
                enumAbility.DOT_BARRIER => (int)barrier.Value4,
                enumAbility.BARRIER => (int)barrier.Value2,
                _ => 0,
            };
            return Math.Min(left, MaxBarrier);
        }
    }

    public int MaxBarrier
    {
        get
        {
            BuffState? barrier = BarrierState;
            return barrier?.AbilityType switch
            {
                enumAbility.DOT_BARRIER => barrier.Param4,
                enumAbility.BARRIER => barrier.Param2,
                _ => 0,
            };
        }
    }

    public void Init(Unit unit, bool isdummy)
    {
        this.unit = unit;
        RotationSpeed = 1f;
        SetReadyCoolTime(unit.CardProp?.DELAY ?? unit.SummonedByThisTable?.SUMMON_DELAY ?? 0f);

        UnitProperty row = unit.UnitProp;
        maxHP = row.MAX_HP;
        hp = row.MAX_HP;
        attack = row.ATK;
        lifeTimeSec = row.LIFETIME;
        walkSpeed = isdummy ? 0f : row.MOVESPEED;
        Mass = isdummy ? 0f : row.MASS;
        Sight = isdummy ? 0f : row.SIGHT;
        NeutralSight = isdummy ? 0f : row.NEUTRAL_SIGHT;

        damageTotalOneFrame = 0;
        reducedHpByLifeTime = 0;
        AliveTime = 0f;
        maxHpRate = 1f;
        BeginWear(lifeTimeSec);
        AttackSpeedRate = 1f;
        attackPowerRate = 1f;
        walkSpeedRateSum = 1f;
    }

    /// <summary>Splits a summon delay into the part in which the unit can't be hit, and the rest.</summary>
    public void SetReadyCoolTime(float seconds)
    {
        float global = DB.Instance.ConfigData.GLOBAL_UNIT_SUMMON_DELAY;
        ReadyCoolTime = global < seconds ? global : seconds;
        RemainDelayWaitTimeAfterGlobalDelay = global < seconds ? seconds - global : 0f;
    }

    public void SetSummonStyle(enumUnitSummonStyle style) => SummonStyle = style;

    /// <summary>Queues damage, or healing when negative, until the end of the frame.</summary>
    public void AddDamage(int damage) => damageTotalOneFrame += damage;

    /// <summary>
    /// Takes over the damage that the other unit has received in this frame, so that a unit can't escape it by transforming.
    /// </summary>
    public void TakeOverDamage(UnitStatus other)
    {
        damageTotalOneFrame += other.damageTotalOneFrame;
        other.damageTotalOneFrame = 0;
    }

    /// <summary>Drops the queued damage and healing, unless there is more healing than damage.</summary>
    public void ClearOnlyDamage() => damageTotalOneFrame = Math.Min(damageTotalOneFrame, 0);

    /// <summary>
    /// Subtracts the damage of this frame from the hit points and returns it. It is negative if there was more healing than damage.
    /// </summary>
    public float ApplyDamage()
    {
        int total = damageTotalOneFrame;
        if (total == 0)
            return 0f;

        AddHp(-total);
        damageTotalOneFrame = 0;
        return total;
    }

    public bool WillDead() => damageTotalOneFrame >= Hp;

    public void AddHp(int amount) => SetHp(Math.Max(0, hp + amount));

    public void SetHp(int value) => hp = Math.Min(value, MaxHp);

    /// <summary>
    /// Takes over the hit points of the unit that this one replaces. Adds <see cref="reducedHpByLifeTime"/>, because <see cref="Hp"/>
    /// subtracts it again.
    /// </summary>
    public void SetHP(int curHP, int maxHP)
    {
        hp = curHP + reducedHpByLifeTime;
        this.maxHP = maxHP;
    }

    public void SetHpWithRate(float rate, bool bGuardMinResultOne)
    {
        int value = Rounding.HalfAwayFromZero(MaxHp * rate);
        SetHp((bGuardMinResultOne ? Math.Max(1, value) : value) + reducedHpByLifeTime);
    }

    public void Revive(float hpRate)
    {
        damageTotalOneFrame = 0;
        reducedHpByLifeTime = 0;
        // The buffs have ended with the unit's death, but the values of a dead unit are not updated.
        Update_MaxHP();
        BeginWear(lifeTimeSec);
        int value = Math.Max(1, Rounding.HalfAwayFromZero(MaxHp * hpRate));
        if (value > MaxHp)
        {
            maxHP = value;
            unit?.View?.Hud_Update_HpGaugeSplit(MaxHp);
        }

        SetHp(value);
    }

    public void OnUpdate_LowFrame(float deltaTime) => AliveTime += deltaTime;

    /// <summary>
    /// A unit with a life time loses its hit points evenly. When its maximum changes, the hit points lost so far stay lost, and the rest is
    /// spread over the remaining time. Returns how many hit points the unit has lost to its life time so far.
    /// </summary>
    public int UpdateReducedHpByLifeTime(float deltaTime)
    {
        if (lifeTimeSec > 0f && unit is { IsReady: true })
        {
            int max = MaxHp;
            if (max != wearingMax)
                BeginWear(wearTime - (AliveTime - wearStart));
            reducedHpByLifeTime = wearTime > 0f ? Math.Min(wornBefore + WornSinceStart(max), max) : max;
        }

        return reducedHpByLifeTime;
    }

    private int WornSinceStart(int max) => (int)((AliveTime - wearStart) / wearTime * (max - wornBefore));

    private void BeginWear(float seconds)
    {
        wearStart = AliveTime;
        wearTime = seconds;
        wornBefore = reducedHpByLifeTime;
        wearingMax = MaxHp;
    }

    /// <summary>Calculates the values that the active buffs change.</summary>
    public void LateUpdateStatus()
    {
        if (Hp < 1)
            return;

        if (wasBuffed || Buffs.HasAny)
        {
            Update_AttackPowerRate();
            Update_WalkSpeed();
            Update_AttackSpeed();
        }
        Update_MaxHP();
    }

    public void Update_AttackPowerRate() => attackPowerRate = Math.Max(0f, 1f + Buffs.GetActiveBuff_Value2(enumAbility.FRENZY));

    public void Update_WalkSpeed()
    {
        wasBuffed = Buffs.HasAny;
        walkSpeedRateSum = 1f + Buffs.GetActiveBuff_Value1(enumAbility.MOVE_SPEED_CHANGE);
        walkSpeedAbsSum = Buffs.GetActiveBuff_Value2(enumAbility.MOVE_SPEED_CHANGE);
        unit!.OnWalkSpeedChanged();
    }

    public void Update_MaxHP()
    {
        int former = MaxHp;
        maxHpAbs = Buffs.GetActiveBuff_Value1(enumAbility.HP_INCREASE);
        maxHpRate = 1f + Buffs.GetActiveBuff_Value2(enumAbility.HP_INCREASE);
        int max = MaxHp;
        if (max < Hp)
            SetHp(max);
        if (max != former)
            unit!.View?.Hud_UpdateWithUnit();
    }

    public void Update_AttackSpeed() => AttackSpeedRate = Math.Max(0f, 1f + Buffs.GetActiveBuff_Value1(enumAbility.ATTACK_SPEED_CHANGE));

    public void Update_SpellVoid()
    {
        SpellVoidFlag = UnitSkill.TeamFilterFlag.None;
        List<BuffState>? voids = Buffs.GetActiveBuffList(enumAbility.SPELL_VOID);
        for (int i = 0; i < (voids?.Count ?? 0); i++)
        {
            SpellVoidFlag |= voids![i].Param1 switch
            {
                1 => UnitSkill.TeamFilterFlag.All,
                2 => UnitSkill.TeamFilterFlag.Ally,
                3 => UnitSkill.TeamFilterFlag.Enemy,
                _ => UnitSkill.TeamFilterFlag.None,
            };
        }
    }

    private UnitBuffController Buffs => unit!.BuffCtrl;
}
