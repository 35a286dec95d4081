using System;

namespace K.Logic;

/// <summary>The numbers of one unit: its table values and what its buffs make of them.</summary>
public sealed class UnitStatus
{
    private int attack;
    private int hp;
    private int maxHP;
    private float lifeTimeSec;
    private float walkSpeed;
    private int damageTotalOneFrame;
    private int reducedHpByLifeTime;
    private BuffState? barrierState;
    private Unit? unit;
    private float attackPowerRate = 1f;
    private float walkSpeedAbsSum;
    private float walkSpeedRateSum = 1f;
    private float maxHpAbs;
    private float maxHpRate = 1f;

    public float RotationSpeed { get; private set; }

    /// <summary>The part of the summon delay that every unit waits.</summary>
    public float ReadyCoolTime { get; private set; }

    /// <summary>The part of the summon delay beyond that.</summary>
    public float RemainDelayWaitTimeAfterGlobalDelay { get; private set; }

    public float Sight { get; private set; } = 2f;

    public float Mass { get; private set; } = 1f;

    public float NeutralSight { get; private set; } = 1f;

    public float AliveTime { get; private set; }

    public enumUnitSummonStyle SummonStyle { get; private set; }

    public float AttackSpeedRate { get; private set; } = 1f;

    public UnitSkill.TeamFilterFlag SpellVoidFlag { get; private set; }

    public int Hp => hp - reducedHpByLifeTime;

    public int MaxHp => (int)(maxHP * maxHpRate + maxHpAbs);

    public int AttackPower => (int)MathF.Round(attack * attackPowerRate, MidpointRounding.AwayFromZero);

    public float HpRemainRate => MaxHp < 1 ? 0f : Hp / (float)MaxHp;

    public int HpPercent => Math.Min((int)MathF.Round(HpRemainRate * 100f, MidpointRounding.AwayFromZero), 100);

    public float WalkSpeed => Math.Max(0f, walkSpeed + walkSpeedAbsSum) * walkSpeedRateSum;

    public float WalkSpeedResultRatio => unit is null ? 1f : WalkSpeed / unit.UnitProp.MOVESPEED;

    public BuffState? BarrierState => throw new NotImplementedException();

    public int Barrier => throw new NotImplementedException();

    public int MaxBarrier => throw new NotImplementedException();

    public void Init(Unit unit, bool isdummy) => throw new NotImplementedException();

    public void SetReadyCoolTime(float seconds) => throw new NotImplementedException();

    public void SetSummonStyle(enumUnitSummonStyle style) => SummonStyle = style;

    public void AddDamage(int damage) => damageTotalOneFrame += damage;

    public void ClearOnlyDamage() => damageTotalOneFrame = Math.Min(damageTotalOneFrame, 0);

    public float ApplyDamage() => throw new NotImplementedException();

    public bool WillDead() => damageTotalOneFrame >= Hp;

    public void AddHp(int amount) => throw new NotImplementedException();

    public void SetHp(int value) => throw new NotImplementedException();

    public void SetHP(int curHP, int maxHP) => throw new NotImplementedException();

    public void SetHpWithRate(float rate, bool bGuardMinResultOne) => throw new NotImplementedException();

    public void Revive(float hpRate) => throw new NotImplementedException();

    public void OnUpdate_LowFrame(float deltaTime) => AliveTime += deltaTime;

    public int UpdateReducedHpByLifeTime(float deltaTime) => throw new NotImplementedException();

    public void LateUpdateStatus() => throw new NotImplementedException();

    public void Update_AttackPowerRate() => throw new NotImplementedException();

    public void Update_WalkSpeed() => throw new NotImplementedException();

    public void Update_MaxHP() => throw new NotImplementedException();

    public void Update_AttackSpeed() => throw new NotImplementedException();

    public void Update_SpellVoid() => throw new NotImplementedException();
}
