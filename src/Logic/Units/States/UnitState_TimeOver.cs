namespace K.Logic;

/// <summary>Shows the end of a tower or building when the match was decided because its time was over.</summary>
public sealed class UnitState_TimeOver : UnitFsmStateBase
{
    private UnitManager.UnitDelegate? delegateAnimationEnd;

    public override enumUnitState stateEnum => enumUnitState.TimeOver;

    public void SetAnimationEndCallback(UnitManager.UnitDelegate? callback) => delegateAnimationEnd = callback;

    public static bool HasTimeOverAnimation(Unit unit) => unit.AniCtrl.HasAction(Extension_Ani.aniTimeOver);

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.AniCtrl.PlayAction(
            HasTimeOverAnimation(unit) ? enumUnitAni.timeover : enumUnitAni.Idle,
            null,
            () => delegateAnimationEnd?.Invoke(unit),
            true
        );
    }
}
