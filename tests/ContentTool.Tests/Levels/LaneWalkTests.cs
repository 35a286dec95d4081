/*
 * Runs battles without a display on the real maps and checks where the units walk. Enter loads the
 * content and builds a LaneWalk for a map colour, the tests place units on it, Walk lets the given
 * time pass, and Tracks holds the points each unit went through. Each LaneWalk must be disposed
 * before the next battle starts. The last test swaps a map in the shared content for its own text
 * and takes it out again afterwards.
 */
using K.Logic;
using RuneClash.ContentTool.Levels;

namespace RuneClash.ContentTool.Tests.Levels;

/// <summary>One of these tests replaces a map for the whole process, so no other test may run at the same time.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public class ChangedMapCollection
{
    /// <summary>
    /// The definition and the test class both use this constant, because xUnit joins them by the
    /// string alone.
    /// </summary>
    public const string Name = "Changed map";
}

[Collection(ChangedMapCollection.Name)]
public class LaneWalkTests
{
    /// <summary>
    /// Builds a battle in which the placed units are the first land creature of the table that can
    /// move, with the given speed. The caller must dispose of the result.
    /// </summary>
    private static LaneWalk Enter(enumCardColor mapColour, float speed = 2f)
    {
        // The first access loads the game's content.
        _ = RealContent.Host;
        UnitProperty row = DB
            .Instance.UnitTable.Values.First(unit => unit is { UNIT_TYPE: enumUnitType.CREATURE, CanMove: true, IsMoveLand: true })
            .Clone();
        // The speed is set on the clone, so the row in the shared unit table keeps its own value
        // for other tests.
        row.MOVESPEED = speed;
        return new LaneWalk(mapColour, row);
    }

    /// <summary>
    /// Puts ten units of each team on the odd columns 1 to 19 of the given row, which makes a crowd
    /// over the whole width.
    /// </summary>
    private static void PlaceBothSides(LaneWalk walk, int row)
    {
        for (int column = 1; column < 21; column += 2)
        {
            walk.Place(enumTeam.Blue, column, row);
            walk.Place(enumTeam.Red, column, row);
        }
    }

    [Theory]
    [InlineData(enumCardColor.WHITE)]
    [InlineData(enumCardColor.BLUE)]
    [InlineData(enumCardColor.BLACK)]
    public void Units_cross_the_whole_map_and_never_walk_through_walls(enumCardColor mapColour)
    {
        using LaneWalk walk = Enter(mapColour);
        PlaceBothSides(walk, 1);
        PlaceBothSides(walk, 6);
        walk.Walk(45f);

        NodeContainor grid = walk.Main.NodeContainor_;
        foreach (LaneWalk.Track track in walk.Tracks)
        {
            // Multiplying by the direction lets one limit serve both teams: for a team that walks
            // towards negative z, a point at z = -13 counts as 13.
            float ahead = UtilExtension.TeamMovingDirZ(track.Team);
            // Later the unit may be pushed back a little, because all units crowd there.
            Assert.True(
                track.Points.Exists(point => Math.Abs(point.x) < 4f && point.z * ahead > 12f),
                $"{track.Team} from {track.Points[0]} got no further than {track.Points[^1]}"
            );
            // Looks at each recorded point, not just the last one, so a unit that cuts through a
            // wall and comes out again is found too.
            Assert.DoesNotContain(track.Points, grid.IsRvoObstacle_OR_InvalidPos);
        }
    }

    [Fact]
    public void Two_units_that_meet_on_one_line_get_past_each_other()
    {
        using LaneWalk walk = Enter(enumCardColor.WHITE, 1f);
        walk.Place(enumTeam.Blue, 4, 17);
        // On a field of 22 columns, 4 and 17 add up to 21, so they are the same line seen from
        // opposite sides.
        walk.Place(enumTeam.Red, 17, 17);
        walk.Walk(20f);
        Assert.True(walk.Tracks[0].Walker.Position.z > 5f && walk.Tracks[1].Walker.Position.z < -5f);
    }

    [Fact]
    public void The_same_start_gives_the_same_tracks_to_the_last_bit()
    {
        // Builds a new battle for each call, so state left behind by the first one would show up
        // as a difference in the second.
        List<int> Walk()
        {
            using LaneWalk walk = Enter(enumCardColor.BLACK);
            PlaceBothSides(walk, 9);
            walk.Walk(25f);
            // Bits are compared because equal floats can still differ: 0 and -0 are equal as
            // numbers but not as bits.
            return walk
                .Tracks.SelectMany(track => track.Points)
                .SelectMany(pos => new[] { BitConverter.SingleToInt32Bits(pos.x), BitConverter.SingleToInt32Bits(pos.z) })
                .ToList();
        }
        Assert.Equal(Walk(), Walk());
    }

    [Theory]
    [InlineData(enumCardColor.WHITE)]
    [InlineData(enumCardColor.BLUE)]
    [InlineData(enumCardColor.BLACK)]
    public void Two_equal_halves_mirror_each_other(enumCardColor mapColour)
    {
        using LaneWalk walk = Enter(mapColour);
        NodeContainor grid = walk.Main.NodeContainor_;
        GameLevel level = walk.Main.GameLevel_;
        for (int x = 0; x < grid.width; x++)
        {
            for (int y = 0; y < grid.depth; y++)
            {
                // The halves mirror each other by a half turn, so both axes are reversed. With a
                // width of 22, column 4 belongs to column 17.
                int mirrorX = grid.width - 1 - x;
                int mirrorY = grid.depth - 1 - y;
                Assert.Equal(grid.IsWalkableNode(x, y), grid.IsWalkableNode(mirrorX, mirrorY));
                // Where Blue may drag a card on a tile, Red must be allowed to on the opposite
                // tile, and the other way round nothing more is compared.
                Assert.Equal(
                    GameLevel.GetBoolTeamBitDragable(level.InitBasicDragable![x][y], enumTeam.Blue),
                    GameLevel.GetBoolTeamBitDragable(level.InitBasicDragable[mirrorX][mirrorY], enumTeam.Red)
                );
            }
        }
        // Turning Blue's positions by negating x and z must give Red's. Both lists are sorted, so
        // the order in which the units were created does not matter.
        Assert.Equal(
            walk.Main.UnitManager_.GetAliveUnitList(enumTeam.Blue)
                .Select(tower => (tower.UnitId, -tower.Position.x, -tower.Position.z))
                .Order(),
            walk.Main.UnitManager_.GetAliveUnitList(enumTeam.Red)
                .Select(tower => (tower.UnitId, tower.Position.x, tower.Position.z))
                .Order()
        );
        for (int i = 0; i < level.GetWayTransformCount(enumTeam.Blue); i++)
        {
            K.Vector3 way = level.GetWayTransform(enumTeam.Blue, i).Position_;
            // Way points are paired by index, so they must match in order as well as in place.
            Assert.Equal(new K.Vector3(-way.x, 0f, -way.z), level.GetWayTransform(enumTeam.Red, i).Position_);
        }
    }

    [Theory]
    [InlineData("no text", "")]
    [InlineData(
        "a field of the wrong size",
        """{"depth":22,"width":22,"nodeSize":1,"pathNodes":[{"x":0,"y":0,"walkable":true},{"x":99,"y":-1,"walkable":true}],"tilePreference":[{"x":4,"y":4,"preference_Drag":[{}]}]}"""
    )]
    [InlineData("halves without a way between them", null)]
    public void A_battle_on_a_broken_map_goes_on(string what, string? text)
    {
        // A null text stands for the real map with the nodes of row 21 made impassable, which
        // separates the halves.
        const string map = "logics/levels/level4.json";
        // The replacement must be in place before Enter builds the battle, since the map is read
        // from there.
        RealContent.Host.Resources.Overrides[map] =
            text ?? RealContent.Read("levels/level4.json").Replace("\"y\":21,\"walkable\":true", "\"y\":21,\"walkable\":false");
        try
        {
            using LaneWalk walk = Enter(enumCardColor.RED);
            // A map without nodes has no tile for a unit. That case only shows that the battle can
            // be created and run without an exception.
            if (walk.Main.NodeContainor_.MapNodeLength > 0)
            {
                walk.Place(enumTeam.Blue, 4, 4);
                walk.Place(enumTeam.Red, 4, 4);
            }
            walk.Walk(30f);
            // One sum tests both coordinates, because NaN or infinity in either of them makes the
            // sum not finite.
            Assert.True(walk.Tracks.All(track => float.IsFinite(track.Points[^1].x + track.Points[^1].z)), what);
        }
        finally
        {
            // Without this, later tests in the same process would get the broken map.
            RealContent.Host.Resources.Overrides.TryRemove(map, out _);
        }
    }
}
