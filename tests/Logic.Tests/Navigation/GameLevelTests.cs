using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using K;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Navigation;

public class GameLevelTests
{
    /// <summary>A level that is made of two given files. In a normal match the files depend on the players' tiers and decks.</summary>
    private sealed class TwoHalves(string blueFile, string redFile) : GameLevel
    {
        public readonly List<(enumTeam, string)> BlockTiles = [];

        public NodeContainor Grid => gameMain_.NodeContainor_;

        public override void Load()
        {
            Load(blueFile, true);
            Load(redFile, false);
            LoadDone();
        }

        public override void CreateBlockTile(enumTeam team, PathNodePreference_BlockTile blockTile, Vector3 position) =>
            BlockTiles.Add((team, blockTile.objectPath));
    }

    private static int files;

    private static TwoHalves Join((int Width, int Depth, string Tiles) blue, (int Width, int Depth, string Tiles) red)
    {
        GameMain match = new();
        match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Simulation, 1, null, null, 0, GAME_TYPE.pvp);
        TwoHalves level = new(File(blue), File(red));
        match.gameLevel = level;
        level.Initialize(match);
        level.OnInit();
        match.SpawnArea_.Init();
        return level;

        static string File((int Width, int Depth, string Tiles) half)
        {
            string path = "half" + System.Threading.Interlocked.Increment(ref files).ToString(CultureInfo.InvariantCulture);
            string nodes = string.Join(
                ',',
                from y in Enumerable.Range(0, half.Depth)
                from x in Enumerable.Range(0, System.Math.Max(half.Width, 0))
                select $"{{\"x\":{x},\"y\":{y}}}"
            );
            TestContent.Host.Resources.Overrides[path] =
                $"{{\"width\":{half.Width},\"depth\":{half.Depth},\"nodeSize\":1,"
                + $"\"pathNodes\":[{nodes}],\"tilePreference\":[{half.Tiles}],\"unknown\":1}}";
            return path;
        }
    }

    [Fact]
    public void Halves_of_unequal_size_stand_in_the_middle_and_the_red_one_is_turned()
    {
        const string corner = """
            {"x":0,"y":0,"preference_UnitSpawn":[{"objID":7,"XOffset":0.25}],
             "preference_BlockTile":[{"objectPath":"stone"},{"objectPath":"moss"}]}
            """;
        TwoHalves level = Join((4, 16, corner), (6, 20, corner));

        Assert.Equal((6, 36), (level.Grid.width, level.Grid.depth));
        // limits for the movement of the camera, which are larger for deeper halves
        Assert.Equal((5.42f, 7.1f), (level.BoundZ1, level.BoundZ2));
        // The blue half has only the columns 1 to 4. The block tiles of `corner` make a square in each half unwalkable: (1, 0), and (5, 35)
        // in the red half, which is turned.
        Assert.Equal([false, false, true, true, true, false], Enumerable.Range(0, 6).Select(x => level.Grid.IsWalkableNode(x, 0)));
        Assert.Equal([true, true, true, true, true, false], Enumerable.Range(0, 6).Select(x => level.Grid.IsWalkableNode(x, 35)));

        // The `XOffset` of 0.25 is added to x for blue and subtracted for red, because the red half is turned.
        Assert.Equal(new Vector3(-1.25f, 0f, -17.5f), level.blue_UnitList.Single().objPoint);
        Assert.Equal(new Vector3(2.25f, 0f, 17.5f), level.red_UnitList.Single().objPoint);
        Assert.Equal(
            [(enumTeam.Blue, "stone"), (enumTeam.Blue, "moss"), (enumTeam.Red, "stone"), (enumTeam.Red, "moss")],
            level.BlockTiles
        );
    }

    [Fact]
    public void A_level_with_a_broken_half_still_loads()
    {
        TwoHalves level = Join((-1, 2, ""), (2, 2, "null"));
        Assert.Equal((2, 2), (level.Grid.width, level.Grid.depth));
    }

    [Fact]
    public void Markers_become_towers_ways_and_paths_of_the_right_side()
    {
        // `teamSub` says whose way points and units these are: 0 or missing = those of the half's owner. Way points with 1 or 2 are for the
        // enemy's units, and units with 1 or 2 are neutral.
        const string tiles = """
            {"x":0,"y":1,
             "preference_WayPoint":[{"sortIndex":1},{"teamSub":2,"sortIndex":2},{"teamSub":1,"sortIndex":3}],
             "preference_PathGroup":[{"groupID":9,"pathIndex":3},{"groupID":9,"pathIndex":1}]},
            {"x":1,"y":0,
             "preference_UnitSpawn":[{"defeatWhenDestroy":true,"LostScoreWhenDestroy":true,"objID":1,"uniqueName":"main"},
                                     {"teamSub":1,"objID":2},{"objID":3,"subGuardianOrder":2}],
             "preference_PathGroup":[{"groupID":9,"pathIndex":1}]}
            """;
        TwoHalves level = Join((2, 2, tiles), (2, 2, tiles));

        Assert.Equal(("main", true), (level.red_TowerList.Single().uniqueName, level.red_TowerList.Single().lostScoreWhenDestroy));
        Assert.Equal(
            (2, 3, 2),
            (level.blue_naturalList.Single().objID, level.blue_UnitList.Single().objID, level.blue_UnitList.Single().subGuardianOrder)
        );
        Assert.Equal(3, level.GetWayTransformCount(enumTeam.Blue));
        Assert.Equal(
            [(1, -0.5f), (2, 0.5f), (3, 0.5f)],
            Enumerable.Range(0, 3).Select(i => level.GetWayTransform(enumTeam.Blue, i)).Select(way => (way.sortIndex, way.Position_.z))
        );
        Assert.Equal(
            [(1, 0.5f), (2, -0.5f), (3, -0.5f)],
            Enumerable.Range(0, 3).Select(i => level.GetWayTransform(enumTeam.Red, i)).Select(way => (way.sortIndex, way.Position_.z))
        );
        Assert.Equal(0, level.GetWayTransformCount(enumTeam.Neutral));
        Assert.Equal(
            [new Vector3(-0.5f, 0f, -0.5f), new Vector3(0.5f, 0f, -1.5f), new Vector3(-0.5f, 0f, -0.5f)],
            level.GetPathVector3Array((int)enumTeam.Blue, 9)!
        );
        Assert.Null(level.GetPathVector3Array((int)enumTeam.Blue, 8));
    }

    [Fact]
    public void A_tile_outside_its_half_is_logged_and_ignored()
    {
        TwoHalves level = Join(
            (2, 2, """{"x":5,"y":0,"preference_UnitSpawn":[{"objID":1}]},{"x":0,"y":0,"preference_UnitSpawn":[{"objID":2}]}"""),
            (2, 2, "")
        );
        Assert.Equal(2, level.blue_UnitList.Single().objID);
        Assert.Contains(
            TestContent.Host.Log.Errors,
            line => line.Contains("tile (5, 0) lies outside its half", System.StringComparison.Ordinal)
        );
    }

    [Fact]
    public void Drop_squares_are_open_for_their_owner_always_or_from_an_event_on()
    {
        // `dragType` says when a square opens: 1 or missing = at the start, 2 = when mana comes faster. 9 doesn't exist.
        const string blueTiles = """
            {"x":0,"y":0,"preference_Drag":[{}]},
            {"x":1,"y":0,"preference_Drag":[{"dragType":2},{"dragType":2}]},
            {"x":0,"y":1,"preference_Drag":[{"dragType":9}]}
            """;
        const string redTiles = """{"x":0,"y":0,"preference_Drag":[{"dragType":1}],"preference_BlockTile":[{}]}""";
        TwoHalves level = Join((2, 2, blueTiles), (2, 2, redTiles));
        const GameLevel.enumDragableType basic = GameLevel.enumDragableType.InitBasic;
        const GameLevel.enumDragableType neutral = GameLevel.enumDragableType.NeutralTeam;
        // All squares have the bit `basic`, and those that are walkable also `neutral`. The last one is not, because it has a block tile.
        Assert.Equal(
            [
                basic | GameLevel.enumDragableType.BlueTeam | neutral,
                basic | neutral,
                basic | GameLevel.enumDragableType.ActiveWhenRuneclash | neutral,
                basic | GameLevel.enumDragableType.RedTeam,
            ],
            new[] { (0, 0), (0, 1), (1, 0), (1, 3) }.Select(cell =>
                (GameLevel.enumDragableType)level.InitBasicDragable![cell.Item1][cell.Item2]
            )
        );
        Assert.Single(level.dynamicDragAreaInfoDic);
        Assert.True(GameLevel.GetBoolTeamBitDragable(0, enumTeam.Unknown));
    }
}
