namespace K.Logic;

/// <summary>Unused: no ability requests this state at present, not even <see cref="enumAbility.LEAP"/>.</summary>
public sealed class UnitState_Leap : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.Leap;
}
