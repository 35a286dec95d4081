using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Finds out where a unit can walk.</summary>
internal static class Surroundings
{
    /// <summary>A way is free if the unit can walk this far on it.</summary>
    private const float FreeWay = 0.6f;

    /// <summary>Units that touch each other overlap a little.</summary>
    private const float Overlap = 0.005f;

    private const int LargestTurn = 90;
    private const int TurnStep = 15;

    /// <summary>
    /// Whether allies or walls close all directions that don't lead back. A unit that could walk on straight ahead, or to one side past its
    /// allies, isn't boxed in.
    /// </summary>
    public static bool IsBoxedIn(Unit unit)
    {
        if (unit.IsUsingSkill() || unit.moveAgent is not { pathfinder: { } finder, rvoAgent: { } agent })
            return false;
        if (!finder.GetCurrentPathPosition(out Vector3 next))
            return false;
        Vector3 ahead = (next - unit.Position) with { y = 0f };
        // A stuck unit makes itself thinner.
        float radius = MathF.Min(agent.Radius, agent.MaxStuckSafeRadius);
        for (int turn = 0; turn <= LargestTurn; turn += TurnStep)
        {
            if (IsFree(unit, radius, Turned(ahead.Normalized, turn)) || IsFree(unit, radius, Turned(ahead.Normalized, -turn)))
                return false;
        }
        return true;
    }

    /// <summary>The distance from a flying target to the nearest place on which the unit can walk. 0 for all other targets.</summary>
    public static float DistanceToShore(Unit unit)
    {
        if (!unit.IsGroundMoveType() || unit.targetCtrl.UnitProp is not { MOVETYPE: enumUnitMoveType.FLY })
            return 0f;
        Vector3 target = unit.targetCtrl.Position_;
        return unit.GameMain_.NodeContainor_.FindClosestNode_Around(target, unit) is { } node ? (node.position - target).magnitude : 0f;
    }

    private static bool IsFree(Unit unit, float radius, Vector3 way)
    {
        foreach (Unit other in unit.GameMain_.UnitManager_.UnitList)
        {
            if (other == unit || other.Team != unit.Team || !IsObstacle(unit, other))
                continue;
            Vector3 towards = (other.Position - unit.Position) with { y = 0f };
            float distance = Vector3.Dot(towards, way);
            float width = radius + other.moveAgent!.GetRadius() - Overlap;
            if (distance > 0f && (towards - (way * MathF.Min(distance, FreeWay))).sqrMagnitude < width * width)
                return false;
        }
        return !unit.IsGroundMoveType()
            || (unit.QueryVisibility(unit.Position, unit.Position + (way * FreeWay), radius, out _) && !TouchesWall(unit, radius, way));
    }

    /// <summary>Whether the unit touches a wall at the end of the way.</summary>
    private static bool TouchesWall(Unit unit, float radius, Vector3 way)
    {
        Vector3 end = unit.Position + (way * FreeWay);
        Vector3 aside = Turned(way, 90) * radius;
        NodeContainor board = unit.GameMain_.NodeContainor_;
        return board.IsRvoObstacle_OR_InvalidPos(end + aside) || board.IsRvoObstacle_OR_InvalidPos(end - aside);
    }

    /// <summary>Heavy units push light ones away.</summary>
    private static bool IsObstacle(Unit unit, Unit other) =>
        !other.IsDead
        && other.moveAgent?.GetRadius() > 0f
        && other.IsGroundMoveType() == unit.IsGroundMoveType()
        && other.UnitProp.MASS >= unit.UnitProp.MASS;

    private static Vector3 Turned(Vector3 way, int degrees)
    {
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector3((way.x * cos) + (way.z * sin), 0f, (way.z * cos) - (way.x * sin));
    }
}
