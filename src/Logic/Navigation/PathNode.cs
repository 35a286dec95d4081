using System.Collections.Generic;

namespace K.Logic;

/// <summary>One square of the walking grid. Level files store their squares as such objects.</summary>
public sealed class PathNode
{
    /// <summary>
    /// The width of the gap between a unit that can't move and the next obstacle. Path searches avoid the gap for units that are wider.
    /// </summary>
    public sealed class UnitCanPassUnitSizeByTakeNodeInfo
    {
        public int unitEntityID;
        public float canPassUnitSize;

        public UnitCanPassUnitSizeByTakeNodeInfo Clone() => (UnitCanPassUnitSizeByTakeNodeInfo)MemberwiseClone();
    }

    public int ID;
    public PathNode? parent;
    public int x;
    public int y;
    public float xCoord;
    public float yCoord;
    public float zCoord;
    public bool walkable = true;

    /// <summary>Entity ids of the units that close the square with a BLOCK_PATH_NODE ability.</summary>
    public List<int>? blockWalkableByAbility;

    /// <summary>The team for which a unit closes this square. Units of the other team can still enter it. All means both teams.</summary>
    public enumTeam walkableCheckTargetTeam = enumTeam.All;

    /// <summary>Entity ids of units that can't move, such as towers, and that reach into the square, but not to its centre.</summary>
    private List<int>? makingEdgeUnitEntityList;
    public bool rvo_Obstacle;
    private List<UnitCanPassUnitSizeByTakeNodeInfo>? takeNodeUnitInfoList;

    /// <summary>
    /// Entity id of the heaviest unit that uses skills here. Path searches avoid the square for units that are not heavier, unless they
    /// attack that unit. 0 if there is none, or after the heaviest one has stopped, even if others go on.
    /// </summary>
    public int occupiedUnitMassEntityID;
    public float occupiedUnitMass;

    public PathNode() { }

    public PathNode(int ID, int x, int y, float xCoord, float yCoord, float zCoord, bool walkable, PathNode? parent) =>
        Set(ID, x, y, xCoord, yCoord, zCoord, walkable, parent);

    public Vector3 position => new(xCoord, yCoord, zCoord);

    public bool walkableBlockByAbility => blockWalkableByAbility is { Count: > 0 };

    public bool walkableEdgeByCanNotMoveUnit => makingEdgeUnitEntityList is { Count: > 0 };

    public void Set(int ID, int x, int y, float xCoord, float yCoord, float zCoord, bool walkable, PathNode? parent)
    {
        this.ID = ID;
        this.x = x;
        this.y = y;
        this.xCoord = xCoord;
        this.yCoord = yCoord;
        this.zCoord = zCoord;
        this.walkable = walkable;
        this.parent = parent;
    }

    /// <summary>
    /// Makes a shallow copy. Use it only before the battle, because the copy shares the lists of the units on the square.
    /// </summary>
    public PathNode Clone() => (PathNode)MemberwiseClone();

    public int GetMakingEdgeUnitCount() => makingEdgeUnitEntityList?.Count ?? 0;

    public void AddBlockWalkableByAbility(int entityID)
    {
        blockWalkableByAbility ??= [];
        if (!blockWalkableByAbility.Contains(entityID))
            blockWalkableByAbility.Add(entityID);
    }

    public void RemoveBlockWalkableByAbility(int entityID) => blockWalkableByAbility?.Remove(entityID);

    public void AddMakingEdgeUnit(int unitEntityID)
    {
        makingEdgeUnitEntityList ??= [];
        if (!makingEdgeUnitEntityList.Contains(unitEntityID))
            makingEdgeUnitEntityList.Add(unitEntityID);
    }

    public void RemoveMakingEdgeUnit(int unitEntityID) => makingEdgeUnitEntityList?.Remove(unitEntityID);

    public void CheckAndSetOccupiedMassWhenSkillUsing(int unitEntityID, float newMass)
    {
        if (newMass > occupiedUnitMass)
        {
            occupiedUnitMassEntityID = unitEntityID;
            occupiedUnitMass = newMass;
        }
    }

    public void CheckAndRemoveOccupiedMassWhenSkillUsing(int unitEntityID)
    {
        if (occupiedUnitMassEntityID == unitEntityID)
        {
            occupiedUnitMassEntityID = 0;
            occupiedUnitMass = 0f;
        }
    }

    public void AddCanPassUnitSizeInfoByTakingUnit(int entityID, float canPassUnitSize)
    {
        takeNodeUnitInfoList ??= [];
        int place = takeNodeUnitInfoList.Count;
        while (place > 0 && takeNodeUnitInfoList[place - 1].canPassUnitSize > canPassUnitSize)
            place--;
        takeNodeUnitInfoList.Insert(
            place,
            new UnitCanPassUnitSizeByTakeNodeInfo { unitEntityID = entityID, canPassUnitSize = canPassUnitSize }
        );
    }

    public void RemoveCanPassUnitSizeInfoByTakingUnit(int entityID)
    {
        for (int i = 0; i < (takeNodeUnitInfoList?.Count ?? 0); i++)
        {
            if (takeNodeUnitInfoList![i].unitEntityID == entityID)
            {
                takeNodeUnitInfoList.RemoveAt(i);
                return;
            }
        }
    }

    public float GetCurrentCanPassUnitSize() => takeNodeUnitInfoList is { Count: > 0 } sizes ? sizes[0].canPassUnitSize : float.MaxValue;
}
