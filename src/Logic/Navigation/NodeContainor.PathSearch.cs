using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace K.Logic;

/// <summary>
/// Path search with Dijkstra's algorithm. Don't add an estimate of the remaining distance (A*): it would choose other paths of the same
/// cost, and so change battles. For the same reason the heap doesn't swap nodes with the same cost, and a node keeps the first of several
/// parents with the same cost.
/// </summary>
public sealed partial class NodeContainor
{
    private const float StraightCost = 10f;
    private const float DiagonalCost = 14f;

    private enum SearchState : byte
    {
        Unseen,
        Open,
        Closed,
    }

    private struct SearchNode
    {
        /// <summary>Cost of the path from the start to this node.</summary>
        public float GroundCost;

        /// <summary>Factor for the cost of a step onto this node. It depends on the unit for which a path is searched.</summary>
        public float StepFactor;
        public int Parent;
        public int SortedIndex;
        public SearchState State;
    }

    private readonly record struct OpenNode(int Index, float GroundCost);

    private readonly BetterList<PathQueue> pathQueue = new();
    private readonly List<Vector3> returnPath = new(100);

    /// <summary>
    /// The squares of the grid, row after row. A border of null surrounds them, so that every square has eight neighbours.
    /// </summary>
    private PathNode?[] searchGrid = [];
    private SearchNode[] searchNodes = [];

    /// <summary>Differences between the index of a square in <see cref="searchGrid"/> and those of its neighbours, row by row.</summary>
    private int[] neighbourOffsets = [];
    private OpenNode[] sortedOpenList = new OpenNode[128];
    private int openCount;

    private void InitSearch(PathNode[][] map)
    {
        int rowLength = width + 2;
        searchGrid = new PathNode?[rowLength * (depth + 2)];
        searchNodes = new SearchNode[searchGrid.Length];
        neighbourOffsets = [-rowLength - 1, -rowLength, -rowLength + 1, -1, 1, rowLength - 1, rowLength, rowLength + 1];
        for (int x = 0; x < width; x++)
        {
            for (int y = 0; y < depth; y++)
                searchGrid[SearchIndex(x, y)] = map[x][y];
        }
    }

    private void ReleaseSearch()
    {
        searchGrid = [];
        searchNodes = [];
    }

    private int SearchIndex(int x, int y) => x + 1 + (y + 1) * (width + 2);

    public void RegisterPathQueue(PathQueue pathQueue)
    {
        if (pathQueue.isWaiting)
            return;
        pathQueue.isWaiting = true;
        this.pathQueue.Add(pathQueue);
    }

    public void UnRegisterPathQueue(PathQueue pathQueue)
    {
        pathQueue.isWaiting = false;
        this.pathQueue.Remove(pathQueue);
    }

    /// <summary>Calculates the path of one waiting request in each frame.</summary>
    public void OnUpdate()
    {
        if (pathQueue.size == 0)
            return;
        PathQueue next = pathQueue[0];
        UnRegisterPathQueue(next);
        FindPath(next);
    }

    public void FindPath(PathQueue pathQueue)
    {
        if (pathQueue.pathClacComplete == null)
            return;
        pathQueue.path.Clear();
        FindPath(pathQueue.requestUnit, pathQueue.requestUnit.UnitProp.MOVETYPE, pathQueue.StartPos, pathQueue.EndPos, pathQueue.path);
        pathQueue.pathClacComplete(pathQueue.path);
    }

    /// <summary>Finds a path. It is a straight line if there is no usable start or end, or if both are on the same square.</summary>
    public void FindPath(Unit unit, enumUnitMoveType moveType, Vector3 startPosition, Vector3 endPosition, List<Vector3> path)
    {
        bool flies = moveType == enumUnitMoveType.FLY;
        PathNode? startNode = FindClosestNode(startPosition);
        if (!flies && !startNode.walkable)
            startNode = FindClosestNode_Around(startPosition, unit);
        PathNode? endNode = flies ? FindClosestNode(endPosition) : FindClosestNode_Around(endPosition, unit);
        if (startNode == null || endNode == null || startNode.ID == endNode.ID)
        {
            path.Clear();
            path.Add(startPosition);
            path.Add(endPosition);
            return;
        }
        FindPath_Internal(unit, moveType, startNode, endNode, path);
    }

    private void FindPath_Internal(Unit unit, enumUnitMoveType moveType, PathNode start, PathNode end, List<Vector3> path)
    {
        Walker walker = new(unit, moveType);
        Array.Clear(searchNodes);
        openCount = 0;
        int startIndex = SearchIndex(start.x, start.y);
        int endIndex = SearchIndex(end.x, end.y);
        searchNodes[startIndex].Parent = -1;
        BHInsertNode(startIndex, 0f);
        while (openCount > 0)
        {
            int index = BHGetLowest();
            searchNodes[index].State = SearchState.Closed;
            if (index == endIndex)
            {
                CollectPath(index, path);
                return;
            }
            NeighbourCheck(index, walker);
        }

        // The end can't be reached. Go to the reachable node nearest to it, and from there straight on until an obstacle stops the unit.
        CollectPath(FindNearestReached(startIndex, end.position), path);
        path.Add(end.position);
    }

    /// <summary>
    /// Returns the node nearest to a place among all that the search has reached. Of several with the same distance it is the one with the
    /// lowest path cost.
    /// </summary>
    private int FindNearestReached(int startIndex, Vector3 place)
    {
        int nearest = startIndex;
        float nearestDistSq = (searchGrid[startIndex]!.position - place).sqrMagnitude;
        for (int i = 0; i < searchNodes.Length; i++)
        {
            // Parent is 0 for nodes that were not reached or that the unit can't enter, and -1 for the start.
            if (searchNodes[i].Parent <= 0)
                continue;
            float distSq = (searchGrid[i]!.position - place).sqrMagnitude;
            if (distSq < nearestDistSq || (distSq == nearestDistSq && searchNodes[i].GroundCost < searchNodes[nearest].GroundCost))
            {
                nearest = i;
                nearestDistSq = distSq;
            }
        }
        return nearest;
    }

    private void CollectPath(int index, List<Vector3> path)
    {
        returnPath.Clear();
        for (; index >= 0; index = searchNodes[index].Parent)
            returnPath.Add(searchGrid[index]!.position);
        for (int i = returnPath.Count - 1; i >= 0; i--)
            path.Add(returnPath[i]);
    }

    /// <summary>The values of the unit that the search needs for every node.</summary>
    private readonly struct Walker
    {
        public readonly Unit Unit;
        public readonly bool IsFlying;
        public readonly enumTeam Team;
        public readonly float Mass;
        public readonly float MovingOverlapRadius;

        public Walker(Unit unit, enumUnitMoveType moveType)
        {
            Unit = unit;
            IsFlying = moveType == enumUnitMoveType.FLY;
            Team = unit.Team;
            Mass = unit.Status.Mass;
            MovingOverlapRadius = unit.MovingOverlapRadius;
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool CanEnter(PathNode node) =>
            IsFlying
            || (node.walkable && !node.walkableBlockByAbility)
            || node.walkableEdgeByCanNotMoveUnit
            || (node.walkableCheckTargetTeam != enumTeam.All && node.walkableCheckTargetTeam != Team);
    }

    private void NeighbourCheck(int current, in Walker walker)
    {
        SearchNode[] nodes = searchNodes;
        float currentCost = nodes[current].GroundCost;
        for (int i = 0; i < neighbourOffsets.Length; i++)
        {
            int offset = neighbourOffsets[i];
            ref SearchNode next = ref nodes[current + offset];
            if (next.State == SearchState.Closed)
                continue;

            // In neighbourOffsets, 1, 3, 4 and 6 are the straight steps and the others the diagonal ones.
            bool isStraight = i is 1 or 3 or 4 or 6;
            if (!isStraight)
            {
                int besideAlongY = current + neighbourOffsets[i < 3 ? 1 : 6];
                int besideAlongX = current + neighbourOffsets[i is 0 or 5 ? 3 : 4];
                if (!CanPassDiagonally(besideAlongY, besideAlongX, walker))
                    continue;
            }

            float length = isStraight ? StraightCost : DiagonalCost;
            if (next.State == SearchState.Open)
            {
                float cost = currentCost + length * next.StepFactor;
                if (cost < next.GroundCost)
                {
                    next.Parent = current;
                    BHSortNode(current + offset, cost);
                }
                continue;
            }

            PathNode? node = searchGrid[current + offset];
            if (node == null || !walker.CanEnter(node))
            {
                next.State = SearchState.Closed;
                continue;
            }
            // Each extra cost is a multiple of the step's length. So this factor is the same for steps from all neighbours, and is
            // calculated only once.
            next.StepFactor = CalcMovementCost(1f, walker.Unit, walker.Mass, walker.MovingOverlapRadius, node);
            next.Parent = current;
            BHInsertNode(current + offset, currentCost + length * next.StepFactor);
        }
    }

    /// <summary>
    /// Returns false if a step of the unit's path is diagonal and both squares beside it are blocked now, for example by a new building.
    /// </summary>
    public bool CanStep(Unit unit, PathNode from, PathNode to) =>
        Math.Abs(from.x - to.x) != 1
        || Math.Abs(from.y - to.y) != 1
        || CanPassDiagonally(SearchIndex(from.x, to.y), SearchIndex(to.x, from.y), new Walker(unit, unit.UnitProp.MOVETYPE));

    /// <summary>
    /// Returns true if the unit can enter at least one of the two squares beside a diagonal step. Otherwise it would pass between two
    /// blocked squares that touch at a corner.
    /// </summary>
    private bool CanPassDiagonally(int one, int other, in Walker walker) =>
        (searchGrid[one] is { } first && walker.CanEnter(first)) || (searchGrid[other] is { } second && walker.CanEnter(second));

    /// <summary>
    /// The cost of a step onto a node. For ground units it is higher next to buildings, in gaps that are narrower than the unit, and where
    /// a unit with at least the same mass stands still to fight, unless that unit is the target.
    /// </summary>
    public float CalcMovementCost(float movementCost, Unit unit, float selfMass, float selfMovingOverlapRadius, PathNode node)
    {
        if (!unit.IsGroundMoveType())
            return movementCost;

        if (
            selfMass <= node.occupiedUnitMass
            && node.occupiedUnitMassEntityID != unit.EntityId
            && !(unit.HasTarget() && unit.TargetEntityId == node.occupiedUnitMassEntityID)
        )
            movementCost = movementCost * 3f + movementCost;
        if (node.walkableEdgeByCanNotMoveUnit)
            movementCost += movementCost * 0.5f * node.GetMakingEdgeUnitCount();
        if (node.GetCurrentCanPassUnitSize() < 2f * selfMovingOverlapRadius)
            movementCost += movementCost * 3f;
        return movementCost;
    }

    private void BHInsertNode(int index, float groundCost)
    {
        if (openCount == sortedOpenList.Length)
            Array.Resize(ref sortedOpenList, openCount * 2);
        searchNodes[index].State = SearchState.Open;
        searchNodes[index].SortedIndex = openCount++;
        BHSortNode(index, groundCost);
    }

    /// <summary>Sets the cost of an open node, which is new or has got a lower cost, and moves it up in the heap.</summary>
    private void BHSortNode(int index, float groundCost)
    {
        SearchNode[] nodes = searchNodes;
        OpenNode[] heap = sortedOpenList;
        int place = nodes[index].SortedIndex;
        while (place > 0)
        {
            int parentPlace = (place - 1) / 2;
            OpenNode parent = heap[parentPlace];
            if (!(groundCost < parent.GroundCost))
                break;
            heap[place] = parent;
            nodes[parent.Index].SortedIndex = place;
            place = parentPlace;
        }
        heap[place] = new OpenNode(index, groundCost);
        nodes[index].SortedIndex = place;
        nodes[index].GroundCost = groundCost;
    }

    /// <summary>
    /// Removes the open node with the lowest cost from the heap and returns it. Of two children with the same cost the left one moves up.
    /// </summary>
    private int BHGetLowest()
    {
        SearchNode[] nodes = searchNodes;
        OpenNode[] heap = sortedOpenList;
        int lowest = heap[0].Index;
        OpenNode sinking = heap[--openCount];
        // The place behind the last node gets an infinite cost. So the loop can compare two children, even if the second one doesn't exist.
        heap[openCount] = new OpenNode(-1, float.PositiveInfinity);
        int place = 0;
        for (int child = 1; child < openCount; child = 2 * place + 1)
        {
            child += heap[child + 1].GroundCost < heap[child].GroundCost ? 1 : 0;
            OpenNode rising = heap[child];
            if (!(sinking.GroundCost > rising.GroundCost))
                break;
            heap[place] = rising;
            nodes[rising.Index].SortedIndex = place;
            place = child;
        }
        if (openCount > 0)
        {
            heap[place] = sinking;
            nodes[sinking.Index].SortedIndex = place;
        }
        return lowest;
    }
}
