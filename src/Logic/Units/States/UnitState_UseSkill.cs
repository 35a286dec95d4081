/*
 * Plays the motion of the skill in use and holds the unit in this state until the skill is done.
 * The skill must already be set in SkillCtrl when BeginState runs, or no motion starts. In each
 * update DoingState first handles the marked squares, then asks IsStillProcessed whether to wait,
 * and otherwise looks for the next skill or leaves for another state. The remembered target and
 * the skill noted by IsStillProcessed carry over between updates and decide whether a skill must
 * be ended early.
 */
namespace K.Logic;

/// <summary>
/// The unit uses a skill. A ground unit that can move and fights from a distance marks the squares under it when it has stood still for a
/// moment. Units that are not heavier then prefer to walk around it.
/// </summary>
public sealed class UnitState_UseSkill : UnitFsmStateBase
{
    private const int StandStillFrames = 15;

    private bool bNeedUpdateTakeNode;
    private int lastUpdateTakeNodeCheckFrameCount;
    private bool bNowTakingNode;
    private Vector3 lastCheckTakeNodePos;
    private Entity? originalSkillTarget;
    /// <summary>
    /// Set by IsStillProcessed while a move signal must run to its end even though the target may
    /// be lost. DoingState reads it in a later update, when the signal no longer holds the unit
    /// here.
    /// </summary>
    private UnitSkill? needCurrentEndSkillWhenMoveSingalTargetLostOrChanged;
    private Vector3 originalSkillTargetLastPos;

    public override enumUnitState stateEnum => enumUnitState.UseSkill;

    /// <summary>
    /// The position follows the original target while signalMoveCtrl exists, so it isn't fixed at
    /// the start of the skill. Once the target is lost or replaced, the last known position stays.
    /// </summary>
    public Vector3 GetOriginalSkillTargetLastPosWhenSkillStart() => originalSkillTargetLastPos;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.StopMove();
        if (unit.SkillCtrl.CurrentUsingSkill is { } skill)
        {
            lastUpdateTakeNodeCheckFrameCount = unit.GameMain_.Simulator_.CurrentFrameCount;
            // Only a skill whose range exceeds the configured minimum lets the unit mark squares.
            bNeedUpdateTakeNode = unit.canMoveUnit && unit.IsGroundMoveType() && MinTakeNodeRange < skill.skillProp.ATTACK_RANGE;
            // If the motion is already the current track, it isn't started again, and PlayMotion
            // doesn't register the sub skill either.
            if (!unit.AniCtrl.SignalController_.isCurrentTrack(skill.skillProp.MOTION_ID))
                PlayMotion(unit, skill);
        }
        originalSkillTarget = unit.targetCtrl.Target_;
        needCurrentEndSkillWhenMoveSingalTargetLostOrChanged = null;
    }

    private static float MinTakeNodeRange => DB.Instance.ConfigData.TAKE_NODE_BY_MASS_MIN_ATTACK_RANGE;

    private static void PlayMotion(Unit unit, UnitSkill skill)
    {
        unit.AniCtrl.PlayActionWithAniName(
            skill.skillProp.MOTION_ID,
            enumUnitAniCategory.Skill,
            onNextFrameWillEnd: null,
            onEnded: () =>
            {
                // The index is read when the motion ends, not when it starts, so it belongs to the
                // skill in use at that moment.
                unit.OnEndedUseSkill(unit.SkillCtrl.CurrentUsingSkillIdx, 0, true);
                unit.OnEndCurrentSkill?.Invoke();
            },
            blend: true
        );
        unit.RegisterSubSkill(skill);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (unit.IsDead)
            return;
        UpdateTakeNodeByMass(unit);
        if (IsStillProcessed(unit))
            return;

        UnitSkill? toEnd = needCurrentEndSkillWhenMoveSingalTargetLostOrChanged;
        // The noted skill is ended only if it is still the current one and the target has changed.
        // A skill begun on one target and now facing another is ended; with the same target it is
        // not.
        if (
            toEnd != null
            && toEnd == unit.SkillCtrl.CurrentUsingSkill
            && (!unit.HasTarget() || unit.targetCtrl.Target_ != originalSkillTarget)
        )
            toEnd.OnEndSkill(unit, true);

        if (FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.Default))
        {
            // No transition is requested on this path, so the memory of the target is renewed here
            // in the way BeginState does it.
            originalSkillTarget = unit.targetCtrl.Target_;
            needCurrentEndSkillWhenMoveSingalTargetLostOrChanged = null;
            return;
        }
        bool isWaiting = unit.canMoveUnit && unit.SkillCtrl.IsWaitWhileSkillCoolTime();
        unit.Fsm.TransitionState(isWaiting ? enumUnitState.WaitSkillCoolTime : enumUnitState.Default, false);
    }

    private bool IsStillProcessed(Unit unit)
    {
        if (!unit.IsUsingSkill())
            return false;
        if (unit.SkillCtrl.CurrentUsingSkill is not { } skill)
            return true;

        if (unit.signalMoveCtrl is { } move)
        {
            if (originalSkillTarget != null && originalSkillTarget == unit.targetCtrl.Target_)
                originalSkillTargetLastPos = originalSkillTarget.Position;
            if (move.IsDoFullyProcessMoveSignalWhenTargetLostOrChanged())
            {
                needCurrentEndSkillWhenMoveSingalTargetLostOrChanged = skill;
                return true;
            }
        }
        // A skill that needs a target can be given up only before its signal has arrived. With no
        // signal yet and a unit target that can't be hit, the result is false and DoingState moves
        // on.
        return !skill.NeedTarget || skill.isRecvSkillSignal || unit.IsNotUnitTarget_OR_UnitTargetCanBeHit();
    }

    /// <summary>
    /// A movement frees the squares and restarts the count. If the unit last moved in frame 100,
    /// frame 115 is still too early, because 15 is not greater than 15, and the squares are taken
    /// from frame 116 on, provided the target is far enough away.
    /// </summary>
    private void UpdateTakeNodeByMass(Unit unit)
    {
        if (!bNeedUpdateTakeNode)
            return;

        int now = unit.GameMain_.Simulator_.CurrentFrameCount;
        bool hasMoved = unit.Position != lastCheckTakeNodePos;
        lastCheckTakeNodePos = unit.Position;
        if (hasMoved)
        {
            unit.ClearPathNodeByMassWhenSkillUsing();
            bNowTakingNode = false;
            lastUpdateTakeNodeCheckFrameCount = now;
        }
        else if (!bNowTakingNode && now - lastUpdateTakeNodeCheckFrameCount > StandStillFrames && IsTargetFar(unit))
        {
            unit.TakePathNodeByMassWhenSkillUsing();
            bNowTakingNode = true;
        }
    }

    private static bool IsTargetFar(Unit unit)
    {
        float minRange = MinTakeNodeRange;
        // Squared lengths are compared, which saves a root: a minimum of 5 demands more than 25.
        // Without a unit as target the result is false.
        return unit.targetCtrl.TargetUnit_ is { } target && (target.Position - unit.Position).sqrMagnitude > minRange * minRange;
    }

    public override void EndState(Unit unit)
    {
        unit.View?.OnSignal_Clear_LineRenderer();
        ClearTakeNodeByMass(unit);
    }

    /// <summary>
    /// Also switches marking off, so no squares are taken again until BeginState has decided anew.
    /// </summary>
    public void ClearTakeNodeByMass(Unit unit)
    {
        unit.ClearPathNodeByMassWhenSkillUsing();
        lastCheckTakeNodePos = Vector3.zero;
        bNeedUpdateTakeNode = false;
        bNowTakingNode = false;
        lastUpdateTakeNodeCheckFrameCount = 0;
    }
}
