/*
 * Moves a unit while a move or jump signal of its action runs. OnSignal records the start,
 * duration and destination, or stops the move at the end frame, and OnUpdate then advances curTime
 * and requests a new position. Straight moves add a step to the current position, while jumps
 * interpolate between the start and the destination. A single move can run at a time, and
 * moveSignal is null when there is none. Init must come first, because it sets the unit that the
 * rest works on.
 */
using System;

namespace K.Logic;

/// <summary>Carries out the moves and jumps of a unit's actions.</summary>
public sealed class SignalMoveController
{
    private Unit unit = null!;
    private SignalCustom? moveSignal;
    private float height;
    /// <summary>
    /// Set once CalcDestination has run for the current signal. Until then, destPosition and
    /// lastTargetPosition can still hold values of an earlier move.
    /// </summary>
    private bool initDestPos;
    private Vector3 destPosition;
    private Vector3 startPosition;
    private Vector3 lastTargetPosition;
    private Vector3 moveDir;
    private float duration;
    private float curTime;
    private float moveSpeed;

    public bool IsMoving => moveSignal != null;

    public void Init(Unit unit)
    {
        this.unit = unit;
        moveSignal = null;
    }

    public void OnSignal(SignalCustom sig, bool isPlay)
    {
        initDestPos = false;
        if (!isPlay)
        {
            OnMoveStop();
            return;
        }

        unit.StopMove();
        // The signal, duration and start position must be set before the switch, because the
        // destination depends on param1 and startPosition, and the speed on duration.
        moveSignal = sig;
        curTime = 0f;
        duration = sig.GetDurationTime();
        startPosition = unit.Position;

        switch (sig.customType)
        {
            case enumSignalCustomType.MoveToTarget:
                // Without a target this can end the move at once. The speed computed next then has
                // no effect, because OnUpdate returns when moveSignal is null.
                UpdateTargetPosition(true);
                BeginStraightMove(Vector3.Magnitude(destPosition - startPosition));
                break;
            case enumSignalCustomType.MoveToForward:
                destPosition = startPosition + unit.ActorTransform.Forward * sig.param1;
                BeginStraightMove(sig.param1);
                break;
            case enumSignalCustomType.JumpToTarget:
                // Must come before UpdateTargetPosition, which may call OnMoveStop. In the reverse
                // order, RVO would be switched off after the stop had switched it on.
                BeginJump(sig);
                UpdateTargetPosition(true);
                break;
            case enumSignalCustomType.JumpToForward:
                BeginJump(sig);
                destPosition = startPosition + unit.ActorTransform.Forward * sig.param1;
                if (unit.IsGroundMoveType())
                    SnapDestinationToNode();
                break;
        }
    }

    private void BeginStraightMove(float distance)
    {
        moveDir = Vector3.Normalize(destPosition - startPosition);
        // A distance of 6 in 1.5 seconds gives a speed of 4. A duration of 0 throws nothing, and
        // OnUpdate returns before it uses the result.
        moveSpeed = distance / duration;
    }

    private void BeginJump(SignalCustom sig)
    {
        unit.ClearCanNotMoveUnitTakingPathNode();
        unit.SetEnableRVO(false);
        height = sig.param2;
    }

    private bool SnapDestinationToNode()
    {
        // If no node is found, destPosition keeps the computed point.
        if (unit.GameMain_.NodeContainor_.FindClosestNode_Around(destPosition, unit) is not { } node)
            return false;
        destPosition = node.position;
        return true;
    }

    public void UpdateTargetPosition(bool checkWalkable)
    {
        // A present target sets the destination. Without one, its last known position serves if
        // the move has to be finished. Otherwise the move stops only if it has no destination yet,
        // and one that has goes on towards it.
        if (unit.HasTarget())
        {
            Vector3 target = unit.targetCtrl.Position_;
            CalcDestination(checkWalkable, target);
            lastTargetPosition = target;
        }
        else if (IsDoFullyProcessMoveSignalWhenTargetLostOrChanged())
        {
            if (!initDestPos && unit.Fsm.CurState is UnitState_UseSkill useSkill)
                lastTargetPosition = useSkill.GetOriginalSkillTargetLastPosWhenSkillStart();
            CalcDestination(checkWalkable, lastTargetPosition);
        }
        else if (!initDestPos)
        {
            OnMoveStop();
        }
    }

    public void CalcDestination(bool checkWalkable, Vector3 targetPosition)
    {
        // The destination lies on the line from the target to the start, param1 plus the radius
        // away from the target. With the start at x = 0, the target at x = 10, param1 = 1 and a
        // radius of 0.5, it is x = 8.5.
        float distance = (moveSignal?.param1 ?? 0f) + unit.targetCtrl.Radius;
        destPosition = targetPosition + Vector3.Normalize(startPosition - targetPosition) * distance;
        // A missing node is only logged, and the move still uses the computed point.
        if (checkWalkable && !SnapDestinationToNode())
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "SignalMoveContrl UpdateTargetPosition({0}) destNode is null. destPosition({1}) unit({2})",
                checkWalkable,
                destPosition,
                unit.EntityId
            );
        }
        initDestPos = true;
    }

    public void OnUpdate(float deltaTime)
    {
        if (moveSignal == null || duration <= 0f)
            return;

        // The scaled step drives both the clock and the distance, so at speed 2 a straight move
        // takes half the time at twice the pace.
        float step = unit.AniCtrl.SignalController_.GetSpeedWithActionSpeed() * deltaTime;
        curTime += step;
        switch (moveSignal.customType)
        {
            case enumSignalCustomType.MoveToTarget:
            case enumSignalCustomType.MoveToForward:
                UpdateMove(step);
                break;
            case enumSignalCustomType.JumpToTarget:
            case enumSignalCustomType.JumpToForward:
                UpdateJump();
                break;
        }
    }

    /// <summary>
    /// Moves the unit in the direction that was set at the start, even if the target has moved. The destination, which
    /// <see cref="UpdateTargetPosition"/> keeps up to date, matters only at the start of a straight move.
    /// </summary>
    public void UpdateMove(float deltaTime)
    {
        if (moveSignal?.customType == enumSignalCustomType.MoveToTarget)
            UpdateTargetPosition(true);

        if (duration <= curTime)
            OnMoveStop();
        else
            unit.RequestSetPosition(unit.Position + moveDir * moveSpeed * deltaTime, true);
    }

    public void UpdateJump()
    {
        if (moveSignal?.customType == enumSignalCustomType.JumpToTarget)
            UpdateTargetPosition(true);

        float progress = 1f;
        float rise = 0f;
        if (duration > 0f)
        {
            progress = Math.Clamp(curTime / duration, 0f, 1f);
            // Rises from 0 to 1 in the first half and falls back in the second. With a duration of
            // 1, a curTime of 0.25 gives 0.5, and 0.75 gives 1.5, which becomes 0.5.
            rise = Math.Clamp(curTime / (duration * 0.5f), 0f, 2f);
            if (rise >= 1f)
                rise = 2f - rise;
        }
        if (progress >= 1f)
        {
            OnMoveStop();
            return;
        }

        Vector3 position = Vector3.Lerp(startPosition, destPosition, progress);
        // Replaces the interpolated y, so the height counts from 0 and not from the start or the
        // destination.
        position.y = height * rise;
        unit.RequestSetPosition(position, false);
    }

    public void OnMoveStop()
    {
        // Read before moveSignal is cleared, because only a jump needs Land. If the clock has
        // already finished the move, the end frame calls this method again, and then Land is not
        // repeated.
        bool isInAir = moveSignal is { customType: enumSignalCustomType.JumpToTarget or enumSignalCustomType.JumpToForward };
        moveSignal = null;
        unit.SetEnableRVO(true);
        if (isInAir)
            unit.Land();
        if (!unit.canMoveUnit)
            unit.TakePlaceNodeByCanNotMoveUnit();
    }

    /// <summary>Whether the unit still has to finish the move of its skill, even if its target is gone or has changed.</summary>
    public bool IsDoFullyProcessMoveSignalWhenTargetLostOrChanged()
    {
        SignalController? player = unit?.AniCtrl?.SignalController_;
        if (player?.CurrentTrack is not { } track)
            return false;
        // While a move runs, IsMoving is true, so the answer depends only on
        // HasMoveSignalToFullyProcess.
        return (IsMoving || track.IsMoveSignalPrevFrame(player._CurrentFrameCount)) && track.HasMoveSignalToFullyProcess();
    }
}
