using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The walking grid of one match.</summary>
public partial class NodeContainor
{
    public struct RVOObstacleRect
    {
        public RVO.Vector2 LT;
        public RVO.Vector2 RB;
    }

    public const int PATH_FIND_LIST_CAPACITY = 100;

    private readonly GameMain gameMain_;

    public NodeContainor(GameMain gameMain) => gameMain_ = gameMain;

    public int depth { get; set; }

    public int width { get; set; }

    public int MapNodeLength => depth * width;

    public int nodeSize { get; set; }

    public float NodeSizeHalf => throw new NotImplementedException();

    public float NodeSize_Sqrt => throw new NotImplementedException();

    public float WidthSize => throw new NotImplementedException();

    public PathNode[][]? mapNode { get; private set; }

    public PathNode[][]? cacheNode { get; private set; }

    public void Init(int depth, int width, int nodeSize, PathNode[] nodes) => throw new NotImplementedException();

    public void Init_Preview() => throw new NotImplementedException();

    public void Reset() => throw new NotImplementedException();

    public void Release() => throw new NotImplementedException();

    public bool ConvertToNodeXY(Vector3 pos, out int x, out int y) => throw new NotImplementedException();

    public void ConvertToNodeXY_ClampMapSize(Vector3 pos, out int x, out int y) => throw new NotImplementedException();

    public void ConvertToPosition(int nodeX, int nodeY, out float x, out float z) => throw new NotImplementedException();

    public void CalcNodePositionAndOccupiedMinMax(Vector3 position, float overlapRadius, out int x, out int y, out int minmax) => throw new NotImplementedException();

    public PathNode FindClosestNode(Vector3 pos) => throw new NotImplementedException();

    public PathNode? GetPathNode(int x, int y) => throw new NotImplementedException();

    public PathNode? FindNodeID(int id) => throw new NotImplementedException();

    public bool IsWalkableNode(int x, int y) => throw new NotImplementedException();

    public bool IsWalkableNode(PathNode node, Unit unit) => throw new NotImplementedException();

    public bool IsRvoObstacleNode(int x, int y) => throw new NotImplementedException();

    public bool IsRvoObstacle_OR_InvalidPos(Vector3 pos) => throw new NotImplementedException();

    public int GetFieldIndex(Unit unit) => throw new NotImplementedException();

    public void Callback_ObstacleNode(GameMain gameMain) => throw new NotImplementedException();

    public PathNode? FindClosestNode_Around(Vector3 targetPos, Unit unit) => throw new NotImplementedException();

    public PathNode? FindTargetAroundNode(Vector3 targetPos, int targetNodeX, int targetNodeY, int range, Unit unit) => throw new NotImplementedException();

    public PathNode? FindClosestNode_withInRadius_n_CloseNode(Vector3 seekerPos, Vector3 targetPos, float radius) => throw new NotImplementedException();

    public PathNode? FindClosestNode_withOutCloseNode_inRadius_nCheckDragArea(enumUnitMoveType moveType, Vector3 targetPos, float radius, int[][] dragArea, enumTeam team) => throw new NotImplementedException();

    public PathNode? CheckCanDrop_withOutCloseNode_inRadius_nDragArea(enumUnitMoveType moveType, PathNode? node, float radius, int[][] dragArea, enumTeam team) => throw new NotImplementedException();

    public PathNode? FindWalkableNode(enumTeam team, Vector3 pos, int radius) => throw new NotImplementedException();

    public void RegisterPathQueue(PathQueue pathQueue) => throw new NotImplementedException();

    public void UnRegisterPathQueue(PathQueue pathQueue) => throw new NotImplementedException();

    public void OnUpdate() => throw new NotImplementedException();

    public void FindPath(PathQueue pathQueue) => throw new NotImplementedException();

    public void FindPath(Unit unit, enumUnitMoveType moveType, Vector3 startPosition, Vector3 endPosition, List<Vector3> path) => throw new NotImplementedException();

    public float CalcMovementCost(float movementCost, Unit unit, float selfMass, float selfMovingOverlapRadius, PathNode node) => throw new NotImplementedException();
}
