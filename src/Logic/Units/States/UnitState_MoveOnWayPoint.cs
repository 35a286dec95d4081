/*
 * Moves a unit forward while two frame counters spread the costly work over time. BeginState drops
 * the old target, requests a path and starts the walk. DoingState then either searches for a
 * target or, in the frames between, counts towards a check of the path's direction. EndState
 * discards the path and the destination set by an ability.
 */
namespace K.Logic;

/// <summary>
/// The unit walks along its team's route, or to the place to which an ability sends it, and searches for targets on the way.
/// </summary>
public sealed class UnitState_MoveOnWayPoint : UnitFsmStateBase
{
    private const int SearchInterval = 5;
    private const int PathCheckInterval = 10;
    private const float MaxAngleOffForward = 60f;

    private int findTargetFrame;
    private int checkPath;

    public override enumUnitState stateEnum => enumUnitState.Default;
    public override bool isDoingMove => true;
    public override bool isMuzzleRotate => true;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        // Starts at the limit so that the first DoingState searches at once. Later searches come
        // every 5 updates.
        findTargetFrame = SearchInterval;
        checkPath = 0;
        unit.ClearTarget();
        unit.RePathFinding();
        unit.AniCtrl.PlayAction(enumUnitAni.Walk, null, null, true);
        unit.StartMove();
        FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        findTargetFrame++;
        if (findTargetFrame >= SearchInterval)
        {
            FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
            findTargetFrame = 0;
            return;
        }

        // Updates that search return earlier and don't count here. The first check therefore comes
        // in update 13, not 10, as updates 1, 6 and 11 search.
        checkPath++;
        if (checkPath < PathCheckInterval)
            return;
        checkPath = 0;
        if (IsWalkingAstray(unit))
            unit.RePathFinding();
    }

    /// <summary>
    /// Compares the way to the next path point with the team's direction, for a confused unit that
    /// of AllyTeamWithConfuse. A point straight to the side is 90 degrees off and counts as astray,
    /// one at 45 degrees doesn't. While a path is being searched there is nothing to judge.
    /// </summary>
    private static bool IsWalkingAstray(Unit unit)
    {
        if (!unit.HasMoveAgent || unit.IsFindingPath() || !unit.GetCurrentPathPosition(out Vector3 next))
            return false;
        Vector3 toNext = next - unit.Position;
        return !toNext.isZero
            && Vector3.Angle180(UtilExtension.TeamDir(unit.AllyTeamWithConfuse), Vector3.Normalize(toNext)) >= MaxAngleOffForward;
    }

    public override void EndState(Unit unit)
    {
        unit.ClearMoveTargetPosBuff();
        unit.ResetPathFinding();
    }
}
