using System;
using System.Collections.Generic;
using K;
using K.Logic;

namespace RVO;

/// <summary>Finds who and what stands near a point.</summary>
public class KdTree
{
    /// <summary>Which units a target search takes.</summary>
    public struct QueryTargetOption
    {
        public enumTargetUnitType targetUnitType;
        public enumTargetMoveType moveType;
        public enumApplyFaction faction;
        public enumTeam allyTeam;
        public int selfEntityId;

        public QueryTargetOption(enumTargetUnitType targetUnitType, enumTargetMoveType moveType, enumApplyFaction faction, enumTeam allyTeam, int selfEntityId)
        {
            this.targetUnitType = targetUnitType;
            this.moveType = moveType;
            this.faction = faction;
            this.allyTeam = allyTeam;
            this.selfEntityId = selfEntityId;
        }

        public readonly bool Contain(Agent agent) => throw new NotImplementedException();
    }

    /// <summary>A reusable search for the units around a point.</summary>
    public class FindNeighbor
    {
        public List<Unit> neighbors_;

        public FindNeighbor(int capacity) => neighbors_ = new List<Unit>(capacity);

        public void computeNeighbors(KdTree kdTree, K.Vector3 pos, float radius, QueryTargetOption option) => throw new NotImplementedException();
    }
}
