namespace K.Logic;

/// <summary>Calculates destinations for projectiles that fly to a certain square of the map or at an angle.</summary>
internal static class ProjectileAim
{
    public static Vector3 AtMapNode(in ProjectileLaunch launch) =>
        ProjectileMoveBase.GetPositionByMapIndex(launch.Owner.GameMain_, launch.Owner.Team, launch.Signal.mapDepth, launch.Signal.mapWidth);

    /// <summary>
    /// Turns the direction from the start to the target by the signal's angle. Returns the point in this direction at the distance that
    /// <see cref="Reference"/> calculates.
    /// </summary>
    public static Vector3 TurnedAboutOwner(in ProjectileLaunch launch)
    {
        Vector3 reference = Reference(launch, out float distance);
        return launch.Start + Turned(Vector3.Normalize(reference - launch.Start), launch.Signal.angle) * distance;
    }

    /// <summary>
    /// Turns the direction from the target to the start by the signal's angle. Returns the point that lies in this direction from the
    /// target, at the distance that <see cref="Reference"/> calculates.
    /// </summary>
    public static Vector3 TurnedAboutTarget(in ProjectileLaunch launch)
    {
        Vector3 reference = Reference(launch, out float distance);
        return reference + Turned(Vector3.Normalize(launch.Start - reference), launch.Signal.angle) * distance;
    }

    /// <summary>
    /// Returns the position of the target. If there is none or the signal ignores it, returns a point in the direction +z from the start.
    /// </summary>
    /// <param name="distance">
    /// How far the destination lies from the point about which the direction is turned. If there is no target or the signal ignores it,
    /// this is the signal's default distance. Otherwise it depends on the target's distance and the signal's angle.
    /// </param>
    private static Vector3 Reference(in ProjectileLaunch launch, out float distance)
    {
        SignalProjectile signal = launch.Signal;
        if (launch.Target == null || signal.nonTarget)
        {
            distance = signal.defaultDistance;
            return launch.Start + Vector3.forward * (distance + distance);
        }
        Vector3 target = signal.isReflect ? launch.Target.Position : launch.Target.PositionChest;
        distance = ProjectileMoveBase.GetDistanceByAngle(launch.Start, target, signal.angle);
        return target;
    }

    private static Vector3 Turned(Vector3 direction, float angle) =>
        Vector3.VectorByAngle(new Vector3(direction.x, 0f, direction.z), angle);
}
