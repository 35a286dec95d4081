/*
 * Flies a unit along a parabola to a point on the line between attacker and victim. ClacInit finds
 * that point and the flight time. IsCanPull uses it to test whether a pull is possible, and OnInit
 * to store the values for the flight. BeginState turns them into a starting velocity and a
 * gravity, from which DoingState computes each position directly from the elapsed time. OnInit
 * therefore has to run before each BeginState, which overwrites pullTotalTime.
 */
using System;

namespace K.Logic;

/// <summary>The unit is pulled through the air to a position in front of the attacker.</summary>
public sealed class UnitState_Pull : UnitFsmStateBase
{
    private IUnitActor? attackerActor;
    private string startNode = "";
    private Vector3 startPos;

    /// <summary>Velocity at the start of the flight, despite the name.</summary>
    private Vector3 peakPos;
    private Vector3 destPos;
    private float heightLimit;
    private float gravity = 9.8f;
    private float pullTotalTime = 1f;
    private Action? endAction;

    public override enumUnitState stateEnum => enumUnitState.Pull;

    public static bool IsCanPull(Unit attacker, Unit victom, float atkToDest_NodeCount, float moveNodePerSec)
    {
        // Rejects a victim that is already at the destination, too: the time is then 0, or NaN if
        // the speed is also 0.
        ClacInit(attacker, victom, atkToDest_NodeCount, moveNodePerSec, out _, out float time);
        // With a speed of 0 the flight would never end.
        return time > 0f && float.IsFinite(time);
    }

    public static void ClacInit(
        Unit attacker,
        Unit victom,
        float atkToDest_NodeCount,
        float moveNodePerSec,
        out Vector3 destPos,
        out float pullTotalTime
    )
    {
        NodeContainor nodes = attacker.GameMain_.NodeContainor_;
        float nodeSize = nodes.nodeSize;
        Vector3 from = attacker.Position;
        Vector3 direction = Vector3.Normalize(victom.Position - from);
        // The distance counts from the attacker, in nodes: with a node size of 0.5 and a count of
        // 2, the victim ends 1 unit in front of it. If the map has nodes, the position of a node
        // found within that radius replaces the point.
        destPos = from + nodeSize * atkToDest_NodeCount * direction;
        float radius = Vector3.Magnitude(from - destPos);
        if (nodes.mapNode != null && nodes.FindClosestNode_withInRadius_n_CloseNode(victom.Position, from, radius) is { } node)
            destPos = node.position;
        pullTotalTime = Vector3.Magnitude(victom.Position - destPos) / (nodeSize * moveNodePerSec);
    }

    public void OnInit(Unit attacker, Unit victom, string startNode, float atkToDest_NodeCount, float moveNodePerSec, float heightLimit)
    {
        attackerActor = attacker.View;
        endAction = null;
        startPos = victom.Position;
        this.heightLimit = heightLimit;
        this.startNode = startNode;
        ClacInit(attacker, victom, atkToDest_NodeCount, moveNodePerSec, out destPos, out pullTotalTime);
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        attackerActor?.AttachLineRenderer(startNode, unit, "", 1f, out endAction, Vector3.zero, Vector3.zero, false, false);
        unit.SetEnableRVO(false);

        float halfTime = pullTotalTime * 0.5f;
        // Chosen so that the unit rises exactly heightLimit in half the time. For 1 second and a
        // height of 2, gravity is 4 / 0.25 = 16 and riseSpeed is 8, which reaches 2 after 0.5
        // seconds.
        gravity = 2f * heightLimit / (halfTime * halfTime);
        float riseSpeed = MathF.Sqrt(heightLimit * 2f * gravity);
        // With a height of 0 gravity is 0, too, and FlightTime would divide by it. The unit then
        // keeps its height and the time from OnInit.
        if (heightLimit > 0f)
            pullTotalTime = FlightTime(riseSpeed, destPos.y - startPos.y);
        // Uses the corrected time, so that the unit reaches destPos horizontally just when the
        // flight ends.
        peakPos = new Vector3((destPos.x - startPos.x) / pullTotalTime, riseSpeed, (destPos.z - startPos.z) / pullTotalTime);

        unit.AniCtrl.SetAnimationPause(true);
    }

    /// <summary>
    /// Returns when the unit comes down to the destination's height. With gravity 16 and riseSpeed
    /// 8, level ground gives 1 second and a destination 1.5 higher gives 0.75. If the destination
    /// is above the peak, the discriminant is clamped to 0 and the result is the time of the peak.
    /// </summary>
    private float FlightTime(float riseSpeed, float heightDifference)
    {
        // The larger solution of: gravity * t * t + linear * t + 2 * heightDifference = 0.
        float linear = -2f * riseSpeed;
        float discriminant = linear * linear - 4f * gravity * (2f * heightDifference);
        return (MathF.Sqrt(Math.Max(0f, discriminant)) + 2f * riseSpeed) / (2f * gravity);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        float time = stateDoingTime;
        if (pullTotalTime <= time)
        {
            Arrive(unit);
            // A state that has already been requested must not be replaced by the default one.
            if (unit.Fsm.NewState == null)
                unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
            return;
        }
        float height = startPos.y + time * peakPos.y + time * (time * (gravity * -0.5f));
        unit.RequestSetPosition(new Vector3(startPos.x + time * peakPos.x, Math.Max(0f, height), startPos.z + time * peakPos.z), false);
    }

    /// <summary>
    /// Runs at the end of the flight and again in EndState, which also covers a flight that another
    /// state cuts short. A frozen unit's animation has to stay paused.
    /// </summary>
    private static void Arrive(Unit unit)
    {
        unit.AniCtrl.SetAnimationPause(unit.BuffCtrl.IsActiveBuff(enumAbility.FREEZE));
        unit.Land();
        unit.SetEnableRVO(true);
    }

    public override void EndState(Unit unit)
    {
        Arrive(unit);
        if (attackerActor?.GetUnit() is { IsDestroyed: false })
            endAction?.Invoke();
        // The object is used again, so the action must not be left for a later pull.
        endAction = null;
    }
}
