namespace K.Logic;

public sealed class PathNodeDrag
{
    public Vector3 dragareaPoint;
    public enumPathNodeDragType dragType;
    public string stringArg1 = "";
}

public sealed class PathNodeWay
{
    public Vector3 objPoint;
    public int sortIndex;
}

public class PathNodeObjectBase
{
    public Vector3 objPoint;
    public int objID;
    public string uniqueName = "";
}

public sealed class PathNodeTower : PathNodeObjectBase
{
    public int groupID;
    public bool defeatWhenDestroy;
    public bool lostScoreWhenDestroy;
    public bool isUserHP;
    public int pathGroupID;
}

public sealed class PathNodeUnit : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
    public int subGuardianOrder;
    public bool isUserHP;
    public bool lostScoreWhenDestroy;
}

public sealed class PathNodeNatural : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
}

public sealed class PathNodePathGroup
{
    public int pathGroupID;
    public int pathIndex;
    public int x;
    public int y;
    public Vector3 objPoint;
}
