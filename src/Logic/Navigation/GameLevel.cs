using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The battlefield of one match: two players' halves joined into one grid, with everything that stands on it.</summary>
public partial class GameLevel
{
    protected GameMain gameMain_ = null!;
    public int BlueTeamLevelId;
    public int RedTeamLevelId;
    public WayTransform[] targetRedWayUnitTransformArray = [];
    public WayTransform[] targetBlueWayUnitTransformArray = [];
    public PathNodeSaveData? blue_PathNodeLoadData;
    public PathNodeSaveData? red_PathNodeLoadData;
    public List<PathNodeWay> blue_OwnerWayList = new();
    public List<PathNodeWay> red_OwnerWayList = new();
    public List<PathNodeWay> blue_EnemyWayList = new();
    public List<PathNodeWay> red_EnemyWayList = new();
    public List<PathNodeTower> blue_TowerList = new();
    public List<PathNodeTower> red_TowerList = new();
    public List<PathNodeUnit> blue_UnitList = new();
    public List<PathNodeUnit> red_UnitList = new();
    public Dictionary<int, List<Unit>> blue_GroupUnit = new();
    public Dictionary<int, List<Unit>> red_GroupUnit = new();
    public Dictionary<int, List<Unit>> natural_GroupUnit = new();
    public List<PathNodeNatural> blue_naturalList = new();
    public List<PathNodeNatural> red_naturalList = new();
    public List<PathNodeDrag> blue_dragareaList = new();
    public List<PathNodeDrag> red_dragareaList = new();
    public Dictionary<int, List<PathNodePathGroup>> blue_groupPathDic = new();
    public Dictionary<int, List<PathNodePathGroup>> red_groupPathDic = new();
    public int[][]? InitBasicDragable;
    public int[][]? BasicDragable;
    public int[][]? Dragable;
    public Dictionary<DynamicDragableInfoKey, DynamicDragableInfoValue> dynamicDragAreaInfoDic = new();
    public Dictionary<UniqueNameKey, int> uniqueNameToEntityID = new();
    private readonly DynamicDragableInfoKey dynamicDragAreaKeyBuffer = new();
    public GameLevelPathGroup pathGroupConnector = new();
    public int levelId = -1;
    public string filePath = "";
    public float BoundZ1;
    public float BoundZ2;

    public virtual void Release() => throw new NotImplementedException();

    public virtual void Load() => throw new NotImplementedException();

    /// <summary>Shows the ground of a map; the logic itself has none.</summary>
    public virtual void SetPlane(int mapId)
    {
    }

    public virtual void Load(int levelId, bool isBlue) => throw new NotImplementedException();

    /// <summary>Places the decoration of a closed square.</summary>
    public virtual void CreateBlockTile(enumTeam team, PathNodePreference_BlockTile blockTile, Vector3 position)
    {
    }

    public virtual void LoadDone() => throw new NotImplementedException();

    public virtual void AddRVOObstacleVertForDebug(List<RVO.Vector2> vertices)
    {
    }

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void OnInit() => throw new NotImplementedException();

    public void Load(string filePath, bool isBlue) => throw new NotImplementedException();

    public int GetMapID(long userID, int sumTier, enumCardColor mapColor) => throw new NotImplementedException();

    public int GatMapId(enumTeam team) => throw new NotImplementedException();

    public int GetWayTransformCount(enumTeam team) => throw new NotImplementedException();

    public WayTransform GetWayTransform(enumTeam team, int index) => throw new NotImplementedException();

    public void AddGroupUnit(enumTeam team, int groupID, Unit unit) => throw new NotImplementedException();

    public List<Unit>? GetGroupUnit(enumTeam team, int groupID) => throw new NotImplementedException();

    public Vector3[]? GetPathVector3Array(int team, int groupID) => throw new NotImplementedException();

    public void Reset() => throw new NotImplementedException();
}
