using System;
using System.Collections.Generic;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace K.Logic;

/// <summary>
/// The buffs of one unit, at most one for each ability group. Loops follow the order in which the groups were first used.
/// </summary>
public sealed class UnitBuffController
{
    public delegate void Callback(BuffState buff);

    public delegate bool BuffCompareFunc(BuffState buff);

    public enum enumEventType
    {
        UseSkill = 1,
        Hitted = 2,
        Healed = 3,
    }

    [SameEverywhere]
    private readonly OrderedDictionary<int, BuffState> buffTable = new();
    private KindSet kindsHeld;

    public OrderedDictionary<int, BuffState> BuffTable => buffTable;

    /// <summary>Called when the effect of a buff ends, with its table row and its parameters.</summary>
    public Action<BuffState, AbilityProperty, AbilityParameter>? OnRemoveBuff { get; private set; }

    public void Init(Action<BuffState, AbilityProperty, AbilityParameter> callback) => OnRemoveBuff = callback;

    public void OnSwitchBuffCtrl(Action<BuffState, AbilityProperty, AbilityParameter> callback) => OnRemoveBuff = callback;

    /// <summary>Whether the table holds any buffs. Those that have ended count, too, until the table is cleared.</summary>
    public bool HasAny => buffTable.Count > 0;

    public BuffState AddBuff(int skillID, AbilityProperty row, AbilityParameter p, BuffState.LifeType life)
    {
        BuffState buff = AddBuff(skillID, row, AbilityExtention.ConvertTimeSec(p.duration), life);
        buff.SetParams(p);
        return buff;
    }

    public BuffState AddBuff(int skillID, AbilityProperty row, float seconds, BuffState.LifeType life)
    {
        return row.ABILITY_TYPE == enumAbility.SPELL_VOID
            ? Activate<SpellVoidState>(skillID, row, seconds, life)
            : Activate<BuffState>(skillID, row, seconds, life);
    }

    public DotBuffState AddDotBuff(int skillID, AbilityProperty row, AbilityParameter p, BuffState.LifeType life)
    {
        DotBuffState buff = Activate<DotBuffState>(skillID, row, AbilityExtention.ConvertTimeSec(Math.Max(p.duration, 0)), life);
        buff.SetParams(p);
        return buff;
    }

    public void SetInActiveBuff(BuffState b)
    {
        if (b.IsActive)
        {
            b.SetInActive();
            OnRemovedBuff(b);
        }
    }

    public void OnRemovedBuff(BuffState b) => OnRemoveBuff?.Invoke(b, b.AbilityProp, b.GetEndedParams());

    public void RemoveBuff(int group)
    {
        if (buffTable.TryGetValue(group, out BuffState? buff))
            SetInActiveBuff(buff);
    }

    public void RemoveBuff(enumAbility kind)
    {
        for (int i = 0; NextActive(kind, ref i) is { } buff; )
            SetInActiveBuff(buff);
    }

    public void RemoveBuff(enumAbilityBuffType t)
    {
        for (int i = 0; NextActive(ref i) is { } buff; )
        {
            if (buff.AbilityBuffType == t)
                SetInActiveBuff(buff);
        }
    }

    public void RemoveBuffWithCompareFunc(BuffCompareFunc func)
    {
        for (int i = 0; NextActive(ref i) is { } buff; )
        {
            if (func(buff))
                SetInActiveBuff(buff);
        }
    }

    /// <summary>
    /// Ends HIDING buffs. Param1 says by what a hidden unit becomes visible: damage (3), the use of a skill (4) or either of them (1).
    /// </summary>
    public void OnEvent(enumEventType e)
    {
        if (e == enumEventType.Healed)
            return;
        int alsoEndedBy = e == enumEventType.UseSkill ? 4 : 3;
        for (int i = 0; NextActive(enumAbility.HIDING, ref i) is { } buff; )
        {
            if (buff.Param1 == 1 || buff.Param1 == alsoEndedBy)
                SetInActiveBuff(buff);
        }
    }

    public bool IsActiveBuff(enumAbility kind) => GetActiveFirstBuff(kind) != null;

    public bool IsActiveBuff(int abilityID) => GetActiveFirstBuff(abilityID) != null;

    public BuffState? GetActiveFirstBuff(enumAbility kind)
    {
        int i = 0;
        return NextActive(kind, ref i);
    }

    public BuffState? GetActiveFirstBuff(int abilityPropID)
    {
        for (int i = 0; NextActive(ref i) is { } buff; )
        {
            if (buff.AbilityProp.ABILITY_ID == abilityPropID)
                return buff;
        }
        return null;
    }

    public BuffState? GetActiveBuff(int group) => buffTable.TryGetValue(group, out BuffState? buff) && buff.IsActive ? buff : null;

    public List<BuffState>? GetActiveBuffList(enumAbility kind)
    {
        List<BuffState>? found = null;
        for (int i = 0; NextActive(kind, ref i) is { } buff; )
            (found ??= new List<BuffState>()).Add(buff);
        return found;
    }

    public void Callback_ActiveBuff(Callback callback)
    {
        for (int i = 0; NextActive(ref i) is { } buff; )
            callback(buff);
    }

    public void Callback_ActiveBuff(enumAbility kind, Callback callback)
    {
        for (int i = 0; NextActive(kind, ref i) is { } buff; )
            callback(buff);
    }

    public float GetActiveBuff_Value1(enumAbility kind)
    {
        float sum = 0f;
        for (int i = 0; NextActive(kind, ref i) is { } buff; )
            sum += buff.Value1;
        return sum;
    }

    public float GetActiveBuff_Value2(enumAbility kind)
    {
        float sum = 0f;
        for (int i = 0; NextActive(kind, ref i) is { } buff; )
            sum += buff.Value2;
        return sum;
    }

    /// <summary>
    /// Returns false while one of these buffs keeps the unit from starting an attack. <see cref="Unit.IsToldToStay"/> is checked
    /// separately.
    /// </summary>
    public bool CanBeAttack() =>
        !HasAny
        || (
            !IsActiveBuff(enumAbility.CONFUSE)
            && !IsActiveBuff(enumAbility.STUN)
            && !IsActiveBuff(enumAbility.FREEZE)
            && !IsActiveBuff(enumAbility.TOSUBJECT_MOVE)
            && !IsActiveBuff(enumAbility.TOSUMMONER_MOVE)
        );

    public void OnUpdate(Unit unit, float deltaTime)
    {
        int count = buffTable.Count;
        for (int i = 0; i < count && i < buffTable.Count; i++)
        {
            BuffState buff = buffTable.GetAt(i).Value;
            if (buff.OnUpdate(unit, deltaTime))
                SetInActiveBuff(buff);
        }
    }

    public void OnDie(Unit unit) => ClearAllBuff();

    public void ClearAllBuff()
    {
        for (int i = 0; i < buffTable.Count; i++)
            SetInActiveBuff(buffTable.GetAt(i).Value);
        buffTable.Clear();
        kindsHeld = default;
    }

    /// <summary>
    /// Copies the buffs that last until the unit dies. HP_INCREASE is left out, because a transformed unit keeps its maximum hit points.
    /// </summary>
    public List<BuffState> CopyLastingBuffs()
    {
        List<BuffState> copies = [];
        for (int i = 0; NextActive(ref i) is { } buff; )
        {
            if (buff.Life == BuffState.LifeType.Until_Die && buff.AbilityType != enumAbility.HP_INCREASE)
                copies.Add(buff.Clone());
        }
        return copies;
    }

    /// <summary>
    /// Ends the effects of all buffs on a unit that leaves the field. The buffs themselves stay for the unit that replaces it.
    /// </summary>
    public void ClearAllBuffEffects()
    {
        for (int i = 0; NextActive(ref i) is { } buff; )
            OnRemovedBuff(buff);
    }

    public string GetDebugString()
    {
        StringBuilder text = new();
        for (int i = 0; NextActive(ref i) is { } buff; )
            text.Append(CultureInfo.InvariantCulture, $"{buff.AbilityType}, ReaminTime={buff.RemainTime}\n");
        return text.ToString();
    }

    /// <summary>
    /// Returns the first active buff from <paramref name="index"/> on, or null. Moves <paramref name="index"/> behind it.
    /// </summary>
    private BuffState? NextActive(ref int index)
    {
        while (index < buffTable.Count)
        {
            BuffState buff = buffTable.GetAt(index++).Value;
            if (buff.IsActive)
                return buff;
        }
        return null;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private BuffState? NextActive(enumAbility kind, ref int index) => kindsHeld.MayHold(kind) ? FindActive(kind, ref index) : null;

    private BuffState? FindActive(enumAbility kind, ref int index)
    {
        while (NextActive(ref index) is { } buff)
        {
            if (buff.AbilityType == kind)
                return buff;
        }
        return null;
    }

    /// <summary>
    /// Activates the buff object of the ability group. If the ability needs another class, a new object takes the place of the old one.
    /// </summary>
    private T Activate<T>(int skillID, AbilityProperty row, float seconds, BuffState.LifeType life)
        where T : BuffState, new()
    {
        if (!buffTable.TryGetValue(row.ABILITY_GROUP_ID, out BuffState? held) || held.GetType() != typeof(T))
        {
            held = new T();
            buffTable[row.ABILITY_GROUP_ID] = held;
        }
        kindsHeld.Add(row.ABILITY_TYPE);
        held.Init(skillID, row, seconds <= 0f ? BuffState.LifeType.Until_Die : life);
        held.SetActive(seconds);
        return (T)held;
    }

    /// <summary>
    /// Bits for the kinds of all buffs since the table was last cleared. In each frame units are asked very often for buffs that they don't
    /// have, and this answers quickly. If two kinds share a bit, the table is searched without need.
    /// </summary>
    private struct KindSet
    {
        private ulong bits;

        public readonly bool MayHold(enumAbility kind) => (bits & Bit(kind)) != 0;

        public void Add(enumAbility kind) => bits |= Bit(kind);

        private static ulong Bit(enumAbility kind) => 1UL << ((int)kind & 63);
    }
}
