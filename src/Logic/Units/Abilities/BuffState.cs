/*
 * Holds the time left, the parameters, four free values and an optional repeated action of one
 * buff. Init comes first, then SetActive starts the time, and until then OnUpdate does nothing.
 * OnUpdate runs the action when it is due and reports the end, but leaves the buff active, so it
 * is up to the caller to call SetInActive. ReserveInActive makes the next OnUpdate report the end,
 * whatever time is left.
 */
using System;

namespace K.Logic;

/// <summary>
/// An ability that lasts on a unit. <see cref="UnitBuffController"/> uses the object again for later buffs of the same ability group.
/// </summary>
public class BuffState
{
    public enum LifeType
    {
        /// <summary>
        /// Ends when the duration runs out. A duration that is 0 or less from the start never runs
        /// out.
        /// </summary>
        Time = 1,
        /// <summary>
        /// The duration is not counted down, so only ReserveInActive or SetInActive ends the buff.
        /// </summary>
        Until_Die = 2,
    }

    /// <summary>Tick interval for actions that run in every update.</summary>
    public const float EveryUpdate = -1f;

    private readonly AbilityParameter abilParams = new();
    private readonly AbilityParameter endedParams = new();

    [SameEverywhere]
    private float duration;
    private AbilityProperty abilProp = null!;
    private Unit? attackerUnit;
    private int skillID;
    private LifeType lifeType = LifeType.Time;

    [SameEverywhere]
    private bool isActive;
    private bool isReservedInActive;
    private Action<BuffState>? tickAction;
    private float originTickSec;

    [SameEverywhere]
    private float curTickSec;

    public float RemainTime => duration;
    public AbilityProperty AbilityProp => abilProp;

    [SameEverywhere]
    public enumAbility AbilityType => abilProp.ABILITY_TYPE;
    public enumAbilityBuffType AbilityBuffType => abilProp.ABILITY_BUFFTYPE;
    public AbilityParameter Params => abilParams;
    public int Param1 => abilParams.value1;
    public int Param2 => abilParams.value2;
    public int Param3 => abilParams.value3;
    public int Param4 => abilParams.value4;
    public Unit? AttackerUnit => attackerUnit;
    public int ParentSkillID => skillID;
    public LifeType Life => lifeType;
    public bool IsActive => isActive;
    public bool IsReservedInActive => isReservedInActive;

    /// <summary><c>Value1</c> to <c>Value4</c> mean something else for each ability, for example what is left of a barrier.</summary>
    [SameEverywhere]
    public float Value1 { get; private set; }

    [SameEverywhere]
    public float Value2 { get; private set; }

    [SameEverywhere]
    public float Value3 { get; private set; }

    [SameEverywhere]
    public float Value4 { get; private set; }

    /// <summary>
    /// Prepares the object for a new buff. Values and parameters can be those of an earlier buff until the caller sets them.
    /// </summary>
    public void Init(int skillID, AbilityProperty row, LifeType lifeType)
    {
        this.skillID = skillID;
        this.lifeType = lifeType;
        abilProp = row;
        // Without this, the action of an earlier buff would go on. It also means that
        // SetTickAction must be called after Init.
        ClearTickAction();
    }

    /// <summary>
    /// The copy is shallow: it has its own timers and values, but shares both parameter objects, so
    /// SetParams on one shows in the other.
    /// </summary>
    public virtual BuffState Clone() => (BuffState)MemberwiseClone();

    /// <summary>Returns true if the buff ends now.</summary>
    public virtual bool OnUpdate(Unit unit, float deltaTime)
    {
        if (!isActive)
            return false;
        // The action comes before the check for the end, so a tick that is due in the last update
        // still runs, and an action that calls ReserveInActive ends the buff in this same update.
        if (tickAction != null && (originTickSec > 0f || originTickSec == EveryUpdate))
        {
            curTickSec -= deltaTime;
            if (curTickSec <= 0f)
            {
                // Time below zero is dropped. With a tick of 0.5 s and updates of 0.2 s, the
                // action runs in every third update, thus every 0.6 s. EveryUpdate leaves -1 here,
                // which is due again at once.
                curTickSec = originTickSec;
                tickAction(this);
            }
        }
        return isReservedInActive || IsTimeOver(deltaTime);
    }

    public virtual void SetInActive()
    {
        isActive = false;
        isReservedInActive = false;
        duration = 0f;
        attackerUnit = null;
    }

    public virtual void ReserveInActive()
    {
        // The flag is needed because a duration of 0 alone would count as unlimited in IsTimeOver.
        isReservedInActive = true;
        duration = 0f;
    }

    public void SetActive(float seconds)
    {
        duration = seconds;
        isActive = true;
        // Starting the buff again cancels an end that was reserved but not yet reported.
        isReservedInActive = false;
    }

    public void SetValue1(float value) => Value1 = value;

    public void SetValue2(float value) => Value2 = value;

    public void SetValue3(float value) => Value3 = value;

    public void SetValue4(float value) => Value4 = value;

    public void CopyValues(BuffState other)
    {
        Value1 = other.Value1;
        Value2 = other.Value2;
        Value3 = other.Value3;
        Value4 = other.Value4;
    }

    public void IncreaseValue2() => Value2 += 1f;

    /// <summary>
    /// Copies into the buff's own object, so the caller can use its object again.
    /// </summary>
    public void SetParams(AbilityParameter p) => abilParams.CopyFrom(p);

    public void SetAttackerUnit(Unit? attacker) => attackerUnit = attacker;

    public void SetTickAction(float tickSec, bool nowTickAction, Action<BuffState> action)
    {
        // An interval of 0 or of another negative number is logged, and an action set earlier is
        // dropped too.
        if (tickSec != EveryUpdate && tickSec <= 0f)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] Buff Tick time error. id={0}. type={1}", abilProp.ABILITY_ID, AbilityType);
            ClearTickAction();
            return;
        }
        originTickSec = tickSec;
        // Starting at 0 makes the action due in the next update, even if it also runs right now
        // through nowTickAction.
        curTickSec = 0f;
        tickAction = action;
        if (nowTickAction)
            action(this);
    }

    public void ClearTickAction()
    {
        tickAction = null;
        originTickSec = 0f;
        curTickSec = 0f;
    }

    /// <summary>The parameters for the notification that the buff has ended. Their duration is 0.</summary>
    internal AbilityParameter GetEndedParams()
    {
        // Works on a second object, so that Params keeps its duration. The next call overwrites
        // the result.
        endedParams.CopyFrom(abilParams);
        endedParams.abilityID = abilProp.ABILITY_ID;
        endedParams.duration = 0;
        return endedParams;
    }

    protected bool IsTimeOver(float deltaTime)
    {
        // True only in the update in which the time reaches 0. With 0.5 s left and updates of 0.25
        // s that is the second one, and later calls return false because the duration is no longer
        // above 0.
        if (lifeType != LifeType.Time || !(duration > 0f))
            return false;
        duration -= deltaTime;
        return duration <= 0f;
    }
}
