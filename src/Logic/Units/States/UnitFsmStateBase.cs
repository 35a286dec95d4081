namespace K.Logic;

/// <summary>
/// What a unit does. Every unit owns one object of each state it can be in and enters it again and again: fields keep their
/// values between visits unless <see cref="BeginState"/> or the state's initialiser sets them. An override of
/// <see cref="BeginState"/> or <see cref="DoingState"/> calls the base first and never changes the state directly, only by request.
/// </summary>
public abstract class UnitFsmStateBase
{
    [SameEverywhere]
    protected float stateDoingTime;
    protected int stateDoingFrame;

    /// <summary>Seconds since the state began.</summary>
    public float StateDoingTime => stateDoingTime;

    public int StateDoingFrame => stateDoingFrame;

    [SameEverywhere]
    public virtual enumUnitState stateEnum => enumUnitState.None;

    /// <summary>The state walks the unit.</summary>
    public virtual bool isDoingMove => false;

    /// <summary>The unit may turn its weapon to the target.</summary>
    public virtual bool isMuzzleRotate => false;

    /// <summary>The unit may turn its body.</summary>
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

    /// <summary>The state was to begin, and another request took its place.</summary>
    public virtual void OnReserveCanceled(Unit unit) { }

    /// <summary>The unit's action has one frame left.</summary>
    public virtual void OnCurrentActionWillEnd(Unit unit) { }
}
