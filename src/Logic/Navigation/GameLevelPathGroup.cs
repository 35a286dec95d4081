using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Stores the path groups of units. A path group is a path of the level that projectiles can follow. Only units that stand on the board
/// from the start can have one.
/// </summary>
public sealed class GameLevelPathGroup
{
    private readonly Dictionary<int, int> pathGroupIdTable = new();

    public void Connect(int unitEntityId, int pathGroupId)
    {
        if (pathGroupId > 0)
            pathGroupIdTable[unitEntityId] = pathGroupId;
    }

    public int GetPathGroupId(int unitEntityId)
    {
        if (pathGroupIdTable.TryGetValue(unitEntityId, out int pathGroupId))
            return pathGroupId;
        LogicMain.DebugLog_.LogErrorFormat("[E] Not found pathGroupId. pathGroupid={0}, eid={1}", 0, unitEntityId);
        return -1;
    }
}
