namespace K.Logic;

/// <summary>
/// A state of a unit. Each unit has one object for each of its states and uses it again each time. So fields keep their values until
/// <see cref="BeginState"/> or an Init method sets them. Overrides of <see cref="BeginState"/> and <see cref="DoingState"/> call the base
/// method first. They change the state only with <see cref="UnitFSM.TransitionState(enumUnitState, bool)"/>.
/// </summary>
public abstract class UnitFsmStateBase
{
    [SameEverywhere]
    protected float stateDoingTime;
    protected int stateDoingFrame;

    /// <summary>
    /// Seconds for which the state has been updated since it began. If a stunned unit is stunned again, the time starts again at 0.
    /// </summary>
    public float StateDoingTime => stateDoingTime;

    public int StateDoingFrame => stateDoingFrame;

    [SameEverywhere]
    public virtual enumUnitState stateEnum => enumUnitState.None;

    /// <summary>Whether the unit walks in this state.</summary>
    public virtual bool isDoingMove => false;

    /// <summary>Whether the unit may turn its weapon to the target.</summary>
    public virtual bool isMuzzleRotate => false;

    /// <summary>Whether the unit may play its turning animation.</summary>
    public virtual bool isMotionRotate => false;

    public virtual void BeginState(Unit unit)
    {
        stateDoingTime = 0f;
        stateDoingFrame = 0;
        Watchers.Tell(unit.GameMain_.Trigger_.UnitEvent_.onChangeState, stateEnum, unit);
    }

    public virtual void DoingState(Unit unit, float deltaTime)
    {
        stateDoingFrame++;
        stateDoingTime += deltaTime;
    }

    public virtual void EndState(Unit unit) { }

    /// <summary>Called when the state was requested, but another request has replaced it before it began.</summary>
    public virtual void OnReserveCanceled(Unit unit) { }

    /// <summary>Called when the unit's current action has one frame left.</summary>
    public virtual void OnCurrentActionWillEnd(Unit unit) { }
}
