/*
 * Keeps a unit that doesn't walk in its idle animation and lets it look for a target or a skill,
 * once when the state begins and then at intervals counted in frames. Each update first drops a
 * target that is out of sight, then returns to idle if nothing can be hit, and searches last.
 */
namespace K.Logic;

/// <summary>Towers, buildings and units of the type <see cref="enumUnitType.GIMMICK"/> stand still and attack targets in reach.</summary>
public sealed class UnitState_TowerIdle : UnitFsmStateBase
{
    private const int SearchInterval = 10;

    private int findTargetFrame = SearchInterval;

    public override enumUnitState stateEnum => enumUnitState.Default;
    public override bool isMuzzleRotate => true;
    public override bool isMotionRotate => true;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        findTargetFrame = SearchInterval;
        if (!FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.Default))
            PlayIdle(unit, false);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (!unit.IsTargetInSight())
            unit.ClearTarget();
        if (!unit.HasTarget() || unit.targetCtrl.TargetUnit_ is { CanBeHit_: false })
            PlayIdle(unit, true);
        // The comparison is strict. If the counter rises by 1 per update, the searches fall on
        // frames 11, 22 and 33.
        if (findTargetFrame < stateDoingFrame)
        {
            findTargetFrame = stateDoingFrame + SearchInterval;
            FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.Default);
        }
    }

    public override void OnCurrentActionWillEnd(Unit unit) => PlayIdle(unit, false);

    /// <summary>
    /// Without unlessIdle the idle animation starts anew even while it plays, which is needed when
    /// idle itself is about to end. Turning animations are left to finish.
    /// </summary>
    private static void PlayIdle(Unit unit, bool unlessIdle)
    {
        UnitAnimationController ani = unit.AniCtrl;
        // Checked first, because it is true in nearly every frame.
        if (unlessIdle && ani.IsPlayingAction(enumUnitAni.Idle))
            return;
        if (!ani.IsPlayingAction(enumUnitAni.turn_left) && !ani.IsPlayingAction(enumUnitAni.turn_right))
            ani.PlayAction(enumUnitAni.Idle, null, null, true);
    }
}
