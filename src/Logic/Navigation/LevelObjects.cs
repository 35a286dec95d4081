namespace K.Logic;

public class PathNodeDrag
{
    public Vector3 dragareaPoint;
    public enumPathNodeDragType dragType;
    public string stringArg1 = "";
}

public class PathNodeWay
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

public class PathNodeTower : PathNodeObjectBase
{
    public int groupID;
    public bool defeatWhenDestroy;
    public bool lostScoreWhenDestroy;
    public bool isUserHP;
    public int pathGroupID;
}

public class PathNodeUnit : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
    public int subGuardianOrder;
    public bool isUserHP;
    public bool lostScoreWhenDestroy;
}

public class PathNodeNatural : PathNodeObjectBase
{
    public int groupID;
    public int pathGroupID;
}

public class PathNodePathGroup
{
    public int pathGroupID;
    public int pathIndex;
    public int x;
    public int y;
    public Vector3 objPoint;
}
