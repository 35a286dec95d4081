using System;

namespace K.Logic;

/// <summary>
/// Searches for the nearest usable square. The searches differ in their order or in their rule for squares with the same distance. A change
/// of either would change battles.
/// </summary>
public sealed partial class NodeContainor
{
    /// <summary>Returns the square at a position if it is walkable, else the result of <see cref="FindTargetAroundNode"/>.</summary>
    public PathNode? FindClosestNode_Around(Vector3 targetPos, Unit unit)
    {
        ConvertToNodeXY_ClampMapSize(targetPos, out int x, out int y);
        PathNode? node = GetPathNode(x, y);
        return node is { walkable: true } ? node : FindTargetAroundNode(targetPos, x, y, depth, unit);
    }

    /// <summary>
    /// Searches rings of growing size around the target. Returns the square nearest to the unit in the first ring with a usable one.
    /// </summary>
    public PathNode? FindTargetAroundNode(Vector3 targetPos, int targetNodeX, int targetNodeY, int range, Unit unit)
    {
        // If the position lies exactly between two squares, the rings are one square smaller, so that their centre is between the two.
        int borderX = targetPos.x % 1f == 0f ? -1 : 0;
        int borderZ = targetPos.z % 1f == 0f ? -1 : 0;
        bool fromTop =
            unit.Team == enumTeam.Red || (unit.Team != enumTeam.Blue && GetPathNode(targetNodeX, targetNodeY) is { zCoord: > 0f });
        Vector3 unitPos = unit.Position;
        for (int i = 1; i <= range; i++)
        {
            int bottom = targetNodeY - i;
            int top = targetNodeY + i + borderZ;
            PathNodeRing ring = new(targetNodeX + i + borderX, fromTop ? top : bottom, targetNodeX - i, fromTop ? bottom : top);
            PathNode? nearest = null;
            float nearestDistSq = float.MaxValue;
            while (ring.Next(out int x, out int y))
                CheckAroundNode(GetPathNode(x, y), unit, unitPos, ref nearest, ref nearestDistSq);
            if (nearest != null)
                return nearest;
        }
        return null;
    }

    private void CheckAroundNode(PathNode? node, Unit unit, Vector3 unitPos, ref PathNode? nearestNode, ref float curNearestDistSQ)
    {
        if (node == null || !IsWalkableNode(node, unit))
            return;
        float distSq = (node.position - unitPos).sqrMagnitude;
        if (distSq < curNearestDistSQ)
        {
            curNearestDistSQ = distSq;
            nearestNode = node;
        }
    }

    /// <summary>
    /// Returns the walkable square nearest to the seeker, within a radius around the target. The radius grows until there is one, or until
    /// it is larger than the map.
    /// </summary>
    public PathNode? FindClosestNode_withInRadius_n_CloseNode(Vector3 seekerPos, Vector3 targetPos, float radius)
    {
        ConvertToNodeXY_ClampMapSize(targetPos, out int centreX, out int centreY);
        int longerSide = Math.Max(width, depth);
        if (longerSide == 0)
            return null;
        float targetDistance = (targetPos - seekerPos).magnitude;
        // With NaN no square is near enough. If the radius is NaN, the loop would also never end.
        if (float.IsNaN(targetDistance + radius))
            return null;
        while (true)
        {
            int rings = Math.Max(K.Utils.Math.CeilToInt(radius / size), size);
            float reach = targetDistance + radius;
            PathNode? nearest = null;
            float nearestDistance = float.MaxValue;
            CheckCloseNode(centreX, centreY, seekerPos, reach, ref nearest, ref nearestDistance);
            for (int n = 1; n <= Math.Min(rings, longerSide); n++)
            {
                PathNodeRing ring = PathNodeRing.Around(centreX, centreY, n);
                while (ring.Next(out int x, out int y))
                    CheckCloseNode(x, y, seekerPos, reach, ref nearest, ref nearestDistance);
            }
            if (nearest != null || rings > longerSide)
                return nearest;
            radius += size;
        }
    }

    private void CheckCloseNode(int x, int y, Vector3 seekerPos, float reach, ref PathNode? nearest, ref float nearestDistance)
    {
        if (GetPathNode(x, y) is not { walkable: true } node)
            return;
        float distance = (node.position - seekerPos).magnitude;
        if (distance <= reach && distance < nearestDistance)
        {
            nearest = node;
            nearestDistance = distance;
        }
    }

    /// <summary>
    /// Searches a position, and then rings of growing size around it, for a square where a card of this size fits into the team's drop
    /// area. Returns the nearest such square of the first ring that has one, or null.
    /// </summary>
    public PathNode? FindClosestNode_withOutCloseNode_inRadius_nCheckDragArea(
        enumUnitMoveType moveType,
        Vector3 targetPos,
        float radius,
        int[][] dragArea,
        enumTeam team
    )
    {
        ConvertToNodeXY_ClampMapSize(targetPos, out int centreX, out int centreY);
        PathNode? closest = CheckCanDrop_withOutCloseNode_inRadius_nDragArea(
            moveType,
            GetPathNode(centreX, centreY),
            radius,
            dragArea,
            team
        );
        for (int n = 1; n <= Math.Max(width, depth) && closest == null; n++)
        {
            float closestDistance = float.MaxValue;
            PathNodeRing ring = PathNodeRing.Around(centreX, centreY, n);
            while (ring.Next(out int x, out int y))
            {
                PathNode? node = CheckCanDrop_withOutCloseNode_inRadius_nDragArea(moveType, GetPathNode(x, y), radius, dragArea, team);
                if (node == null)
                    continue;
                float distance = (node.position - targetPos).magnitude;
                if (distance <= closestDistance)
                {
                    closest = node;
                    closestDistance = distance;
                }
            }
        }
        return closest;
    }

    /// <summary>
    /// Returns the node if the team can drop cards on all squares within half of <paramref name="radius"/>, else null. Squares outside of
    /// the map count as closed. <paramref name="moveType"/> has no effect.
    /// </summary>
    public PathNode? CheckCanDrop_withOutCloseNode_inRadius_nDragArea(
        enumUnitMoveType moveType,
        PathNode? node,
        float radius,
        int[][] dragArea,
        enumTeam team
    )
    {
        if (node == null)
            return null;
        int reach = Math.Max((int)(radius * 0.5f), 0);
        for (int x = node.x - reach; x <= node.x + reach; x++)
        {
            for (int y = node.y - reach; y <= node.y + reach; y++)
            {
                if (!ContainerExtension.Valid(dragArea, x, y) || !GameLevel.GetBoolTeamBitDragable(dragArea[x][y], team))
                    return null;
            }
        }
        return node;
    }

    /// <summary>
    /// Returns the first walkable square around a position, or null if there is none nearer than the radius. The search goes through
    /// diamonds of growing size and starts in the direction of the enemy.
    /// </summary>
    public PathNode? FindWalkableNode(enumTeam team, Vector3 pos, int radius) =>
        team == enumTeam.Red ? FindWalkableNode_RedTeam(pos, radius) : FindWalkableNode_BlueTeam(pos, radius);

    public PathNode? FindWalkableNode_RedTeam(Vector3 pos, int radius) => FindWalkableNode(pos, radius, -1);

    public PathNode? FindWalkableNode_BlueTeam(Vector3 pos, int radius) => FindWalkableNode(pos, radius, 1);

    private PathNode? FindWalkableNode(Vector3 pos, int radius, int forward)
    {
        ConvertToNodeXY_ClampMapSize(pos, out int centreX, out int centreY);
        PathNode? found = WalkableOrNull(centreX, centreY);
        for (int i = 1; i < Math.Min(radius, width + depth) && found == null; i++)
        {
            found = WalkableOrNull(centreX, centreY + forward * i) ?? WalkableOrNull(centreX, centreY - forward * i);
            for (int m = 1; m < i && found == null; m++)
            {
                int dx = forward * m;
                int dy = forward * (i - m);
                found =
                    WalkableOrNull(centreX + dx, centreY + dy)
                    ?? WalkableOrNull(centreX - dx, centreY + dy)
                    ?? WalkableOrNull(centreX - dx, centreY - dy)
                    ?? WalkableOrNull(centreX + dx, centreY - dy);
            }
            found ??= WalkableOrNull(centreX + forward * i, centreY) ?? WalkableOrNull(centreX - forward * i, centreY);
        }
        return found;
    }

    private PathNode? WalkableOrNull(int x, int y) => GetPathNode(x, y) is { walkable: true } node ? node : null;
}
