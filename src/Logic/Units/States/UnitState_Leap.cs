namespace K.Logic;

public class UnitState_Leap : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.Leap;
}
