namespace K.Logic;

/// <summary>A square of the battlefield on which cards can be dropped, from the start or after an event.</summary>
public sealed class PathNodeDrag
{
    public Vector3 dragareaPoint;
    public enumPathNodeDragType dragType;
    public string stringArg1 = "";
}

/// <summary>A way point on the route of a team's units.</summary>
public sealed class PathNodeWay
{
    public Vector3 objPoint;
    public int sortIndex;
}

/// <summary>A unit that stands on the battlefield from the start.</summary>
public class PathNodeObjectBase
{
    public Vector3 objPoint;
    public int objID;
    public string uniqueName = "";
}

/// <summary>A main tower. A team loses when all its main towers are destroyed, so <see cref="defeatWhenDestroy"/> is always true.</summary>
public sealed class PathNodeTower : PathNodeObjectBase
{
    public int groupID;
    public bool defeatWhenDestroy;
    public bool lostScoreWhenDestroy;
    public bool isUserHP;
    public int pathGroupID;
}

/// <summary>A unit of a team that is not its main tower, such as a sub guardian.</summary>
public sealed class PathNodeUnit : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
    public int subGuardianOrder;
    public bool isUserHP;
    public bool lostScoreWhenDestroy;
}

/// <summary>A neutral unit.</summary>
public sealed class PathNodeNatural : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
}

/// <summary>
/// One point of a path that the projectiles of a team's units can follow. The <c>pathGroupID</c> of a unit names its path.
/// </summary>
public sealed class PathNodePathGroup
{
    public int pathGroupID;
    public int pathIndex;
    public int x;
    public int y;
    public Vector3 objPoint;
}
