namespace K.Logic;

/// <summary>No ability requests this state at present.</summary>
public sealed class UnitState_Leap : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.Leap;
}
