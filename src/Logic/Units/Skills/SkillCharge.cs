/*
 * Runs the charge as a small state machine and plays the signal track that belongs to each state.
 * Init loads the table row and leaves the state at ChargeStop. StartCharge, CancelCharge and a
 * cancelling ability go through Restart, which begins again from zero, and OnUpdate adds time
 * until OnCharged sets Charged. UnitSkill asks IsAttackable before an attack and calls StartCharge
 * when a use ends, so Init must have run by then.
 */
namespace K.Logic;

/// <summary>
/// The charge of a unit. It fills while the unit walks. The skill that needs the charge can be used only when it is full.
/// </summary>
public sealed class SkillCharge
{
    public enum State
    {
        ChargeStop = 0,
        Charging = 1,
        Charged = 2,
    }

    public SkillChargeProperty? chargeProp;

    [SameEverywhere]
    public float chargeTime;

    [SameEverywhere]
    public State state;
    public readonly SignalController signalController = new();

    public bool IsCharged => state == State.Charged;
    /// <summary>
    /// Only Charging holds an attack back. ChargeStop passes, so the skill is not blocked before
    /// the first Restart.
    /// </summary>
    public bool IsAttackable => state is State.ChargeStop or State.Charged;
    public int SkillId => chargeProp?.SKILL_ID ?? 0;

    public void Init(Unit unit, UnitProperty row)
    {
        signalController.Init(LogicMain.SignalTrackMgr.Find(unit.UnitId, row.MODEL), unit.AniCtrl, enumSignalControllerType.ChargeSkill);
        chargeProp = DB.Instance.FindSkillChargeProperty(row.CHARGE_ID);
        chargeTime = 0f;
        state = State.ChargeStop;
        if (chargeProp == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] Not found skill charge data. {0}", row.CHARGE_ID);
    }

    public void StartCharge()
    {
        if (chargeProp != null)
            Restart();
    }

    public void CancelCharge(Unit unit) => Restart();

    public void OnCharged(Unit unit)
    {
        state = State.Charged;
        PlayEffect(State.Charged);
    }

    /// <summary>
    /// Called for each ability that is applied to the unit. Abilities of the groups in CANCEL_ABILITY_GROUP reset the charge.
    /// </summary>
    public void OnApplyAbility(Unit unit, AbilityProperty row)
    {
        if (chargeProp != null && chargeProp.IsCancelAbility(row.ABILITY_GROUP_ID))
            Restart();
    }

    public void OnUpdate(Unit unit, float deltaTime)
    {
        // Comes before the state test, so the tracks are updated even while no charge is being
        // added.
        signalController.OnUpdate(deltaTime);
        if (
            state != State.Charging
            || chargeProp == null
            || unit.Fsm.CurState == null
            || !FsmStateCommon.CanChargingState(unit.Fsm.CurState.stateEnum)
        )
        {
            return;
        }

        // A unit state that doesn't allow charging only pauses the count, because the early return
        // leaves chargeTime as it is. With ChargeTime 2, a chargeTime of 1.5 and a step of 0.5
        // reach exactly 2, which counts as full.
        chargeTime += deltaTime;
        if (chargeProp.ChargeTime <= chargeTime)
            OnCharged(unit);
    }

    /// <summary>
    /// Stops the track of the other state before it selects its own.
    /// </summary>
    public void PlayEffect(State s)
    {
        if (chargeProp == null)
            return;
        switch (s)
        {
            case State.ChargeStop:
                signalController.StopImmediatelyAll(chargeProp.CHARGE_MOTION_ID, true);
                signalController.StopImmediatelyAll(chargeProp.READY_MOTION_ID, true);
                break;
            case State.Charging:
                signalController.StopImmediatelyAll(chargeProp.READY_MOTION_ID, true);
                signalController.SelectTrack(chargeProp.CHARGE_MOTION_ID);
                break;
            case State.Charged:
                signalController.StopImmediatelyAll(chargeProp.CHARGE_MOTION_ID, true);
                signalController.SelectTrack(chargeProp.READY_MOTION_ID);
                break;
        }
    }

    private void Restart()
    {
        chargeTime = 0f;
        state = State.Charging;
        PlayEffect(State.Charging);
    }
}
