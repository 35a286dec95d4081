using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using K.Logic;

namespace RVO;

/// <summary>One agent of the collision avoidance: the disc that a unit occupies.</summary>
public sealed partial class Agent
{
    public const int LayerGround = 4;
    public const int LayerFly = 8;
    public const int LayerBlockBlue = 16;
    public const int LayerBlockRed = 32;
    private const int GroundLayerMask = 14;

    public List<KeyValuePair<double, Agent>>? agentNeighbors_;
    public List<KeyValuePair<double, Obstacle>>? obstacleNeighbors_;

    /// <summary>
    /// The lines that limit the agent's new velocity. All agents can share this list of <see cref="Simulator"/>, because they are
    /// calculated one after another.
    /// </summary>
    private List<Line> orcaLines = null!;

    [SameEverywhere]
    public Vector2 pos;
    public Vector2 prefVelocity_;

    [SameEverywhere]
    public Vector2 velocity_;
    public int id_;
    public int maxNeighbors_;
    public double maxSpeed_;
    public double neighborDist_;
    public double radius_;
    public double timeHorizon_;
    public double timeHorizonObst_;
    public int layerBit_;
    public int groundLayerBit_;
    public double mass_;
    public Vector2 desireDir_;
    public Unit? unit;
    public Vector2 newVelocity_;
    public int uniqueId_;

    /// <summary>Position and squared range of the last search for obstacles. The range is NaN before the first search.</summary>
    private (Vector2 Pos, double RangeSq) wallSearch = (Vector2.ZERO, double.NaN);

    /// <summary>The values of the last calculation, if its result can be used again while they stay the same. Otherwise null.</summary>
    private (Vector2 Pos, double Radius, double MaxSpeed, int Layer)? rest;

    public Vector2 position_
    {
        get => pos;
        set => pos = value;
    }

    public Unit? Unit_ => unit;

    public void SetUnit(Unit unit) => this.unit = unit;

    /// <summary>Sets the velocity that the agent takes, up to its maximum speed, if nothing is in its way.</summary>
    public void SetPreferredVelocity(Vector2 velocity)
    {
        prefVelocity_ = velocity;
        desireDir_ = velocity;
    }

    public void SetMass(double mass) => mass_ = mass;

    public void AddLayerBit(int bit)
    {
        layerBit_ |= bit;
        UpdateLayerGroundBit();
        UpdateNeedTeamCheckTarget();
    }

    public void RemoveLayerBit(int bit)
    {
        layerBit_ &= ~bit;
        UpdateLayerGroundBit();
        UpdateNeedTeamCheckTarget();
    }

    public void UpdateLayerGroundBit() => groundLayerBit_ = layerBit_ & GroundLayerMask;

    /// <summary>
    /// Sets which units the path search leads around this unit: those of one team if only <see cref="LayerBlockBlue"/> or only
    /// <see cref="LayerBlockRed"/> is set, otherwise those of both.
    /// </summary>
    public void UpdateNeedTeamCheckTarget()
    {
        if (unit == null)
            return;
        bool blue = (layerBit_ & LayerBlockBlue) != 0;
        bool red = (layerBit_ & LayerBlockRed) != 0;
        unit.MoveCollideWithTeam =
            blue == red ? enumTeam.All
            : blue ? enumTeam.Blue
            : enumTeam.Red;
    }

    /// <summary>
    /// Returns true if the agent needs no new calculation. This holds for an agent that avoids nobody, like a tower, while it stands and
    /// its values are still those in <c>rest</c>. Obstacles needn't be compared, because they never move.
    /// </summary>
    internal bool IsStillAtRest()
    {
        if (rest is not { } known || maxNeighbors_ != 0 || !prefVelocity_.isZero || !SameBits(velocity_, newVelocity_))
            return false;
        return known.Radius == radius_ && known.MaxSpeed == maxSpeed_ && known.Layer == groundLayerBit_ && SameBits(known.Pos, pos);
    }

    internal void NoteRest() =>
        rest =
            maxNeighbors_ == 0 && prefVelocity_.isZero && newVelocity_.isZero && SameBits(velocity_, newVelocity_)
                ? (pos, radius_, maxSpeed_, groundLayerBit_)
                : null;

    /// <summary>
    /// Compares the bits, because == treats 0 and -0 as equal. With -0 a calculation can have another result, so an earlier result must not
    /// be used again.
    /// </summary>
    private static bool SameBits(Vector2 a, Vector2 b) =>
        BitConverter.DoubleToInt64Bits(a.x_) == BitConverter.DoubleToInt64Bits(b.x_)
        && BitConverter.DoubleToInt64Bits(a.y_) == BitConverter.DoubleToInt64Bits(b.y_);

    internal void ComputeNeighbors(KdTree kdTree)
    {
        agentNeighbors_ ??= new List<KeyValuePair<double, Agent>>(maxNeighbors_ + 5);
        obstacleNeighbors_ ??= new List<KeyValuePair<double, Obstacle>>(maxNeighbors_ + 5);
        agentNeighbors_.Clear();
        double wallRangeSq = radius_ > 0.0 ? RVOMath.sqr(radius_ + timeHorizonObst_ * maxSpeed_) : 0.0;
        if (wallSearch.RangeSq != wallRangeSq || !SameBits(wallSearch.Pos, pos))
        {
            // Obstacles never move, so the list stays valid while the agent stands still.
            wallSearch = (pos, wallRangeSq);
            obstacleNeighbors_.Clear();
            if (radius_ > 0.0)
                kdTree.ComputeObstacleNeighbors(this, wallRangeSq);
        }
        if (!(radius_ > 0.0))
            return;

        if (maxNeighbors_ > 0)
            kdTree.ComputeAgentNeighbors(this, RVOMath.sqr(neighborDist_));
    }

    /// <summary>Returns true if this agent has to avoid the other one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool Avoids(Agent other) =>
        (groundLayerBit_ & other.groundLayerBit_) != 0
        && other.radius_ > 0.0
        && (unit == null || other.unit == null || CollidesWithTeamOf(unit, other.unit))
        && mass_ <= other.mass_;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool CollidesWithTeamOf(Unit self, Unit other) =>
        (self.MoveCollideWithTeam == enumTeam.All && other.MoveCollideWithTeam == enumTeam.All) || self.MoveCollideWithTeam == other.Team;

    internal void InsertAgentNeighbor(Agent other, double distSq, ref double rangeSq)
    {
        if (ReferenceEquals(this, other) || !Avoids(other))
            return;

        List<KeyValuePair<double, Agent>> neighbors = agentNeighbors_!;
        if (neighbors.Count == maxNeighbors_)
            neighbors.RemoveAt(neighbors.Count - 1);
        InsertSorted(neighbors, distSq, other);
        if (neighbors.Count == maxNeighbors_)
            rangeSq = neighbors[^1].Key;
    }

    internal void InsertObstacleNeighbor(Obstacle obstacle, double rangeSq)
    {
        double distSq = RVOMath.distSqPointLineSegment(obstacle.point_, obstacle.next_.point_, pos);
        if (distSq < rangeSq)
            InsertSorted(obstacleNeighbors_!, distSq, obstacle);
    }

    /// <summary>Keeps the list sorted by distance, nearest first. The new item goes behind others with the same distance.</summary>
    private static void InsertSorted<T>(List<KeyValuePair<double, T>> list, double distSq, T item)
    {
        list.Add(default);
        Span<KeyValuePair<double, T>> items = CollectionsMarshal.AsSpan(list);
        int place = items.Length - 1;
        for (; place > 0 && distSq < items[place - 1].Key; place--)
            items[place] = items[place - 1];
        items[place] = new KeyValuePair<double, T>(distSq, item);
    }

    internal void Update(double timeStep)
    {
        velocity_ = newVelocity_;
        if (!velocity_.isZero)
            pos += velocity_ * timeStep;
    }
}
