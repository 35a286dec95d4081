namespace K.Logic;

/// <summary>The unit walks to its target. Within range it stands still until it can use a skill.</summary>
public sealed class UnitState_MoveToTarget : UnitFsmStateBase
{
    private const int SearchInterval = 5;

    /// <summary>The frames for which a unit follows a taunting unit that it can't attack.</summary>
    private const int LongestVisit = 20 * GameConfig.FramesPerSecond;

    /// <summary>The gap that such a unit leaves to the taunting one.</summary>
    private const float VisitDistance = 0.5f;

    private int findTargetFrame;
    private int targetEntityId = -1;
    private Vector3 moveToTargetPos;
    private bool isStopMove;

    /// <summary>The frames for which the unit has followed a target that it can't attack. -1 if it can attack its target.</summary>
    private int visitFrames = -1;

    public override enumUnitState stateEnum => enumUnitState.MoveToTarget;
    public override bool isDoingMove => !isStopMove;
    public override bool isMuzzleRotate => true;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        targetEntityId = -1;
        if (unit.HasTarget())
            Walk(unit);
        else
            unit.Fsm.TransitionState(enumUnitState.Default, false);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (!unit.HasTarget())
        {
            unit.Fsm.TransitionState(enumUnitState.Default, false);
            return;
        }
        if (TryWalkForAbility(unit))
            return;
        if (visitFrames >= 0 && targetEntityId == unit.TargetEntityId && TryEndVisit(unit))
            return;

        bool isInSight = unit.IsTargetInSight();
        if (!isInSight && (unit.IsTargetStateMoving() || HasTargetMovedAway(unit)))
        {
            if (!FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default))
                unit.Fsm.TransitionState(enumUnitState.Default, false);
            return;
        }

        if (isInSight && !unit.IsTargetInSkillRange())
        {
            findTargetFrame++;
            if (findTargetFrame >= SearchInterval)
            {
                FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
                if (HasTargetMovedAway(unit))
                {
                    if (!unit.targetCtrl.TargetUnit_!.CanBeHit_)
                    {
                        Stand(unit);
                        return;
                    }
                    Walk(unit);
                }
                findTargetFrame = 0;
                // The search may have started a skill. Starting it again would interrupt it and reset its charge.
                if (unit.IsUsingSkill())
                    return;
            }
        }

        int skillIndex = unit.GetAttackableSkillIndex(UnitSkill.Category.Default);
        if (skillIndex != -1)
        {
            Stand(unit);
            unit.UseSkill(skillIndex);
            return;
        }
        if (unit.IsTargetInSkillRange())
        {
            Stand(unit);
            return;
        }
        if (isStopMove || unit.TargetEntityId != targetEntityId)
            Walk(unit);
    }

    /// <summary>
    /// Walks to the target without attacking on the way, if an ability makes the unit do that. Returns false if no such ability is active.
    /// </summary>
    private bool TryWalkForAbility(Unit unit)
    {
        BuffState? toSubject = unit.BuffCtrl.GetActiveFirstBuff(enumAbility.TOSUBJECT_MOVE);
        BuffState? toSummoner = unit.BuffCtrl.GetActiveFirstBuff(enumAbility.TOSUMMONER_MOVE);
        if (toSubject == null && toSummoner == null)
            return false;

        if (targetEntityId != unit.TargetEntityId)
            Walk(unit);
        if (toSubject != null)
            EndAbilityWhenReached(unit, enumAbility.TOSUBJECT_MOVE, toSubject.Param3);
        if (toSummoner != null)
            EndAbilityWhenReached(unit, enumAbility.TOSUMMONER_MOVE, toSummoner.Param1);
        return true;
    }

    /// <summary>
    /// A unit that was taunted comes to the taunting unit even if it can't attack it. It stands there until the taunting unit has left it
    /// alone for some seconds, and then returns to its way. Returns false while the unit is still walking.
    /// </summary>
    private bool TryEndVisit(Unit unit)
    {
        if (unit.BuffCtrl.GetActiveFirstBuff(enumAbility.TAUNT_NEW)?.AttackerUnit == unit.targetCtrl.TargetUnit_)
            visitFrames = 0;
        if (++visitFrames > LongestVisit)
        {
            unit.ClearTarget();
            unit.Fsm.TransitionState(enumUnitState.Default, false);
            return true;
        }
        float reach = VisitDistance + unit.Radius + unit.targetCtrl.Radius;
        if ((unit.Position - unit.targetCtrl.Position_).sqrMagnitude > reach * reach)
            return false;
        Stand(unit);
        if (visitFrames % SearchInterval == 0)
            FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
        return true;
    }

    private static void EndAbilityWhenReached(Unit unit, enumAbility ability, int nodeCount)
    {
        float reach = nodeCount * unit.GameMain_.NodeContainor_.nodeSize + unit.Radius + unit.targetCtrl.Radius;
        if (!unit.IsPathTargetReached && (unit.Position - unit.targetCtrl.Position_).sqrMagnitude >= reach * reach)
            return;
        unit.BuffCtrl.RemoveBuff(ability);
        unit.ClearTarget();
    }

    private bool HasTargetMovedAway(Unit unit)
    {
        TargetController target = unit.targetCtrl;
        return target.TargetUnit_ != null && targetEntityId == target.EntityId_ && target.Position_ != moveToTargetPos;
    }

    private void Walk(Unit unit)
    {
        bool isOnItsWay = !isStopMove && targetEntityId == unit.TargetEntityId;
        if (targetEntityId != unit.TargetEntityId)
            visitFrames = unit.targetCtrl.TargetUnit_ is { } visited && !unit.SkillCtrl.IsForTarget(visited) ? 0 : -1;
        targetEntityId = unit.TargetEntityId;
        if (unit.targetCtrl.Target_ is { } target)
            moveToTargetPos = target.Position;
        isStopMove = false;
        unit.RePathFinding();
        // Would forget that the unit is stuck. A target that fights often moves a little.
        if (!isOnItsWay)
            unit.StartMove();
        FsmStateCommon.PlayUnlessPlaying(unit, enumUnitAni.Walk);
    }

    private void Stand(Unit unit)
    {
        if (isStopMove)
            return;
        isStopMove = true;
        unit.StopMove();
        unit.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
    }
}
