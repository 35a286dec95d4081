using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The path search. There is no estimate of the way that is left, on purpose: one would choose other paths.
/// Equal costs never change places, and a node keeps the first parent that reached it.
/// </summary>
public partial class NodeContainor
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
        /// <summary>Cost of the way from the start.</summary>
        public float GroundCost;

        /// <summary>How many times its length a step onto the node costs this unit.</summary>
        public float StepFactor;
        public int Parent;
        public int SortedIndex;
        public SearchState State;
    }

    private readonly BetterList<PathQueue> pathQueue = new();
    private readonly List<Vector3> returnPath = new(100);
    private SearchNode[] searchNodes = [];
    private int[] sortedOpenList = new int[128];
    private int openCount;
    private PathNode? startNode;
    private PathNode? endNode;

    public void RegisterPathQueue(PathQueue pathQueue) => this.pathQueue.Add(pathQueue);

    public void UnRegisterPathQueue(PathQueue pathQueue) => this.pathQueue.Remove(pathQueue);

    /// <summary>Serves one request a frame.</summary>
    public void OnUpdate()
    {
        if (pathQueue.size > 0)
        {
            FindPath(pathQueue[0]);
            pathQueue.RemoveAt(0);
        }
    }

    public void FindPath(PathQueue pathQueue)
    {
        if (pathQueue.pathClacComplete == null)
            return;
        pathQueue.path.Clear();
        FindPath(pathQueue.requestUnit, pathQueue.requestUnit.UnitProp.MOVETYPE, pathQueue.StartPos, pathQueue.EndPos, pathQueue.path);
        pathQueue.pathClacComplete(pathQueue.path);
    }

    /// <summary>Without a usable start or end, or with both on one square, the path is the straight line.</summary>
    public void FindPath(Unit unit, enumUnitMoveType moveType, Vector3 startPosition, Vector3 endPosition, List<Vector3> path)
    {
        startNode = FindClosestNode(startPosition);
        if (moveType == enumUnitMoveType.FLY)
        {
            endNode = FindClosestNode(endPosition);
        }
        else
        {
            if (!startNode.walkable)
                startNode = FindClosestNode_Around(startPosition, unit);
            endNode = FindClosestNode_Around(endPosition, unit);
        }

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
        var walker = new Walker(unit, moveType);
        Array.Clear(searchNodes);
        openCount = 0;
        searchNodes[start.ID].Parent = -1;
        BHInsertNode(start.ID, 0f);
        while (openCount > 0)
        {
            int id = BHGetLowest();
            searchNodes[id].State = SearchState.Closed;
            if (id == end.ID)
            {
                CollectPath(id, path);
                return;
            }
            NeighbourCheck(id, walker);
        }

        // Walled off: head straight for it and let the crowd's walls stop the unit.
        path.Add(start.position);
        path.Add(end.position);
    }

    private void CollectPath(int id, List<Vector3> path)
    {
        returnPath.Clear();
        for (; id >= 0; id = searchNodes[id].Parent)
            returnPath.Add(mapNode![id % width][id / width].position);
        for (int i = returnPath.Count - 1; i >= 0; i--)
            path.Add(returnPath[i]);
    }

    /// <summary>What the search asks of the unit again and again.</summary>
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

        public bool CanEnter(PathNode node)
            => IsFlying
            || (node.walkable && !node.walkableBlockByAbility)
            || node.walkableEdgeByCanNotMoveUnit
            || (node.walkableCheckTargetTeam != enumTeam.All && node.walkableCheckTargetTeam != Team);
    }

    private void NeighbourCheck(int currentId, in Walker walker)
    {
        SearchNode[] nodes = searchNodes;
        int x = currentId % width;
        int y = currentId / width;
        int lastX = Math.Min(x + 1, width - 1);
        int lastY = Math.Min(y + 1, depth - 1);
        float currentCost = nodes[currentId].GroundCost;
        for (int i = Math.Max(y - 1, 0); i <= lastY; i++)
        {
            for (int j = Math.Max(x - 1, 0); j <= lastX; j++)
            {
                int id = j + i * width;
                ref SearchNode next = ref nodes[id];
                if (next.State == SearchState.Closed)
                    continue;
                if (next.State == SearchState.Open)
                {
                    float cost = currentCost + GetMovementCost(x, y, j, i) * next.StepFactor;
                    if (cost < next.GroundCost)
                    {
                        next.Parent = currentId;
                        BHSortNode(id, cost);
                    }
                    continue;
                }

                PathNode node = mapNode![j][i];
                if (!walker.CanEnter(node))
                {
                    next.State = SearchState.Closed;
                    continue;
                }
                // Every surcharge multiplies, so one look at the node serves all steps onto it.
                next.StepFactor = CalcMovementCost(1f, walker.Unit, walker.Mass, walker.MovingOverlapRadius, node);
                next.Parent = currentId;
                BHInsertNode(id, currentCost + GetMovementCost(x, y, j, i) * next.StepFactor);
            }
        }
    }

    private static float GetMovementCost(int x, int y, int j, int i) => x == j || y == i ? StraightCost : DiagonalCost;

    /// <summary>What a step onto a node costs: more where a heavy unit fights, along structures and through gaps.</summary>
    public float CalcMovementCost(float movementCost, Unit unit, float selfMass, float selfMovingOverlapRadius, PathNode node)
    {
        if (!unit.IsGroundMoveType())
            return movementCost;

        if (selfMass <= node.occupiedUnitMass && node.occupiedUnitMassEntityID != unit.EntityId
            && !(unit.HasTarget() && unit.TargetEntityId == node.occupiedUnitMassEntityID))
            movementCost = movementCost * 3f + movementCost;
        if (node.walkableEdgeByCanNotMoveUnit)
            movementCost += movementCost * 0.5f * node.GetMakingEdgeUnitCount();
        if (node.GetCurrentCanPassUnitSize() < 2f * selfMovingOverlapRadius)
            movementCost += movementCost * 3f;
        return movementCost;
    }

    private void BHInsertNode(int id, float groundCost)
    {
        if (openCount == sortedOpenList.Length)
            Array.Resize(ref sortedOpenList, openCount * 2);
        searchNodes[id].State = SearchState.Open;
        searchNodes[id].SortedIndex = openCount++;
        BHSortNode(id, groundCost);
    }

    /// <summary>Gives an open node a lower cost and lets it rise.</summary>
    private void BHSortNode(int id, float groundCost)
    {
        SearchNode[] nodes = searchNodes;
        int[] heap = sortedOpenList;
        int place = nodes[id].SortedIndex;
        while (place > 0)
        {
            int parentPlace = (place - 1) / 2;
            int parentId = heap[parentPlace];
            if (!(groundCost < nodes[parentId].GroundCost))
                break;
            heap[place] = parentId;
            nodes[parentId].SortedIndex = place;
            place = parentPlace;
        }
        heap[place] = id;
        nodes[id].SortedIndex = place;
        nodes[id].GroundCost = groundCost;
    }

    /// <summary>Takes the cheapest open node; of equal children the left one moves up.</summary>
    private int BHGetLowest()
    {
        SearchNode[] nodes = searchNodes;
        int[] heap = sortedOpenList;
        int lowest = heap[0];
        openCount--;
        if (openCount == 0)
            return lowest;

        int sinking = heap[openCount];
        float cost = nodes[sinking].GroundCost;
        int place = 0;
        while (true)
        {
            int child = 2 * place + 1;
            if (child >= openCount)
                break;
            if (child + 1 < openCount && nodes[heap[child + 1]].GroundCost < nodes[heap[child]].GroundCost)
                child++;
            int childId = heap[child];
            if (!(cost > nodes[childId].GroundCost))
                break;
            heap[place] = childId;
            nodes[childId].SortedIndex = place;
            place = child;
        }
        heap[place] = sinking;
        nodes[sinking].SortedIndex = place;
        return lowest;
    }
}
