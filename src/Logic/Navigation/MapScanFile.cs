using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>One player's half of a battlefield, as it is stored in a level file.</summary>
public sealed class PathNodeSaveData
{
    public int depth;
    public int width;
    public int nodeSize;
    public PathNode[]? pathNodes;
    public List<PathNodeTile> tilePreference = new();
    public List<PathNodePreference> preference_Base = new();
    public List<PathNodePreference_BlockTile> preference_BlockTile = new();
    public List<PathNodePreference_Drag> preference_Drag = new();
    public List<PathNodePreference_WayPoint> preference_WayPoint = new();
    public List<PathNodePreference_UnitSpawn> preference_UnitSpawn = new();
    public List<PathNodePreference_PathGroup> preference_PathGroup = new();

    /// <summary>
    /// Copies the squares and tiles, because <see cref="GameLevel"/> changes them. The markers of the tiles never change, so they are
    /// shared.
    /// </summary>
    public PathNodeSaveData Copy()
    {
        PathNodeSaveData copy = (PathNodeSaveData)MemberwiseClone();
        copy.pathNodes = pathNodes == null ? null : Array.ConvertAll(pathNodes, node => node.Clone());
        copy.tilePreference = tilePreference?.FindAll(tile => tile != null).ConvertAll(tile => tile.Clone()) ?? [];
        return copy;
    }
}

/// <summary>A square with markers (<see cref="PathNodePreference"/>), such as a way point or a unit.</summary>
public sealed class PathNodeTile
{
    public int x;
    public int y;
    public List<PathNodePreference> preference_Base = new();
    public List<PathNodePreference_Drag> preference_Drag = new();
    public List<PathNodePreference_WayPoint> preference_WayPoint = new();
    public List<PathNodePreference_UnitSpawn> preference_UnitSpawn = new();
    public List<PathNodePreference_PathGroup> preference_PathGroup = new();
    public List<PathNodePreference_BlockTile> preference_BlockTile = new();

    public PathNodeTile Clone() => (PathNodeTile)MemberwiseClone();
}

public enum PathNodePreferenceType
{
    Base = 0,
    BlockTile = 1,
    Drag = 2,
    WayPoint = 3,
    UnitSpawn = 4,
    PathGroup = 6,
}

/// <summary>
/// When cards can be dropped on a square: from the start (Normal) or after an event. <c>Runeclash</c> is the time in which mana comes
/// faster.
/// </summary>
public enum enumPathNodeDragType
{
    Normal = 1,
    Runeclash = 2,
    OpenToEnemy_MyGuardianDestroyed = 3,
    OpenToMe_EnemyGuardianDestroyed = 4,
    ExtraTime = 5,
}

/// <summary>
/// Whose units a marker is for. <c>Owner</c> is the player to whom this half of the board belongs. For way points, both other values mean
/// his opponent. For units, both mean neutral ones.
/// </summary>
public enum enumTeamSub
{
    Owner = 0,
    Natural = 1,
    Enemy = 2,
}

/// <summary>The colour of a marker. The game doesn't use it.</summary>
public sealed class NodeColor
{
    public float r = 1f;
    public float g = 1f;
    public float b = 1f;
}

/// <summary>
/// The common part of all markers, which a level file puts on squares. The battle reads only the fields of the derived classes.
/// </summary>
public class PathNodePreference
{
    public string preferenceName = "";
    public NodeColor preferenceColor = new();
    public PathNodePreferenceType preferenceType;
    public int preferenceIndex;

    public PathNodePreference Clone() => (PathNodePreference)MemberwiseClone();
}

/// <summary>A decoration that blocks its square.</summary>
public sealed class PathNodePreference_BlockTile : PathNodePreference
{
    public string objectPath = "";
}

/// <summary>Cards can be dropped here, from the start or after an event.</summary>
public sealed class PathNodePreference_Drag : PathNodePreference
{
    public enumPathNodeDragType dragType = enumPathNodeDragType.Normal;
    public string stringArg1 = "";
}

/// <summary>A way point on the route of the owner's or the opponent's units.</summary>
public sealed class PathNodePreference_WayPoint : PathNodePreference
{
    public enumTeamSub teamSub;
    public int sortIndex;
    public float XOffset;
}

/// <summary>A tower, another unit of the owner or a neutral unit that stands here from the start.</summary>
public sealed class PathNodePreference_UnitSpawn : PathNodePreference
{
    public bool defeatWhenDestroy;
    public bool LostScoreWhenDestroy;
    public bool isUserHP;
    public enumTeamSub teamSub;
    public int objID;
    public int groupID;
    public int pathGroupID;
    public int subGuardianOrder;
    public string uniqueName = "";
    public float XOffset;
}

/// <summary>One point of a path. Projectiles of the owner's units that stand on the board from the start can follow it.</summary>
public sealed class PathNodePreference_PathGroup : PathNodePreference
{
    public int groupID;
    public int pathIndex;
}
