/*
 * Sorts the agents into nested boxes, so that a neighbour search can skip whole groups that are
 * too far away. The build copies the agents into one array, then splits it in place: each node
 * covers a continuous range, and its children cover the two parts of that range. A search starts
 * at node 0, visits the nearer child first and compares single agents in the leaves. Positions are
 * those at the time of the build, so it has to be repeated after agents move.
 */
using System;
using System.Collections.Generic;

namespace RVO;

/// <summary>Finds the agents and obstacles near a position.</summary>
public sealed partial class KdTree
{
    /// <summary>
    /// The build and the searches must use the same limit, because only nodes with more agents than
    /// this get children.
    /// </summary>
    private const int MAX_LEAF_SIZE = 10;

    /// <summary>A range of agents and the box around them.</summary>
    private struct AgentTreeNode
    {
        public int begin_;
        /// <summary>
        /// Exclusive: the node covers `sorted` from begin_ up to end_ - 1.
        /// </summary>
        public int end_;
        /// <summary>
        /// Index in agentTree. In a leaf, this and right_ are not set and can hold values from an
        /// earlier build.
        /// </summary>
        public int left_;
        public int right_;
        public double maxX_;
        public double maxY_;
        public double minX_;
        public double minY_;

        /// <summary>Squared distance of a point from the box, 0 inside it.</summary>
        public readonly double DistSq(Vector2 pos) => RVOMath.sqr(Beyond(pos.x_, minX_, maxX_)) + RVOMath.sqr(Beyond(pos.y_, minY_, maxY_));

        /// <summary>
        /// For a box from 2 to 5, the value 1 gives 1, 7 gives 2 and 3 gives 0.
        /// </summary>
        private static double Beyond(double value, double min, double max) =>
            value < min ? min - value
            : value > max ? value - max
            : 0.0;
    }

    /// <summary>
    /// An agent with a copy of its position. With the copy, most agents can be ruled out without reading their objects, which would be
    /// slower.
    /// </summary>
    private struct PlacedAgent
    {
        public Vector2 pos_;
        public Agent agent_;
    }

    private PlacedAgent[] sorted = [];
    private int agentCount;
    private AgentTreeNode[] agentTree = [];

    internal void BuildAgentTree(List<Agent> agents)
    {
        if (sorted.Length < agents.Count)
        {
            // At least doubles, so that a slowly rising count doesn't allocate each time: going
            // from 300 to 301 agents makes room for 600. Twice as many nodes are enough, since n
            // agents need at most 2n - 1.
            sorted = new PlacedAgent[Math.Max(agents.Count, 2 * sorted.Length)];
            agentTree = new AgentTreeNode[2 * sorted.Length];
        }
        agentCount = agents.Count;
        for (int i = 0; i < agentCount; i++)
            sorted[i] = new PlacedAgent { pos_ = agents[i].pos, agent_ = agents[i] };
        if (agentCount > 0)
            BuildAgentTree(0, agentCount, 0);
    }

    private void BuildAgentTree(int begin, int end, int node)
    {
        // Needs `ref`, because a plain local would be a copy of the struct and the writes would be
        // lost.
        ref AgentTreeNode box = ref agentTree[node];
        box.begin_ = begin;
        box.end_ = end;
        box.minX_ = box.maxX_ = sorted[begin].pos_.x_;
        box.minY_ = box.maxY_ = sorted[begin].pos_.y_;
        for (int i = begin + 1; i < end; i++)
        {
            Vector2 pos = sorted[i].pos_;
            if (pos.x_ > box.maxX_)
                box.maxX_ = pos.x_;
            else if (pos.x_ < box.minX_)
                box.minX_ = pos.x_;
            if (pos.y_ > box.maxY_)
                box.maxY_ = pos.y_;
            else if (pos.y_ < box.minY_)
                box.minY_ = pos.y_;
        }
        if (end - begin <= MAX_LEAF_SIZE)
            return;

        bool isVertical = box.maxX_ - box.minX_ > box.maxY_ - box.minY_;
        // The middle of the box's longer side, not the median agent, so the two parts can differ
        // in size.
        double splitValue = 0.5 * (isVertical ? box.maxX_ + box.minX_ : box.maxY_ + box.minY_);
        int left = begin;
        int right = end;
        // Moves the agents below splitValue to the front. Afterwards they fill the range from
        // begin up to left - 1.
        while (left < right)
        {
            while (left < right && Coordinate(left, isVertical) < splitValue)
                left++;
            while (right > left && Coordinate(right - 1, isVertical) >= splitValue)
                right--;
            if (left < right)
            {
                (sorted[left], sorted[right - 1]) = (sorted[right - 1], sorted[left]);
                left++;
                right--;
            }
        }

        // If all agents stand at the same position, none is below splitValue. Taking at least one
        // keeps both parts smaller than the whole, or the recursion would not end: 11 such agents
        // become 1 and 10.
        int leftSize = Math.Max(left - begin, 1);
        box.left_ = node + 1;
        // Leaves room for the at most 2 * leftSize - 1 nodes of the left part. With node 0 and 12
        // agents on the left, those use 1 to 23 and the right child is 24.
        box.right_ = node + 2 * leftSize;
        BuildAgentTree(begin, begin + leftSize, box.left_);
        BuildAgentTree(begin + leftSize, end, box.right_);
    }

    private double Coordinate(int agent, bool isVertical) => isVertical ? sorted[agent].pos_.x_ : sorted[agent].pos_.y_;

    /// <summary>
    /// Reads the root without checking agentCount, so the tree must have been built with at least
    /// one agent.
    /// </summary>
    internal void ComputeAgentNeighbors(Agent agent, double rangeSq) => QueryAgentTree(agent, ref rangeSq, 0);

    private void QueryAgentTree(Agent agent, ref double rangeSq, int node)
    {
        ref AgentTreeNode box = ref agentTree[node];
        Vector2 pos = agent.pos;
        if (box.end_ - box.begin_ <= MAX_LEAF_SIZE)
        {
            foreach (ref readonly PlacedAgent other in sorted.AsSpan(box.begin_, box.end_ - box.begin_))
            {
                // The searching agent is in the tree too and comes up here with distance 0.
                double distSq = RVOMath.absSq(pos - other.pos_);
                if (distSq < rangeSq)
                    agent.InsertAgentNeighbor(other.agent_, distSq, ref rangeSq);
            }
            return;
        }

        double distSqLeft = agentTree[box.left_].DistSq(pos);
        double distSqRight = agentTree[box.right_].DistSq(pos);
        bool leftFirst = distSqLeft < distSqRight;
        if ((leftFirst ? distSqLeft : distSqRight) < rangeSq)
        {
            QueryAgentTree(agent, ref rangeSq, leftFirst ? box.left_ : box.right_);
            // Tested only after the nearer child is done, because InsertAgentNeighbor gets rangeSq
            // by reference and can narrow it, which may rule out this box.
            if ((leftFirst ? distSqRight : distSqLeft) < rangeSq)
                QueryAgentTree(agent, ref rangeSq, leftFirst ? box.right_ : box.left_);
        }
    }
}
