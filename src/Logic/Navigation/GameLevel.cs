using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The battlefield of one match. It joins the two players' halves into one grid and has the objects that stand on it. The blue half has the
/// lower row numbers. The red half is turned by 180 degrees and placed behind it.
/// </summary>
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

    /// <summary>
    /// Which teams can drop cards on each square, as the level and the events so far define it. The values are bits of
    /// <see cref="enumDragableType"/>. Indexed by column, then row.
    /// </summary>
    public int[][]? InitBasicDragable;

    /// <summary>As <see cref="InitBasicDragable"/>, but without squares that are not walkable now.</summary>
    public int[][]? BasicDragable;

    /// <summary>
    /// The squares on which cards can be dropped now: <see cref="BasicDragable"/> with additional circles, such as the one around a Herald,
    /// and without forbidden circles. See <see cref="SpawnArea"/>. In replays and for spectators, both maps stay empty.
    /// </summary>
    public int[][]? Dragable;

    /// <summary>Squares that open after an event.</summary>
    public Dictionary<DynamicDragableInfoKey, DynamicDragableInfoValue> dynamicDragAreaInfoDic = new();
    public Dictionary<UniqueNameKey, int> uniqueNameToEntityID = new();
    public GameLevelPathGroup pathGroupConnector = new();

    /// <summary>Map id and file of the half that was loaded last.</summary>
    public int levelId = -1;
    public string filePath = "";

    /// <summary>Limit for moving the camera towards the blue side. Players can't do that at present.</summary>
    public float BoundZ1;

    /// <summary>Limit for moving the camera towards the red side. Players can't do that at present.</summary>
    public float BoundZ2;

    public virtual void Release()
    {
        gameMain_ = null!;
        blue_PathNodeLoadData = null;
        red_PathNodeLoadData = null;
        targetBlueWayUnitTransformArray = [];
        targetRedWayUnitTransformArray = [];
        InitBasicDragable = null;
        BasicDragable = null;
        Dragable = null;
    }

    /// <summary>Shows the ground. The client overrides it.</summary>
    public virtual void SetPlane(int mapId) { }

    /// <summary>Places the decoration of a blocked square. The client overrides it.</summary>
    public virtual void CreateBlockTile(enumTeam team, PathNodePreference_BlockTile blockTile, Vector3 position) { }

    public virtual void AddRVOObstacleVertForDebug(List<RVO.Vector2> vertices) { }

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void OnInit()
    {
        Load();
        InitBasicDragable = MakeMap(gameMain_.NodeContainor_);
        Dragable = MakeMap(gameMain_.NodeContainor_);
        BasicDragable = MakeMap(gameMain_.NodeContainor_);
        InitBasicDragArea(InitBasicDragable);
        targetBlueWayUnitTransformArray = MakeRoute(blue_OwnerWayList, red_EnemyWayList);
        targetRedWayUnitTransformArray = MakeRoute(red_OwnerWayList, blue_EnemyWayList);
    }

    /// <summary>The way points of a team: first those in its own half, then those in the other half.</summary>
    private static WayTransform[] MakeRoute(List<PathNodeWay> ownHalf, List<PathNodeWay> otherHalf)
    {
        WayTransform[] route = new WayTransform[ownHalf.Count + otherHalf.Count];
        for (int i = 0; i < route.Length; i++)
        {
            PathNodeWay way = i < ownHalf.Count ? ownHalf[i] : otherHalf[i - ownHalf.Count];
            route[i] = new WayTransform
            {
                Position_ = way.objPoint,
                sortIndex = way.sortIndex,
                Index = i,
            };
        }
        return route;
    }

    public int GetWayTransformCount(enumTeam team) => team is enumTeam.Blue or enumTeam.Red ? Route(team).Length : 0;

    public WayTransform GetWayTransform(enumTeam team, int index) => Route(team)[index];

    private WayTransform[] Route(enumTeam team) => team == enumTeam.Red ? targetRedWayUnitTransformArray : targetBlueWayUnitTransformArray;

    public void AddGroupUnit(enumTeam team, int groupID, Unit unit)
    {
        Dictionary<int, List<Unit>>? groups = GroupUnits(team);
        if (groups == null)
            return;
        if (!groups.TryGetValue(groupID, out List<Unit>? units))
            groups[groupID] = units = new List<Unit>();
        units.Add(unit);
    }

    public List<Unit>? GetGroupUnit(enumTeam team, int groupID) => GroupUnits(team)?.GetValueOrDefault(groupID);

    private Dictionary<int, List<Unit>>? GroupUnits(enumTeam team) =>
        team switch
        {
            enumTeam.Blue => blue_GroupUnit,
            enumTeam.Red => red_GroupUnit,
            enumTeam.Neutral => natural_GroupUnit,
            _ => null,
        };

    public Vector3[]? GetPathVector3Array(int team, int groupID)
    {
        Dictionary<int, List<PathNodePathGroup>>? groups = (enumTeam)team switch
        {
            enumTeam.Blue => blue_groupPathDic,
            enumTeam.Red => red_groupPathDic,
            _ => null,
        };
        if (groups == null || !groups.TryGetValue(groupID, out List<PathNodePathGroup>? points))
            return null;
        Vector3[] positions = new Vector3[points.Count];
        for (int i = 0; i < positions.Length; i++)
            positions[i] = points[i].objPoint;
        return positions;
    }

    public void Reset()
    {
        blue_OwnerWayList.Clear();
        red_OwnerWayList.Clear();
        blue_EnemyWayList.Clear();
        red_EnemyWayList.Clear();
        blue_TowerList.Clear();
        red_TowerList.Clear();
        blue_UnitList.Clear();
        red_UnitList.Clear();
        blue_naturalList.Clear();
        red_naturalList.Clear();
        blue_dragareaList.Clear();
        red_dragareaList.Clear();
        blue_groupPathDic.Clear();
        red_groupPathDic.Clear();
        blue_GroupUnit.Clear();
        red_GroupUnit.Clear();
        natural_GroupUnit.Clear();
        dynamicDragAreaInfoDic.Clear();
        uniqueNameToEntityID.Clear();
        pathGroupConnector = new GameLevelPathGroup();
        gameMain_?.NodeContainor_.Reset();
    }
}
