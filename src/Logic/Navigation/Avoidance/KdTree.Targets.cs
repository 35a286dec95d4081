/*
 * Collects the units within a radius of a point, filtered by team, movement and unit type. A
 * search clears the result list, descends from the root into the boxes that the radius reaches,
 * and tests the single agents in the leaves. It reads the nodes and the agent order that
 * BuildAgentTree leaves behind, so that has to run first.
 */
using System;
using System.Collections.Generic;
using K.Logic;

namespace RVO;

// Finds the units around a point.
public sealed partial class KdTree
{
    /// <summary>The conditions that a unit has to meet in a target search.</summary>
    public struct QueryTargetOption
    {
        public enumTargetUnitType targetUnitType;
        public enumTargetMoveType moveType;
        public enumApplyFaction faction;
        public enumTeam allyTeam;
        /// <summary>
        /// Matters only for ALLY_NOT_SELF. With ALLY, the searching unit can find itself.
        /// </summary>
        public int selfEntityId;

        public QueryTargetOption(
            enumTargetUnitType targetUnitType,
            enumTargetMoveType moveType,
            enumApplyFaction faction,
            enumTeam allyTeam,
            int selfEntityId
        )
        {
            this.targetUnitType = targetUnitType;
            this.moveType = moveType;
            this.faction = faction;
            this.allyTeam = allyTeam;
            this.selfEntityId = selfEntityId;
        }

        public readonly bool Contain(Agent agent)
        {
            Unit? unit = agent.unit;
            if (unit == null || unit.IsDead || unit.UnitProp == null)
                return false;
            return ContainFaction(unit)
                && UtilExtension.Contain_TargetMoveType(moveType, unit.UnitProp.MOVETYPE)
                && UtilExtension.Contain_TargetUnitType(targetUnitType, unit.UnitProp.UNIT_TYPE);
        }

        /// <summary>
        /// ENEMY means every team except allyTeam. A value not listed here lets units of all teams
        /// pass.
        /// </summary>
        private readonly bool ContainFaction(Unit unit) =>
            faction switch
            {
                enumApplyFaction.ALLY => unit.Team == allyTeam,
                enumApplyFaction.ALLY_NOT_SELF => unit.Team == allyTeam && unit.EntityId != selfEntityId,
                enumApplyFaction.ENEMY => unit.Team != allyTeam,
                _ => true,
            };
    }

    /// <summary>A reusable search for units around a point. The number of results is not limited, and they are not sorted.</summary>
    public sealed class FindNeighbor
    {
        /// <summary>
        /// Each search refills this same list, so use or copy the results before the next one.
        /// </summary>
        public List<Unit> neighbors_;

        public FindNeighbor(int capacity) => neighbors_ = new List<Unit>(capacity);

        public void computeNeighbors(KdTree kdTree, K.Vector3 pos, float radius, QueryTargetOption option)
        {
            neighbors_.Clear();
            // A build without agents leaves the old nodes in place, so only the count tells
            // whether the root is valid.
            if (kdTree.agentCount > 0)
                Query(kdTree, new Vector2(pos.x, pos.z), RVOMath.sqr(radius), option, 0);
        }

        private void Query(KdTree kdTree, Vector2 pos, double rangeSq, in QueryTargetOption option, int node)
        {
            ref AgentTreeNode box = ref kdTree.agentTree[node];
            if (box.end_ - box.begin_ <= MAX_LEAF_SIZE)
            {
                for (int i = box.begin_; i < box.end_; i++)
                {
                    Agent agent = kdTree.sorted[i].agent_;
                    // A unit exactly at the radius is left out. Contain also rejects agents
                    // without a unit, which the `!` below relies on.
                    if (RVOMath.absSq(pos - agent.pos) < rangeSq && option.Contain(agent))
                        neighbors_.Add(agent.unit!);
                }
                return;
            }

            // The child indices are valid only past the leaf test above.
            double distSqLeft = kdTree.agentTree[box.left_].DistSq(pos);
            double distSqRight = kdTree.agentTree[box.right_].DistSq(pos);
            bool leftFirst = distSqLeft < distSqRight;
            if (Math.Min(distSqLeft, distSqRight) < rangeSq)
                Query(kdTree, pos, rangeSq, option, leftFirst ? box.left_ : box.right_);
            // The range stays the same during the search, so visiting the nearer box first affects
            // only the order of the results.
            if (Math.Max(distSqLeft, distSqRight) < rangeSq)
                Query(kdTree, pos, rangeSq, option, leftFirst ? box.right_ : box.left_);
        }
    }
}
