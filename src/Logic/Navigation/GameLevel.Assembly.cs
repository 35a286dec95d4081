/*
 * Builds the joined grid of a battle from two map files, one for each side. Load picks the map
 * ids, reads each half into its own field and then calls LoadDone, which needs both halves to know
 * the joined size. There each half is moved to joined coordinates before its tile markers become
 * way points, units, drag areas and path groups in the lists of its team. Loading only adds to
 * those lists, so Reset has to empty them before the same object loads another level.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

// Loads the two halves of the battlefield and joins them.
public partial class GameLevel
{
    /// <summary>If a half has more rows than this, the limit for the camera's movement towards it is larger.</summary>
    private const int VisibleRows = 15;

    /// <summary>Limit for the camera's movement towards a half with at most <see cref="VisibleRows"/> rows.</summary>
    private const float ShortestCameraWay = 5f;

    /// <summary>How much the limit for the camera's movement grows for each row beyond <see cref="VisibleRows"/>.</summary>
    private const float CameraWayPerRow = 0.42f;
    private const int FirstTier = 1;

    /// <summary>Chooses the maps of both players, loads them and joins them.</summary>
    public virtual void Load()
    {
        GameUser? blue = FindPlayer(enumTeam.Blue);
        GameUser? red = FindPlayer(enumTeam.Red);
        int gameTier = gameMain_.UserManager_.GetGameTier(blue, red);
        BlueTeamLevelId = GetMapID(blue, gameTier);
        RedTeamLevelId = GetMapID(red, gameTier);
        // The ground follows the red map if red's own tier equals the tier of the game, and
        // otherwise the blue map. In a game of tier 3, a red player of tier 3 gives the red map. A
        // missing red player counts as tier 1.
        SetPlane((red?.Tier ?? FirstTier) == gameTier ? RedTeamLevelId : BlueTeamLevelId);

        // Loading a half leaves its field untouched when the text yields no data. Clearing both
        // first keeps a half of an earlier level out of this one.
        blue_PathNodeLoadData = null;
        red_PathNodeLoadData = null;
        Load(BlueTeamLevelId, true);
        Load(RedTeamLevelId, false);
        LoadDone();
    }

    /// <summary>
    /// Logs a missing player but still returns null, so the callers go on with default values.
    /// </summary>
    private GameUser? FindPlayer(enumTeam team)
    {
        GameUser? player = gameMain_.UserManager_.GetUserWithTeam(team);
        if (player == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] Level map loading... {0} user not found", team == enumTeam.Blue ? "blue" : "red");
        return player;
    }

    /// <summary>
    /// The map of one player's side. Without a player, it is chosen as for a player of the first tier with the colour white.
    /// </summary>
    private int GetMapID(GameUser? player, int gameTier) =>
        player == null ? GetMapID(0, FirstTier, enumCardColor.WHITE) : GetMapID(player.UserId, gameTier, player.MapColor);

    /// <summary>
    /// The user id only decides which side of a tutorial or training applies; the database is asked
    /// by tier and colour alone. A missing player comes in with id 0, which is the enemy side
    /// unless the main user has that id.
    /// </summary>
    public int GetMapID(long userID, int sumTier, enumCardColor mapColor)
    {
        bool isMainUser = userID == gameMain_.MainUserId;
        if (gameMain_.IsTutorial && gameMain_.TutorialConfig is { } tutorial)
        {
            if (!isMainUser)
                return tutorial.ENEMY_MAP_ID;
            // With any other value, the main user falls through to the database and gets a map by
            // tier and colour. The training branch is then not tried.
            if (tutorial.MY_DECK_USABLE == 0)
                return tutorial.MY_MAP_ID;
        }
        else if (gameMain_.IsCardTraining && gameMain_.CardTrainingConfig is { } training)
        {
            return isMainUser ? training.MY_MAP_ID : training.ENEMY_MAP_ID;
        }
        return DB.Instance.FindMapId(sumTier, mapColor);
    }

    /// <summary>
    /// Looks up a map id without changing the level. A missing blue player gives -2, a missing red
    /// one -3, and another team -1. The players are checked first, so a neutral team gives -2 while
    /// blue is missing.
    /// </summary>
    public int GatMapId(enumTeam team)
    {
        GameUser? blue = gameMain_.UserManager_.GetUserWithTeam(enumTeam.Blue);
        GameUser? red = gameMain_.UserManager_.GetUserWithTeam(enumTeam.Red);
        if (blue == null)
            return -2;
        if (red == null)
            return -3;
        if (team is not (enumTeam.Blue or enumTeam.Red))
            return -1;
        return GetMapID(team == enumTeam.Blue ? blue : red, gameMain_.UserManager_.GetGameTier(blue, red));
    }

    public virtual void Load(int levelId, bool isBlue)
    {
        this.levelId = levelId;
        filePath = LogicMain.ResourceLoader.GetMapScanCache(levelId);
        Load(filePath, isBlue);
    }

    /// <summary>
    /// The parameter hides the field of the same name, so a direct call leaves levelId and filePath
    /// as they were.
    /// </summary>
    public void Load(string filePath, bool isBlue)
    {
        string text = LogicMain.ResourceLoader.LoadAssetText(filePath, true);
        // Joining the halves changes the loaded data, so each side needs its own copy, even of the same map.
        PathNodeSaveData? half = string.IsNullOrEmpty(text)
            ? new PathNodeSaveData()
            : SharedRecords.FromJson<PathNodeSaveData>(text)?.Copy();
        // The field of this side keeps its value, and LoadDone puts an empty half in place of
        // null.
        if (half == null)
            return;
        // A negative size would spoil the sums in LoadDone: depths of 16 and -4 would give 12
        // rows, too few for the first half alone.
        if (half.width < 0 || half.depth < 0)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] GameLevel.LoadHalf : a half of {0} x {1} squares. LevelId({2}) filePath({3})",
                half.width,
                half.depth,
                levelId,
                filePath
            );
            half = new PathNodeSaveData();
        }
        if (isBlue)
            blue_PathNodeLoadData = half;
        else
            red_PathNodeLoadData = half;
        BasicWalkableCheck(half);
    }

    /// <summary>Makes the squares with a decoration unwalkable. Removes tiles that lie outside of the half.</summary>
    private void BasicWalkableCheck(PathNodeSaveData half)
    {
        // Runs backwards, because RemoveAt moves the later entries down and a forward loop would
        // skip one.
        for (int i = half.tilePreference.Count - 1; i >= 0; i--)
        {
            PathNodeTile tile = half.tilePreference[i];
            // The squares are expected row by row: with a width of 18, tile (2, 3) has the index 2
            // + 18 * 3 = 56. Column 18 of row 0 would give 18, which is column 0 of row 1, so the
            // coordinates are tested as well as the index.
            int node = tile.x + half.width * tile.y;
            if (!IsInHalf(half, tile.x, tile.y) || half.pathNodes == null || node >= half.pathNodes.Length)
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] GameLevel.BasicWalkableCheck : tile ({0}, {1}) lies outside its half. LevelId({2}) filePath({3})",
                    tile.x,
                    tile.y,
                    levelId,
                    filePath
                );
                half.tilePreference.RemoveAt(i);
            }
            else if (tile.preference_BlockTile.Count > 0)
            {
                // PlaceHalf later copies this flag to the joined grid, so it has to be set before
                // LoadDone.
                half.pathNodes[node].walkable = false;
            }
        }
    }

    private static bool IsInHalf(PathNodeSaveData half, int x, int y) => x >= 0 && y >= 0 && x < half.width && y < half.depth;

    /// <summary>
    /// The depths add up, and the wider half sets the width: 18 x 16 and 14 x 16 give 18 columns
    /// and 32 rows.
    /// </summary>
    public virtual void LoadDone()
    {
        PathNodeSaveData blue = blue_PathNodeLoadData ??= new PathNodeSaveData();
        PathNodeSaveData red = red_PathNodeLoadData ??= new PathNodeSaveData();
        int depth = blue.depth + red.depth;
        int width = Math.Max(blue.width, red.width);
        PathNode[] nodes = new PathNode[width * depth];
        for (int j = 0; j < depth; j++)
        {
            for (int i = 0; i < width; i++)
            {
                int id = i + width * j;
                // The middle of a square lies on a half number, its edges on whole ones. With 18
                // columns, column 0 is at 0 - 9 + 0.5 = -8.5 and column 17 at 8.5. The integer
                // division puts 5 columns at -1.5 to 2.5.
                nodes[id] = new PathNode(id, i, j, i - width / 2 + 0.5f, 0f, j - depth / 2 + 0.5f, false, null);
            }
        }

        BoundZ2 = CameraBound(red.depth);
        BoundZ1 = CameraBound(blue.depth);
        // PlaceHalf has to come before ApplyMarkers, which uses the tile coordinates as indexes
        // into the joined grid.
        PlaceHalf(blue, enumTeam.Blue, nodes, width, 0);
        PlaceHalf(red, enumTeam.Red, nodes, width, blue.depth);
        ApplyMarkers(blue, enumTeam.Blue, nodes, width);
        ApplyMarkers(red, enumTeam.Red, nodes, width);

        // Both halves have set their walkable flags by now. SetupObstacle gets only gameMain_, so
        // the new nodes have to be in its container first.
        gameMain_.NodeContainor_.Init(depth, width, 1, nodes);
        RvoObstacleHelper.SetupObstacle(gameMain_);
    }

    /// <summary>
    /// Up to 15 rows give 5, and 20 rows give 5 * 0.42 + 5 = 7.1.
    /// </summary>
    private static float CameraBound(int rows) => Math.Max(rows - VisibleRows, 0) * CameraWayPerRow + ShortestCameraWay;

    /// <summary>Moves the squares and tiles of a half to their place in the joined grid, and copies which squares are walkable.</summary>
    private void PlaceHalf(PathNodeSaveData half, enumTeam team, PathNode[] merged, int width, int firstRow)
    {
        // No tile is left unmoved by this return, since BasicWalkableCheck removes them all from a
        // half without pathNodes.
        if (half.pathNodes == null)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] GameLevel.DataArrange : pathNodes is null. LevelId({0}) filePath({1})",
                levelId,
                filePath
            );
            return;
        }

        // Centres the narrower half. With 14 columns in a grid of 18, it moves by 2. With an odd
        // difference of 3, it moves by 1, and the extra free column is at the higher x.
        int shift = (width - half.width) / 2;
        for (int i = 0; i < half.pathNodes.Length; i++)
        {
            PathNode node = half.pathNodes[i];
            if (!IsInHalf(half, node.x, node.y))
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] GameLevel.DataArrange : node ({0}, {1}) lies outside its half. LevelId({2}) filePath({3})",
                    node.x,
                    node.y,
                    levelId,
                    filePath
                );
                continue;
            }
            Arrange(half, team, shift, firstRow, ref node.x, ref node.y);
            merged[node.x + width * node.y].walkable = node.walkable;
        }
        for (int i = 0; i < half.tilePreference.Count; i++)
        {
            PathNodeTile tile = half.tilePreference[i];
            Arrange(half, team, shift, firstRow, ref tile.x, ref tile.y);
        }
    }

    /// <summary>
    /// Changes the coordinates in place, so a second run on the same data would move it twice. In a
    /// red half of 18 x 16 behind 16 blue rows, with a shift of 0, (0, 0) turns into (17, 15) and
    /// ends at (17, 31).
    /// </summary>
    private static void Arrange(PathNodeSaveData half, enumTeam team, int shift, int firstRow, ref int x, ref int y)
    {
        // The red half is first turned by 180 degrees within its own size, and then moved.
        if (team == enumTeam.Red)
        {
            x = half.width - 1 - x;
            y = half.depth - 1 - y;
        }
        x += shift;
        y += firstRow;
    }

    /// <summary>
    /// Goes through tiles and markers in the order of the file. Way points depend on it, because
    /// MakeRoute keeps the list order and only passes sortIndex on.
    /// </summary>
    private void ApplyMarkers(PathNodeSaveData half, enumTeam team, PathNode[] merged, int width)
    {
        for (int i = 0; i < half.tilePreference.Count; i++)
        {
            PathNodeTile tile = half.tilePreference[i];
            Vector3 position = merged[tile.x + width * tile.y].position;
            for (int j = 0; j < tile.preference_BlockTile.Count; j++)
                CreateBlockTile(team, tile.preference_BlockTile[j], position);
            for (int j = 0; j < tile.preference_Drag.Count; j++)
                AddDrag(team, tile.preference_Drag[j], position);
            for (int j = 0; j < tile.preference_WayPoint.Count; j++)
                AddWayPoint(team, tile.preference_WayPoint[j], position);
            for (int j = 0; j < tile.preference_UnitSpawn.Count; j++)
                AddLevelUnit(team, tile.preference_UnitSpawn[j], position);
            for (int j = 0; j < tile.preference_PathGroup.Count; j++)
                AddPathGroup(team, tile.preference_PathGroup[j], tile, position);
        }
    }

    /// <summary>Moves a position to the right, as the team sees the field.</summary>
    private static Vector3 Sideways(enumTeam team, Vector3 position, float offset) =>
        new(position.x + (team == enumTeam.Blue ? offset : -offset), position.y, position.z);

    private void AddDrag(enumTeam team, PathNodePreference_Drag marker, Vector3 position) =>
        (team == enumTeam.Blue ? blue_dragareaList : red_dragareaList).Add(
            new PathNodeDrag
            {
                dragareaPoint = position,
                dragType = marker.dragType,
                stringArg1 = marker.stringArg1,
            }
        );

    /// <summary>
    /// The team is the one in whose half the point lies. Its Owner points begin its own route,
    /// while the others go to the list that MakeRoute appends to the route of the opposing team.
    /// </summary>
    private void AddWayPoint(enumTeam team, PathNodePreference_WayPoint marker, Vector3 position)
    {
        List<PathNodeWay> ownerWays = team == enumTeam.Blue ? blue_OwnerWayList : red_OwnerWayList;
        List<PathNodeWay> enemyWays = team == enumTeam.Blue ? blue_EnemyWayList : red_EnemyWayList;
        List<PathNodeWay> ways = marker.teamSub == enumTeamSub.Owner ? ownerWays : enemyWays;
        ways.Add(new PathNodeWay { objPoint = Sideways(team, position, marker.XOffset), sortIndex = marker.sortIndex });
    }

    /// <summary>
    /// The owner is tested first, so defeatWhenDestroy has no effect on a neutral object. Among the
    /// owned ones, it separates towers from other units.
    /// </summary>
    private void AddLevelUnit(enumTeam team, PathNodePreference_UnitSpawn marker, Vector3 position)
    {
        bool blue = team == enumTeam.Blue;
        PathNodeObjectBase unit;
        if (marker.teamSub != enumTeamSub.Owner)
        {
            PathNodeNatural neutral = new() { groupID = marker.groupID, pathGroupID = marker.pathGroupID };
            (blue ? blue_naturalList : red_naturalList).Add(neutral);
            unit = neutral;
        }
        else if (marker.defeatWhenDestroy)
        {
            PathNodeTower tower = new()
            {
                groupID = marker.groupID,
                pathGroupID = marker.pathGroupID,
                defeatWhenDestroy = true,
                lostScoreWhenDestroy = marker.LostScoreWhenDestroy,
                isUserHP = marker.isUserHP,
            };
            (blue ? blue_TowerList : red_TowerList).Add(tower);
            unit = tower;
        }
        else
        {
            PathNodeUnit other = new()
            {
                groupID = marker.groupID,
                pathGroupID = marker.pathGroupID,
                subGuardianOrder = marker.subGuardianOrder,
                lostScoreWhenDestroy = marker.LostScoreWhenDestroy,
                isUserHP = marker.isUserHP,
            };
            (blue ? blue_UnitList : red_UnitList).Add(other);
            unit = other;
        }
        // The object is already in its list, which holds a reference, so the fields common to the
        // three kinds can still be filled in.
        unit.objPoint = Sideways(team, position, marker.XOffset);
        unit.objID = marker.objID;
        unit.uniqueName = marker.uniqueName;
    }

    /// <summary>Adds a point to its group, sorted by <c>pathIndex</c>. Points with the same index keep the order of the file.</summary>
    private void AddPathGroup(enumTeam team, PathNodePreference_PathGroup marker, PathNodeTile tile, Vector3 position)
    {
        Dictionary<int, List<PathNodePathGroup>> groups = team == enumTeam.Blue ? blue_groupPathDic : red_groupPathDic;
        if (!groups.TryGetValue(marker.groupID, out List<PathNodePathGroup>? points))
            groups[marker.groupID] = points = new List<PathNodePathGroup>();
        // Searches from the end. With the indexes 1, 3, 3, a new 2 passes both 3s and lands at
        // place 1, while a new 3 stays at the end. GetPathVector3Array returns the points in this
        // order.
        int place = points.Count;
        while (place > 0 && points[place - 1].pathIndex > marker.pathIndex)
            place--;
        points.Insert(
            place,
            new PathNodePathGroup
            {
                pathGroupID = marker.groupID,
                pathIndex = marker.pathIndex,
                x = tile.x,
                y = tile.y,
                objPoint = position,
            }
        );
    }
}
