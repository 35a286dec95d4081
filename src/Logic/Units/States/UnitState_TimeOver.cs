namespace K.Logic;

/// <summary>
/// Plays the animation `timeover` of a tower or building when the match has ended because its time was over. Without this animation the
/// unit plays its idle animation.
/// </summary>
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
            onNextFrameWillEnd: null,
            onEnded: () => delegateAnimationEnd?.Invoke(unit),
            blend: true
        );
    }
}
