using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The walking grid of one match. Its squares are called nodes (<see cref="PathNode"/>). Columns are counted along the world's x, and rows
/// along its z. Each square is one world unit wide, because <see cref="nodeSize"/> is 1 on all boards. A node's id is x + y * width.
/// </summary>
public sealed partial class NodeContainor
{
    private const int PreviewSize = 100;

    /// <summary>
    /// Distance that units keep from the edge of the field. A position exactly on the far edge would belong to no square.
    /// </summary>
    private const double EdgeMargin = 0.01;

    private readonly GameMain match;
    private Dictionary<int, PathNode> dicNode = new();
    private int size;
    private float nodeHalfSize;
    private float originX;
    private float originZ;

    /// <summary>The area that units can't leave.</summary>
    private (double Left, double Bottom, double Right, double Top) edge;

    /// <summary>The x positions at which the first and the second third of the map's width end.</summary>
    private (float First, float Second) thirds;

    /// <summary>
    /// Returned by <see cref="FindClosestNode"/> if the map has no square there, so that a broken map doesn't stop the battle.
    /// </summary>
    private readonly PathNode missingNode = new(-1, 0, 0, 0f, 0f, 0f, false, null);

    public NodeContainor(GameMain gameMain) => match = gameMain;

    public int depth { get; set; }

    public int width { get; set; }

    public int MapNodeLength => depth * width;

    public int nodeSize
    {
        get => size;
        set
        {
            size = value;
            nodeHalfSize = value * 0.5f;
            NodeSize_Sqrt = value * value;
        }
    }

    public float NodeSizeHalf => nodeHalfSize;

    /// <summary>The square of the node size, despite the name.</summary>
    public float NodeSize_Sqrt { get; private set; }

    public float WidthSize { get; private set; }

    /// <summary>Indexed by column, then row.</summary>
    public PathNode[][]? mapNode { get; private set; }

    public void Init(int depth, int width, int nodeSize, PathNode[] nodes)
    {
        dicNode = new Dictionary<int, PathNode>(nodes.Length);
        this.depth = depth;
        this.width = width;
        this.nodeSize = nodeSize;
        mapNode = new PathNode[width][];
        for (int x = 0; x < width; x++)
            mapNode[x] = new PathNode[depth];

        for (int i = 0; i < nodes.Length; i++)
            PlaceNode(mapNode, nodes[i]);

        originX = GetPathNode(0, 0)?.xCoord ?? 0f;
        originZ = GetPathNode(0, 0)?.zCoord ?? 0f;
        WidthSize = nodeSize * width;
        double left = originX - nodeHalfSize + EdgeMargin;
        double bottom = originZ - nodeHalfSize + EdgeMargin;
        edge = (left, bottom, left + width - 2 * EdgeMargin, bottom + depth - 2 * EdgeMargin);
        float firstThird = -WidthSize * 0.5f + WidthSize / 3f;
        thirds = (firstThird, firstThird + WidthSize / 3f);
        InitSearch(mapNode);
        // A request that is left over from the last battle would delay the first path search of this one by a frame.
        pathQueue.Clear();
    }

    private void PlaceNode(PathNode[][] map, PathNode node)
    {
        string? failure = null;
        if (ContainerExtension.Valid(map, node.x, node.y))
            map[node.x][node.y] = node;
        else
            failure = "Node outside the map";
        if (failure == null && !dicNode.TryAdd(node.ID, node))
            failure = "Node id given twice";
        if (failure != null)
            LogicMain.DebugLog_.LogErrorFormat(
                "{0} Not exactly ArraySize. mapNode({1}, {2}). But TryAccess ({3}, {4})",
                failure,
                map.Length,
                map.Length == 0 ? 0 : map[0].Length,
                node.x,
                node.y
            );
    }

    /// <summary>Creates an open field for previews of cards and boards.</summary>
    public void Init_Preview(int width = PreviewSize, int depth = PreviewSize)
    {
        PathNode[] nodes = new PathNode[width * depth];
        for (int x = 0; x < width; x++)
        {
            for (int y = 0; y < depth; y++)
            {
                int id = x + y * width;
                nodes[id] = new PathNode(id, x, y, 0.5f + (x - width / 2), 0f, 0.5f + (y - depth / 2), true, null);
            }
        }
        Init(depth, width, 1, nodes);
    }

    public void Reset()
    {
        nodeSize = 0;
        depth = 0;
        width = 0;
        mapNode = null;
        ReleaseSearch();
    }

    public void Release()
    {
        dicNode = new Dictionary<int, PathNode>();
        ReleaseSearch();
    }

    /// <summary>Calculates the square at a position. Returns false if it is outside of the grid.</summary>
    public bool ConvertToNodeXY(Vector3 pos, out int x, out int y)
    {
        x = (int)MathF.Floor(pos.x + nodeHalfSize - originX);
        y = (int)MathF.Floor(pos.z + nodeHalfSize - originZ);
        return IsInside(x, y);
    }

    public void ConvertToNodeXY_ClampMapSize(Vector3 pos, out int x, out int y)
    {
        ConvertToNodeXY(pos, out x, out y);
        x = Math.Max(Math.Min(x, width - 1), 0);
        y = Math.Max(Math.Min(y, depth - 1), 0);
    }

    /// <summary>Returns true if a position is outside of the field. The other results are the nearest position inside.</summary>
    public bool IsBeyondEdge(double x, double z, out double nearestX, out double nearestZ)
    {
        nearestX = x;
        nearestZ = z;
        if ((x >= edge.Left && x <= edge.Right && z >= edge.Bottom && z <= edge.Top) || width < 1)
            return false;
        nearestX = Math.Min(Math.Max(x, edge.Left), edge.Right);
        nearestZ = Math.Min(Math.Max(z, edge.Bottom), edge.Top);
        return true;
    }

    /// <summary>World x of a column. Columns are counted from the left, as the team sees the field.</summary>
    public float GetWidthPos(enumTeam team, int column)
    {
        if (mapNode is not { Length: > 0 } map)
            return 0f;
        return team == enumTeam.Blue ? map[0][0].xCoord + (column * nodeSize) : map[^1][0].xCoord - (column * nodeSize);
    }

    /// <summary>World z of a row. Rows are counted from the team's own end of the field.</summary>
    public float GetDepthPos(enumTeam team, int row)
    {
        if (mapNode is not { Length: > 0 } map)
            return 0f;
        return team == enumTeam.Blue ? map[0][0].zCoord + (row * nodeSize) : map[0][depth - 1].zCoord - (row * nodeSize);
    }

    public void ConvertToPosition(int nodeX, int nodeY, out float x, out float z)
    {
        x = nodeX + originX;
        z = nodeY + originZ;
    }

    /// <summary>
    /// Calculates the square at a position. <paramref name="minmax"/> is the number of squares in each direction whose centres a circle
    /// around the position can cover.
    /// </summary>
    public void CalcNodePositionAndOccupiedMinMax(Vector3 position, float overlapRadius, out int x, out int y, out int minmax)
    {
        ConvertToNodeXY_ClampMapSize(position, out x, out y);
        minmax = (int)((nodeHalfSize + overlapRadius) / size);
    }

    public PathNode FindClosestNode(Vector3 pos)
    {
        ConvertToNodeXY_ClampMapSize(pos, out int x, out int y);
        return GetPathNode(x, y) ?? missingNode;
    }

    public PathNode? GetPathNode(int x, int y) => IsInside(x, y) ? mapNode![x][y] : null;

    public PathNode? FindNodeID(int id)
    {
        if (dicNode.TryGetValue(id, out PathNode? node))
            return node;
        LogicMain.DebugLog_.LogError("[W] FindNodeID");
        for (int x = 0; x < width; x++)
        {
            for (int y = 0; y < depth; y++)
            {
                if (GetPathNode(x, y) is { } found && found.ID == id)
                    return found;
            }
        }
        return null;
    }

    /// <summary>Counts the changes that <see cref="SetWalkable"/> has made, so that a caller can find out whether there were any.</summary>
    public int WalkableChanges { get; private set; }

    public void SetWalkable(PathNode node, bool walkable)
    {
        if (node.walkable != walkable)
            WalkableChanges++;
        node.walkable = walkable;
    }

    public bool IsWalkableNode(int x, int y) => GetPathNode(x, y) is { walkable: true };

    public bool IsWalkableNode(PathNode node, Unit unit) => node.walkable && !unit.IsFailedPathNode(node);

    public bool IsRvoObstacleNode(int x, int y) => GetPathNode(x, y) is { rvo_Obstacle: true };

    public bool IsRvoObstacle_OR_InvalidPos(Vector3 pos) => !ConvertToNodeXY(pos, out int x, out int y) || IsRvoObstacleNode(x, y);

    /// <summary>
    /// Returns the sixth of the map in which a unit stands: 0 to 2 from left to right on the blue side, 3 to 5 on the red side.
    /// </summary>
    public int GetFieldIndex(Unit unit)
    {
        Vector3 pos = unit.Position;
        int column =
            pos.x < thirds.First ? 0
            : pos.x < thirds.Second ? 1
            : 2;
        return pos.z < 0f ? column : column + 3;
    }

    private bool IsInside(int x, int y) => x >= 0 && y >= 0 && x < width && y < depth && mapNode != null;
}
