using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Connects a unit with its agent in the collision avoidance. It sets the agent's preferred velocity, copies its position to the unit, and
/// reduces its radius for a while if the unit is stuck.
/// </summary>
public sealed class RvoAgent
{
    private const float NeighborMargin = 5f;

    /// <summary>
    /// Factor for the preferred speed. It makes units advance faster while they avoid others. The result is still limited to the walk
    /// speed.
    /// </summary>
    private const double RVOAvoidResultVelocityAmp = 1.5;
    private const int stuckWaitFrameCount = 15;
    private const int safeRadiusKeepFrameCount = 180;
    private const float StuckSpeedRatio = 0.25f;

    /// <summary>A stuck unit also moves to its right, by this share of the distance that it moves forward.</summary>
    private const float SidestepRatio = 0.1f;

    /// <summary>A standing unit is in the way if the gap to it is smaller than this.</summary>
    private const float DetourSight = 0.5f;

    /// <summary>Units that are slower than this count as standing. Those that fight are often pushed a little.</summary>
    private const double StandingSpeed = 0.2;

    /// <summary>
    /// A unit may graze those that it passes, because the collision avoidance keeps them apart. This is a share of the distance at which
    /// both touch.
    /// </summary>
    private const double PassingDistance = 0.9;

    /// <summary>Those who are nearer to the way than this share are in the way.</summary>
    private const double BlockingDistance = 0.85;

    /// <summary>A unit beside another one has passed it.</summary>
    private const double SmallestDistanceAhead = 0.01;

    /// <summary>If a stuck unit can't pass those in its way, it tries again after this pause. Meanwhile the others may have moved.</summary>
    private const int DetourPauseFrames = 60;

    /// <summary>
    /// Cosine of the largest angle by which a stuck unit turns away from its way to pass a building. It turns by at most 90 degrees to pass
    /// other units, because they will make room.
    /// </summary>
    private const float SmallestCosAtBuilding = -0.4f;

    private const float MaxTurnFromDesired = 45f;
    private const float TurnBlend = 0.1f;

    [SameEverywhere]
    private RVO.Agent agent = null!;
    private bool isDestroyed;
    private bool isEnabled = true;

    [SameEverywhere]
    private float currentRVORadius = 0.3f;
    private Unit unit = null!;

    /// <summary>
    /// The first frame in which the unit was slow or pushed back with others nearby, since the last call of
    /// <see cref="ResetStuckCheckAndApplySafeRadiusValues"/>. It stays set when the unit gets faster again. 0 if there was none.
    /// </summary>
    private int lastStuckCheckFrameStamp;

    /// <summary>
    /// The frame in which the unit was found to be stuck, or 0. After that its radius is at most <see cref="MaxStuckSafeRadius"/> for a
    /// while.
    /// </summary>
    private int lastSafeRadiusSetFrameStamp;
    private float maxStuckSafeRadius;

    [SameEverywhere]
    private Vector3 desiredDir;

    /// <summary>The side on which a stuck unit passes those in its way: 1 = right, -1 = left, 0 = not chosen yet.</summary>
    private int detourSide;

    /// <summary>The frame from which on the unit may try again to pass those in its way.</summary>
    private int nextDetourFrame;

    /// <summary>The position that the collision avoidance gave the unit in the last frame.</summary>
    public Vector3 beforeUnitPosiiton;

    /// <summary>
    /// Index of the agent in the collision avoidance. Don't store it, because it changes when an agent with a lower index is removed.
    /// </summary>
    public int RvoAgentId => agent.id_;

    public float Radius => currentRVORadius;

    public float timeHorizen => 1f;

    public float timeHorizenObstacle => 1f;

    public int MaxNeighborCount => 10;

    public float WalkSpeed => unit.Status.WalkSpeed;

    private RVO.Simulator RvoSimulator => unit.GameMain_.RvoSimulator;

    private int CurrentFrame => unit.GameMain_.Simulator_.CurrentFrameCount;

    public float MaxStuckSafeRadius
    {
        get
        {
            if (maxStuckSafeRadius == 0f)
                maxStuckSafeRadius = unit.GameMain_.NodeContainor_.nodeSize * 0.25f;
            return maxStuckSafeRadius;
        }
    }

    public void Init(Unit unit)
    {
        this.unit = unit;
        isDestroyed = false;
        lastStuckCheckFrameStamp = 0;
        currentRVORadius = unit.UnitProp.OVERLAP_RADIUS;
        Vector3 pos = unit.Position;
        int id = RvoSimulator.addAgent(
            new RVO.Vector2(pos.x, pos.z),
            currentRVORadius + NeighborMargin,
            MaxNeighborCount,
            timeHorizen,
            timeHorizenObstacle,
            currentRVORadius,
            WalkSpeed,
            RVO.Vector2.ZERO
        );
        agent = RvoSimulator.GetAgent(id);
        agent.uniqueId_ = unit.EntityId;
        agent.SetUnit(unit);
        int moveLayer = unit.UnitProp.MOVETYPE == enumUnitMoveType.FLY ? RVO.Agent.LayerFly : RVO.Agent.LayerGround;
        agent.AddLayerBit(moveLayer | RVO.Agent.LayerBlockBlue | RVO.Agent.LayerBlockRed);
        agent.SetMass(unit.UnitProp.MASS);
    }

    public void StartMove() => ResetRvoSeting();

    public void StopMove()
    {
        agent.SetPreferredVelocity(RVO.Vector2.ZERO);
        CheckAndSetAsCanNotMoveRVO();
    }

    /// <summary>Units that can't move don't avoid others.</summary>
    public void CheckAndSetAsCanNotMoveRVO()
    {
        if (isEnabled && !unit.canMoveUnit)
            agent.maxNeighbors_ = 0;
    }

    public void SetPosition(Vector3 pos, bool checkWalkable)
    {
        if (checkWalkable)
        {
            NodeContainor grid = unit.GameMain_.NodeContainor_;
            grid.ConvertToNodeXY(pos, out int x, out int y);
            if (!grid.IsWalkableNode(x, y))
                return;
        }
        RvoSimulator.setAgentPosition(RvoAgentId, new RVO.Vector2(pos.x, pos.z));
        unit.SetRVOSimulationResultPos(pos);
    }

    public void SetRadius(float radius)
    {
        if (radius != 0f && !isEnabled)
            return;
        currentRVORadius = radius;
        RvoSimulator.setAgentRadius(RvoAgentId, radius);
    }

    public void SetEnable(bool enable)
    {
        isEnabled = enable;
        if (enable)
        {
            ResetRvoSeting();
            return;
        }
        StopMove();
        RvoSimulator.setAgentMaxNeighbors(RvoAgentId, 0);
        SetRadius(0f);
    }

    public void ResetRvoSeting()
    {
        if (!isEnabled)
            return;
        SetRadius(unit.UnitProp.OVERLAP_RADIUS);
        OnWalkSpeedChanged();
        RvoSimulator.setAgentMaxNeighbors(RvoAgentId, MaxNeighborCount);
        RvoSimulator.setAgentTimeHorizon(RvoAgentId, timeHorizen);
        RvoSimulator.setAgentTimeHorizonObst(RvoAgentId, timeHorizenObstacle);
        CheckAndSetAsCanNotMoveRVO();
    }

    public void OnStartMove_RVOSettings()
    {
        SetRadius(unit.MovingOverlapRadius);
        ResetStuckCheckAndApplySafeRadiusValues();
    }

    public void OnStopMove_RVOSettings()
    {
        SetRadius(unit.UnitProp.OVERLAP_RADIUS);
        ResetStuckCheckAndApplySafeRadiusValues();
    }

    public void ResetStuckCheckAndApplySafeRadiusValues()
    {
        lastStuckCheckFrameStamp = 0;
        lastSafeRadiusSetFrameStamp = 0;
        detourSide = 0;
        nextDetourFrame = 0;
    }

    public void OnWalkSpeedChanged() => agent.maxSpeed_ = WalkSpeed;

    public void MoveToDirection(Vector3 dir) => desiredDir = lastSafeRadiusSetFrameStamp > 0 ? PassStandingUnits(dir) : dir;

    /// <summary>
    /// Returns the direction in which a stuck unit gets past others that stand in its way, for example allies who fight side by side. The
    /// collision avoidance alone would leave it behind them.
    /// </summary>
    private Vector3 PassStandingUnits(Vector3 way)
    {
        if (CurrentFrame < nextDetourFrame || FirstInTheWay(way) == null)
            return way;
        // Once it has chosen a side, the unit stays on it, so that it doesn't walk to and fro.
        Vector3? right = detourSide >= 0 ? WayPast(way, side: 1) : null;
        Vector3? left = detourSide <= 0 ? WayPast(way, side: -1) : null;
        if (right == null && left == null)
        {
            detourSide = 0;
            nextDetourFrame = CurrentFrame + DetourPauseFrames;
            return way;
        }
        bool isRight = left == null || (right != null && Vector3.Dot(right.Value, way) >= Vector3.Dot(left.Value, way));
        detourSide = isRight ? 1 : -1;
        return (isRight ? right : left)!.Value;
    }

    /// <summary>
    /// Returns the direction closest to <paramref name="way"/> that leads past all standing units on one side. null = there is none, or the
    /// unit would have to go back.
    /// </summary>
    /// <param name="side">1 = right, -1 = left.</param>
    private Vector3? WayPast(Vector3 way, int side)
    {
        Vector3 detour = way;
        // Each turn leads past one more neighbour.
        for (int turn = 0; turn <= MaxNeighborCount; turn++)
        {
            if (FirstInTheWay(detour) is not { } other)
                return IsFreeOfWalls(detour) ? detour : null;
            detour = WayPast(other, side);
            if (
                Vector3.Dot(detour, way) < (other.unit is { canMoveUnit: false } ? SmallestCosAtBuilding : 0f)
                || (detour.x * way.z - detour.z * way.x) * side < 0f
            )
                return null;
        }
        return null;
    }

    private Vector3 WayPast(RVO.Agent other, int side)
    {
        RVO.Vector2 towards = other.pos - agent.pos;
        double distance = towards.Magnitude;
        double sin = Math.Min((agent.radius_ + other.radius_) * PassingDistance / distance, 1.0) * side;
        double cos = Math.Sqrt(1.0 - sin * sin);
        return new Vector3(
            (float)((towards.x_ * cos + towards.y_ * sin) / distance),
            0f,
            (float)((towards.y_ * cos - towards.x_ * sin) / distance)
        );
    }

    /// <summary>The unit counts as a little thinner than it is, so that it can walk along a wall that it touches.</summary>
    private bool IsFreeOfWalls(Vector3 way) =>
        !unit.IsGroundMoveType()
        || unit.QueryVisibility(unit.Position, unit.Position + way * DetourSight, (float)agent.radius_ * 0.98f, out _);

    private RVO.Agent? FirstInTheWay(Vector3 way)
    {
        RVO.Agent? first = null;
        double nearest = double.MaxValue;
        for (int i = 0; i < agent.agentNeighbors_!.Count; i++)
        {
            RVO.Agent other = agent.agentNeighbors_[i].Value;
            if (!IsStandingObstacle(other))
                continue;
            RVO.Vector2 towards = other.pos - agent.pos;
            double ahead = towards.x_ * way.x + towards.y_ * way.z;
            double aside = towards.x_ * way.z - towards.y_ * way.x;
            double width = agent.radius_ + other.radius_;
            if (
                ahead > SmallestDistanceAhead
                && ahead < Math.Min(width + DetourSight, nearest)
                && Math.Abs(aside) < width * BlockingDistance
            )
            {
                first = other;
                nearest = ahead;
            }
        }
        return first;
    }

    private bool IsStandingObstacle(RVO.Agent other) =>
        RVO.RVOMath.absSq(other.velocity_) <= StandingSpeed * StandingSpeed && other.unit != unit.targetCtrl.TargetUnit_;

    public void ApplyVelocity()
    {
        if (!unit.IsReady || !unit.IsMovingState)
            return;
        if (unit.AniCtrl.IsPaused())
        {
            // A frozen unit stays in the state in which it was walking.
            agent.SetPreferredVelocity(RVO.Vector2.ZERO);
            return;
        }
        Vector3 direction = desiredDir.Normalized;
        float speed = WalkSpeed;
        CheckStructureAttackUnitStuck();
        // Two units that run straight at each other would block each other for good, so a stuck unit also steps aside.
        if (lastSafeRadiusSetFrameStamp > 0)
            direction += new Vector3(direction.z, 0f, -direction.x) * SidestepRatio;
        agent.SetPreferredVelocity(
            new RVO.Vector2(direction.x * speed * RVOAvoidResultVelocityAmp, direction.z * speed * RVOAvoidResultVelocityAmp)
        );
    }

    public void CheckStructureAttackUnitStuck()
    {
        if (lastSafeRadiusSetFrameStamp > 0)
        {
            if (IsStuckSafeRadiusApplyFrameEnd())
                OnStartMove_RVOSettings();
            return;
        }
        if (!unit.canMoveUnit || unit.IsFindingPath())
            return;
        if (agent.agentNeighbors_ is not { Count: > 0 } || !IsSlowOrPushedBack())
            return;

        if (lastStuckCheckFrameStamp == 0)
            lastStuckCheckFrameStamp = CurrentFrame;
        if (IsStuckingFrameOver())
        {
            if (MaxStuckSafeRadius < unit.OverlapRadius)
                SetRadius(MaxStuckSafeRadius);
            lastSafeRadiusSetFrameStamp = CurrentFrame;
        }
    }

    public bool IsStuckingFrameOver() => stuckWaitFrameCount < CurrentFrame - lastStuckCheckFrameStamp;

    public bool IsStuckSafeRadiusApplyFrameEnd() => safeRadiusKeepFrameCount < CurrentFrame - lastSafeRadiusSetFrameStamp;

    private bool IsSlowOrPushedBack()
    {
        RVO.Vector2 wanted = agent.prefVelocity_;
        RVO.Vector2 actual = agent.velocity_;
        return actual.Magnitude / WalkSpeed < StuckSpeedRatio || wanted.Normalize * actual.Normalize < 0.0;
    }

    /// <summary>Copies the agent's position to the unit, and turns a walking unit towards the direction of its movement.</summary>
    public void OnUpdate(float deltaTime)
    {
        if (isDestroyed)
            return;
        if (!agent.velocity_.isZero && unit.IsMovingState && !unit.AniCtrl.IsPaused())
            TurnToMotion();
        if (unit.GameMain_.NodeContainor_.IsBeyondEdge(agent.pos.x_, agent.pos.y_, out double x, out double z))
            agent.pos = new RVO.Vector2(x, z);
        beforeUnitPosiiton = new Vector3((float)agent.pos.x_, unit.Position.y, (float)agent.pos.y_);
        unit.SetRVOSimulationResultPos(beforeUnitPosiiton);
    }

    private void TurnToMotion()
    {
        float desiredYaw = lastDesiredYaw.Towards(desiredDir.x, desiredDir.z);
        float turn = lastYaw.Towards((float)agent.velocity_.x_, (float)agent.velocity_.y_) - desiredYaw;
        if (turn > 180f)
            turn -= 360f;
        else if (turn < -180f)
            turn += 360f;
        Quaternion target = Quaternion.FromYaw(desiredYaw + Math.Clamp(turn, -MaxTurnFromDesired, MaxTurnFromDesired));
        unit.LocalRotation = Quaternion.Slerp(unit.LocalRotation, target, TurnBlend);
    }

    private KnownYaw lastDesiredYaw;
    private KnownYaw lastYaw;

    /// <summary>Stores the yaw of the last direction, because a unit that walks straight on needs the same one in every frame.</summary>
    private struct KnownYaw
    {
        private (int X, int Z)? known;
        private float yaw;

        public float Towards(float x, float z)
        {
            // Compares the bits, because 0 and -0 can give yaws that differ in the sign of 0.
            (int, int) direction = (BitConverter.SingleToInt32Bits(x), BitConverter.SingleToInt32Bits(z));
            if (known != direction)
            {
                known = direction;
                yaw = Quaternion.YawTowards(x, z);
            }
            return yaw;
        }
    }

    public void Destroy()
    {
        RvoSimulator.RemoveAgent(RvoAgentId);
        isDestroyed = true;
    }

    /// <summary>
    /// Sets whose units have to walk around this one: only those of Blue, only those of Red, or with any other value those of both teams.
    /// If it is only one team, the path search leads its units around this one, but the collision avoidance doesn't keep any unit away from
    /// this one.
    /// </summary>
    public void SetBlockRVOLayerByTeam(enumTeam blockTeam)
    {
        const int bothTeams = RVO.Agent.LayerBlockBlue | RVO.Agent.LayerBlockRed;
        if (blockTeam == enumTeam.All)
        {
            agent.AddLayerBit(bothTeams);
            return;
        }
        // If neither bit is set, the unit blocks both teams, too.
        agent.RemoveLayerBit(bothTeams);
        if (blockTeam == enumTeam.Blue)
            agent.AddLayerBit(RVO.Agent.LayerBlockBlue);
        else if (blockTeam == enumTeam.Red)
            agent.AddLayerBit(RVO.Agent.LayerBlockRed);
    }
}
