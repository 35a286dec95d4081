using System;

namespace K.Logic;

/// <summary>
/// Chooses the next way point of the route across the map. Way points with the same sort index are alternatives, and form one stage of the
/// route. A unit returns to an earlier stage only if the current one has no way point left, see <see cref="OpponentWayIndex"/>. Walking
/// units take the nearest way point ahead, and flying ones go straight to the last stage.
/// </summary>
public sealed partial class PathFinder
{
    private const float MaxAngleFromForward = 60f;

    /// <summary>The way points of the team for which the unit fights. A CONTROL ability makes it fight for the other team.</summary>
    private WayTransform[] Route => ownerUnit.AllyTeamWithConfuse == ownerUnit.Team ? allyWayArray : enemyWayArray;

    /// <summary>
    /// Returns the stage of the nearest way point ahead. Without one the unit is already deep in the enemy's half, for example because it
    /// was summoned beside a Herald there. It then goes to the last stage, not back to an earlier one.
    /// </summary>
    private int SetWaySortIndex()
    {
        WayTransform[] route = Route;
        float reach = Reach;
        Vector3 pos = ownerUnit.Position;
        Vector3 forward = UtilExtension.TeamDir(ownerUnit.AllyTeamWithConfuse);
        int sortIndex = 0;
        float nearest = float.MaxValue;
        for (int i = 0; i < route.Length; i++)
        {
            Vector3 toWay = route[i].Position_ - pos;
            if (
                route[i].sortIndex < targetWaySortIndex
                || !(toWay.magnitude > reach)
                || Vector3.Angle180(forward, toWay) > MaxAngleFromForward
            )
                continue;
            float distance = DistanceToWay(route[i]);
            if (distance <= nearest)
            {
                nearest = distance;
                sortIndex = route[i].sortIndex;
            }
        }
        return nearest < float.MaxValue ? sortIndex : SetWayLastSortIndex();
    }

    private int SetWayLastSortIndex()
    {
        WayTransform[] route = Route;
        int sortIndex = Math.Max(targetWaySortIndex, 0);
        for (int i = 0; i < route.Length; i++)
            sortIndex = Math.Max(sortIndex, route[i].sortIndex);
        return sortIndex;
    }

    /// <summary>
    /// Returns the index of the nearest way point of the current stage that is farther away than <see cref="Reach"/>. Without such a way
    /// point, returns the first one of the route.
    /// </summary>
    private int OpponentWayIndex()
    {
        WayTransform[] route = Route;
        float reach = Reach;
        int index = 0;
        float nearest = float.MaxValue;
        for (int i = 0; i < route.Length; i++)
        {
            if (route[i].sortIndex != targetWaySortIndex)
                continue;
            float distance = DistanceToWay(route[i]);
            if (distance > reach && distance < nearest)
            {
                nearest = distance;
                index = i;
            }
        }
        return index;
    }

    private float DistanceToWay(WayTransform way)
    {
        PathNode? node =
            ownerUnit.UnitProp.MOVETYPE == enumUnitMoveType.FLY
                ? Grid.FindClosestNode(way.Position_)
                : Grid.FindClosestNode_Around(way.Position_, ownerUnit);
        return ((node?.position ?? way.Position_) - ownerUnit.Position).magnitude;
    }
}
