using System;
using System.Collections.Generic;

namespace K.Logic;

// How the unit marks nodes, the squares of the walking grid: nodes under a unit that can't move, nodes under a unit that fights, nodes that
// an ability closes, and the widths of the gaps beside the unit.
public sealed partial class Unit
{
    private const int GapScanNodes = 3;
    private const float GapScanDistance = 4f;

    /// <summary>The z coordinate at which the map is divided into quarters.</summary>
    private const float QuarterBorderZ = -0.5f;

    // Offsets from a node that this unit marks. If the node at (checkX, checkY) is marked, too, by this unit or by one that is less than
    // half a node away, a free node at (claimX, claimY) is marked as well. So path searches avoid the gap between two units that stand
    // close together.
    private static readonly (int checkX, int checkY, int claimX, int claimY)[] MassNeighbours =
    [
        (-2, 0, -1, 0),
        (2, 0, 1, 0),
        (0, -2, 0, -1),
        (0, 2, 0, 1),
        (1, 1, 0, 1),
        (1, -1, 0, -1),
        (-1, -1, 0, -1),
        (-1, 1, 0, 1),
    ];

    /// <summary>
    /// Closes the nodes under a unit that can't move. Other units can still walk over those at its edge, but path searches avoid them.
    /// </summary>
    public void TakePlaceNodeByCanNotMoveUnit()
    {
        if (canMoveUnit || IsDead)
            return;

        IsTakingPathNode = true;
        placeNodeList.Clear();
        float radius = OverlapRadius;
        if (radius > 0f)
        {
            NodeContainor grid = GameMain_.NodeContainor_;
            grid.CalcNodePositionAndOccupiedMinMax(Position, radius, out int outX, out int outY, out int minmax);
            for (int x = outX - minmax; x <= outX + minmax; x++)
            {
                for (int y = outY - minmax; y <= outY + minmax; y++)
                {
                    if (
                        grid.GetPathNode(x, y) is not { rvo_Obstacle: false } node
                        || !IsOverlappedUnitCircleAndNode(Position, radius * radius, x, y, grid.NodeSizeHalf, out bool isEdge)
                    )
                        continue;

                    grid.SetWalkable(node, false);
                    node.walkableCheckTargetTeam = MoveCollideWithTeam;
                    placeNodeList.Add(node);
                    if (isEdge)
                        node.AddMakingEdgeUnit(EntityId);
                }
            }

            RefreshCanUnitPassSize_AroundOf_ME_By_TakePlaceNode(outX, outY, minmax);
        }

        if (placeNodeList.Count > 0)
            GameMain_.SpawnArea_?.RefreshAreaAll(true);
        NotifyNodesTaken(placeNodeList, canPassUnitSizeAddedNodeList);
    }

    public void ClearCanNotMoveUnitTakingPathNode()
    {
        if (!IsTakingPathNode || canMoveUnit)
            return;

        for (int i = 0; i < placeNodeList.Count; i++)
        {
            if (GameMain_.NodeContainor_.GetPathNode(placeNodeList[i].x, placeNodeList[i].y) is not { } node)
                continue;

            if (!IsTakenByAnother(node))
                GameMain_.NodeContainor_.SetWalkable(node, true);
            node.RemoveMakingEdgeUnit(EntityId);
        }

        if (placeNodeList.Count > 0 && GameMain_.SpawnArea_ is { } spawnArea)
        {
            if (UnitProp.IsSubGuardian())
                spawnArea.RefreshInitDragableMapOnGameEventByDynamicDragInfo((int)GameLevel.enumDragableType.ActiveGudardianDestroyed);
            else
                spawnArea.RefreshAreaAll(true);
        }

        placeNodeList.Clear();
        for (int i = 0; i < canPassUnitSizeAddedNodeList.Count; i++)
            canPassUnitSizeAddedNodeList[i].RemoveCanPassUnitSizeInfoByTakingUnit(EntityId);
        canPassUnitSizeAddedNodeList.Clear();
        IsTakingPathNode = false;
    }

    /// <summary>
    /// Measures the gaps on the four sides of the unit. Path searches avoid gaps that are too narrow for the walking unit.
    /// </summary>
    public void RefreshCanUnitPassSize_AroundOf_ME_By_TakePlaceNode(int outX, int outY, int minmax)
    {
        if (!HasMoveAgent)
            return;

        placeNodeSizeCheckBufferList.Clear();
        ScanGap(outX - minmax, outY, -1, 0);
        ScanGap(outX + minmax, outY, 1, 0);
        ScanGap(outX, outY - minmax, 0, -1);
        ScanGap(outX, outY + minmax, 0, 1);
    }

    public PathNode? SetTakingEdgeNode(int x, int y, List<PathNode> buffer)
    {
        PathNode? node = GameMain_.NodeContainor_.GetPathNode(x, y);
        if (node is not null)
            buffer.Add(node);
        return node;
    }

    /// <summary>Returns false, which ends the scan, if the node is blocked or doesn't exist. Otherwise adds it to the buffer.</summary>
    public bool AddValidNodeToSizeCheckBuffer(int x, int y, List<PathNode> buffer, out PathNode? blockedNode)
    {
        blockedNode = null;
        PathNode? node = GameMain_.NodeContainor_.GetPathNode(x, y);
        if (node is not null && (node.walkable || node.walkableEdgeByCanNotMoveUnit))
        {
            buffer.Add(node);
            return true;
        }

        blockedNode = node;
        return false;
    }

    public void CalcPassUnitSize_From_MyTakingEdgeNode_To_BlockedNode(
        List<PathNode> buffer,
        PathNode? myTakingEdgeNode,
        PathNode? blockedNode,
        Vector3 checkDist,
        bool IsXAxis
    )
    {
        if (myTakingEdgeNode is not null && blockedNode is not null)
        {
            float size = MeasureGap(blockedNode, checkDist, IsXAxis);
            for (int i = 0; i < buffer.Count; i++)
            {
                buffer[i].AddCanPassUnitSizeInfoByTakingUnit(EntityId, size);
                canPassUnitSizeAddedNodeList.Add(buffer[i]);
            }
        }

        buffer.Clear();
    }

    /// <summary>
    /// Whether the unit's bounding square overlaps the node. <paramref name="bIsWalkableEdge"/> is true if the centre of the node lies
    /// outside the unit's circle.
    /// </summary>
    public bool IsOverlappedUnitCircleAndNode(
        Vector3 currentUnitPos,
        float sqrUnitRadius,
        int nodeX,
        int nodeY,
        float halfNodeSize,
        out bool bIsWalkableEdge
    )
    {
        bIsWalkableEdge = false;
        NodeContainor grid = GameMain_.NodeContainor_;
        grid.ConvertToPosition(nodeX, nodeY, out float x, out float z);
        float radius = OverlapRadius;
        bool overlapsInX = currentUnitPos.x - radius < x + halfNodeSize && currentUnitPos.x + radius > x - halfNodeSize;
        bool overlapsInZ = currentUnitPos.z - radius < z + halfNodeSize && currentUnitPos.z + radius > z - halfNodeSize;
        if (!overlapsInX || !overlapsInZ)
            return false;

        if (grid.GetPathNode(nodeX, nodeY) is { } node)
            bIsWalkableEdge = (node.position - currentUnitPos).sqrMagnitude >= sqrUnitRadius;
        return true;
    }

    /// <summary>
    /// Marks the nodes under a unit that stands still to fight, so that units that are not heavier prefer to walk around it.
    /// </summary>
    public void TakePathNodeByMassWhenSkillUsing()
    {
        if (!canMoveUnit || IsDead || !IsGroundMoveType())
            return;

        ClearPathNodeByMassWhenSkillUsing();
        float radius = OverlapRadius;
        if (radius > 0f)
        {
            NodeContainor grid = GameMain_.NodeContainor_;
            grid.CalcNodePositionAndOccupiedMinMax(Position, radius, out int outX, out int outY, out int minmax);
            for (int x = outX - minmax; x <= outX + minmax; x++)
            {
                for (int y = outY - minmax; y <= outY + minmax; y++)
                {
                    if (
                        grid.GetPathNode(x, y) is not { } node
                        || !IsOverlappedUnitCircleAndNode(Position, radius * radius, x, y, grid.NodeSizeHalf, out bool isEdge)
                        || isEdge
                    )
                        continue;

                    OccupyNodeByMass(node);
                    foreach ((int checkX, int checkY, int claimX, int claimY) in MassNeighbours)
                        CheckNextNextNodeOccupiedByMassAndTakeIfTooNarrow(
                            x + checkX,
                            y + checkY,
                            x + claimX,
                            y + claimY,
                            grid.nodeSize * 2f,
                            grid.NodeSizeHalf
                        );
                }
            }
        }

        NotifyNodesTaken(unitMassMarkingNodeList, null);
    }

    public void CheckNextNextNodeOccupiedByMassAndTakeIfTooNarrow(
        int checkX,
        int checkY,
        int xToOccupy,
        int yToOccupy,
        float twoNodeSize,
        float nodeHalfSize
    )
    {
        NodeContainor grid = GameMain_.NodeContainor_;
        if (
            grid.GetPathNode(checkX, checkY) is not { occupiedUnitMassEntityID: >= 1 } check
            || grid.GetPathNode(xToOccupy, yToOccupy) is not { walkable: true, occupiedUnitMassEntityID: 0 } claim
            || unitMassMarkingNodeList.Contains(claim)
            || GameMain_.UnitManager_.FindUnitbyEntityID(check.occupiedUnitMassEntityID) is not { } other
        )
            return;

        float gap = (Position - other.Position).magnitude - (OverlapRadius + other.OverlapRadius);
        if (gap < nodeHalfSize)
        {
            Unit heavier = other.UnitProp.MASS <= UnitProp.MASS ? this : other;
            heavier.OccupyNodeByMass(claim);
        }
    }

    public void OccupyNodeByMass(PathNode node)
    {
        node.CheckAndSetOccupiedMassWhenSkillUsing(EntityId, UnitProp.MASS);
        unitMassMarkingNodeList.Add(node);
    }

    public void ClearPathNodeByMassWhenSkillUsing()
    {
        if (!canMoveUnit || !IsGroundMoveType())
            return;

        for (int i = 0; i < unitMassMarkingNodeList.Count; i++)
            unitMassMarkingNodeList[i].CheckAndRemoveOccupiedMassWhenSkillUsing(EntityId);
        unitMassMarkingNodeList.Clear();
    }

    /// <summary>Closes a rectangle of nodes around a unit that can't move.</summary>
    public void BlockPathNodeByAbility(int minmax_X, int min_Y, int max_Y)
    {
        if (canMoveUnit || IsDead || (minmax_X == 0 && min_Y == 0 && max_Y == 0))
            return;

        blockByAbilityNodeList ??= [];
        NodeContainor grid = GameMain_.NodeContainor_;
        grid.ConvertToNodeXY_ClampMapSize(Position, out int centreX, out int centreY);
        for (int x = Math.Max(centreX - minmax_X, 0); x <= Math.Min(centreX + minmax_X, grid.width - 1); x++)
        {
            for (int y = Math.Max(centreY - min_Y, 0); y <= Math.Min(centreY + max_Y, grid.depth - 1); y++)
            {
                if (grid.GetPathNode(x, y) is not { } node)
                    continue;

                node.AddBlockWalkableByAbility(EntityId);
                blockByAbilityNodeList.Add(node);
                // If this unit blocks only one team, the other team can enter the node. But a node that the map or another building closes
                // must not open.
                if (node.walkable || placeNodeList.Contains(node))
                    node.walkableCheckTargetTeam = MoveCollideWithTeam;
            }
        }

        if (blockByAbilityNodeList.Count > 0)
            GameMain_.SpawnArea_?.RefreshAreaAll(true);
        NotifyNodesTaken(blockByAbilityNodeList, canPassUnitSizeAddedNodeList);
    }

    public void ClearBlockByAbilityNodeList()
    {
        if (blockByAbilityNodeList == null)
            return;

        for (int i = 0; i < blockByAbilityNodeList.Count; i++)
            blockByAbilityNodeList[i].RemoveBlockWalkableByAbility(EntityId);
        blockByAbilityNodeList.Clear();
    }

    public void ClearBlockByAbilityNodeListAndNotifyRefresh()
    {
        if (canMoveUnit || blockByAbilityNodeList == null)
            return;

        GameMain_.UnitManager_.structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits?.Invoke(
            blockByAbilityNodeList
        );
        ClearBlockByAbilityNodeList();
    }

    /// <summary>
    /// Path nodes were taken. The unit searches a new path if its own leads over them, through a gap that is now too narrow, or diagonally
    /// between two blocked nodes.
    /// </summary>
    public void StructureOrCanNotMoveUnitCreateRePath(List<PathNode> _structureUseNodes, List<PathNode>? narrowNodesToCheck)
    {
        if (!canMoveUnit || !IsMovingState || !IsGroundMoveType() || moveAgent?.pathfinder is not { } pathfinder)
            return;

        List<Vector3> path = pathfinder.path;
        PathNode? previous = null;
        for (int i = 0; i < path.Count; i++)
        {
            PathNode node = GameMain_.NodeContainor_.FindClosestNode(path[i]);
            if (_structureUseNodes.Contains(node) || IsGapTooNarrow(node, narrowNodesToCheck) || !CanStep(previous, node))
            {
                RePathFinding();
                return;
            }
            previous = node;
        }
    }

    /// <summary>Path nodes are about to become free. The unit searches a new path if it walks in the same quarter of the map.</summary>
    public void StructureOrCanNotMoveUnitDieRePath(List<PathNode> _structureUseNodes)
    {
        if (_structureUseNodes.Count == 0 || !HasMoveAgent || !canMoveUnit || !IsMovingState)
            return;

        Vector3 pos = Position;
        for (int i = 0; i < _structureUseNodes.Count; i++)
        {
            PathNode node = _structureUseNodes[i];
            bool isSameSideInX = Math.Sign(node.xCoord) == Math.Sign(pos.x);
            bool isSameSideInZ = node.zCoord.CompareTo(QuarterBorderZ) == pos.z.CompareTo(QuarterBorderZ);
            if (isSameSideInX && isSameSideInZ)
            {
                RePathFinding();
                return;
            }
        }
    }

    private bool IsGapTooNarrow(PathNode node, List<PathNode>? narrowNodes) =>
        narrowNodes is not null && narrowNodes.Contains(node) && OverlapRadius * 2f > node.GetCurrentCanPassUnitSize();

    private bool CanStep(PathNode? from, PathNode to) => from == null || GameMain_.NodeContainor_.CanStep(this, from, to);

    private void NotifyNodesTaken(List<PathNode> nodes, List<PathNode>? narrowNodes) =>
        GameMain_.UnitManager_.structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits?.Invoke(nodes, narrowNodes);

    private bool IsTakenByAnother(PathNode node)
    {
        List<Unit> units = GameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            if (units[i] == this || !units[i].IsTakingPathNode)
                continue;

            List<PathNode> taken = units[i].placeNodeList;
            for (int k = 0; k < taken.Count; k++)
            {
                if (taken[k].ID == node.ID)
                    return true;
            }
        }

        return false;
    }

    private void ScanGap(int edgeX, int edgeY, int stepX, int stepY)
    {
        List<PathNode> buffer = placeNodeSizeCheckBufferList;
        PathNode? edgeNode = SetTakingEdgeNode(edgeX, edgeY, buffer);
        PathNode? blockedNode = null;
        for (int i = 1; i <= GapScanNodes; i++)
        {
            if (!AddValidNodeToSizeCheckBuffer(edgeX + stepX * i, edgeY + stepY * i, buffer, out blockedNode))
                break;
        }

        CalcPassUnitSize_From_MyTakingEdgeNode_To_BlockedNode(
            buffer,
            edgeNode,
            blockedNode,
            new Vector3(stepX * GapScanDistance, 0f, stepY * GapScanDistance),
            stepX != 0
        );
    }

    private float MeasureGap(PathNode blockedNode, Vector3 checkDist, bool alongX)
    {
        if (blockedNode.rvo_Obstacle)
        {
            return QueryVisibility(Position, Position + checkDist, MovingOverlapRadius, out Vector3 hit)
                ? float.MaxValue
                : (hit - Position).magnitude;
        }

        float distance = alongX ? Position.x - blockedNode.xCoord : Position.z - blockedNode.zCoord;
        return Math.Abs(distance) - GameMain_.NodeContainor_.NodeSizeHalf - OverlapRadius;
    }
}
