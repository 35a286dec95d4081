namespace K.Logic;

public sealed class UnitState_Leap : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.Leap;
}
