using System.Collections.Generic;

namespace K.Logic;

// Tells the collision avoidance which squares are not walkable.
public sealed partial class NodeContainor
{
    /// <summary>
    /// A rectangle of squares that are not walkable. <see cref="LT"/> is the corner with the largest x and z, <see cref="RB"/> the one with
    /// the smallest.
    /// </summary>
    public struct RVOObstacleRect
    {
        public RVO.Vector2 LT;
        public RVO.Vector2 RB;
    }

    /// <summary>
    /// Adds obstacles to the collision avoidance where squares are not walkable. In each column, such squares that touch form a strip.
    /// Strips in neighbouring columns become one rectangle if they begin and end in the same rows.
    /// </summary>
    public void Callback_ObstacleNode(GameMain gameMain)
    {
        List<RVOObstacleRect> rects = new();
        for (int x = 0; x < width; x++)
        {
            int runStart = -1;
            for (int y = 0; y <= depth; y++)
            {
                PathNode? node = GetPathNode(x, y);
                if (node is { walkable: false })
                {
                    node.rvo_Obstacle = true;
                    if (runStart < 0)
                        runStart = y;
                }
                else if (runStart >= 0)
                {
                    AddStrip(rects, mapNode![x][runStart], mapNode[x][y - 1]);
                    runStart = -1;
                }
            }
        }

        for (int i = 0; i < rects.Count; i++)
        {
            RVO.Vector2 max = rects[i].LT;
            RVO.Vector2 min = rects[i].RB;
            List<RVO.Vector2> corners = new() { max, new(min.x_, max.y_), min, new(max.x_, min.y_) };
            gameMain.RvoSimulator.addObstacle(corners, RVO.Agent.LayerGround);
            gameMain.GameLevel_?.AddRVOObstacleVertForDebug(corners);
        }
    }

    private void AddStrip(List<RVOObstacleRect> rects, PathNode first, PathNode last)
    {
        double top = first.xCoord + nodeHalfSize;
        double bottom = first.xCoord - nodeHalfSize;
        double left = last.zCoord + nodeHalfSize;
        double right = first.zCoord - nodeHalfSize;
        for (int i = 0; i < rects.Count; i++)
        {
            RVOObstacleRect rect = rects[i];
            if (rect.LT.y_ == left && rect.RB.y_ == right && rect.LT.x_ == bottom)
            {
                rect.LT = new RVO.Vector2(top, left);
                rects[i] = rect;
                return;
            }
        }
        rects.Add(new RVOObstacleRect { LT = new RVO.Vector2(top, left), RB = new RVO.Vector2(bottom, right) });
    }
}
