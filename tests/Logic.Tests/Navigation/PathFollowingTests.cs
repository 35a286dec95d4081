/*
 * Checks how `MoveAgent` and its `PathFinder` lead a unit: which way point comes next, when a path
 * is straight or has to be searched, how it keeps off walls and when it is searched again. Most
 * tests draw a `Field`, place a unit and give it an agent with `Join`, then drive the path finder
 * by hand. The test with buildings needs a running `TestBattle`, because its walker must already
 * be on the move.
 */
using System;
using System.Globalization;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Navigation;

public class PathFollowingTests
{
    /// <summary>
    /// The path finder is available only after `Init`, which also enters the unit into the match's
    /// crowd.
    /// </summary>
    private static MoveAgent Join(Unit unit)
    {
        unit.moveAgent = new MoveAgent();
        unit.moveAgent.Init(unit);
        return unit.moveAgent;
    }

    /// <summary>
    /// Only the blue route is set, so the units that follow it must be on the blue team.
    /// </summary>
    private static void SetRoute(Field field, string route) =>
        field.Match.GameLevel_.targetBlueWayUnitTransformArray = [.. route.Split(' ').Select(WayPoint)];

    /// <param name="text">The point as x,z,stage.</param>
    private static WayTransform WayPoint(string text)
    {
        // The invariant culture matters because the points use a dot for decimals and a comma
        // between numbers.
        float[] numbers = [.. text.Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
        return new WayTransform { Position_ = new Vector3(numbers[0], 0f, numbers[1]), sortIndex = (int)numbers[2] };
    }

    /// <summary>
    /// Each point of a route is written as x,z,stage. The stage is its `sortIndex`. The unit stands at (0.5, 0.5), looks towards +z and is
    /// on its way to stage 1. `index` is the expected point's place in the route, and `stage` is its stage.
    /// </summary>
    [Theory]
    [InlineData(enumUnitMoveType.LAND, 1, 2, "0.5,9.5,1 4.5,6.5,2", "the nearest point is next, whatever its stage")]
    [InlineData(enumUnitMoveType.LAND, 0, 1, "0.5,9.5,1 0.5,-1.5,2", "points behind the unit are ignored")]
    [InlineData(enumUnitMoveType.LAND, 0, 1, "0.5,9.5,1 8.5,4.5,2", "points more than 60 degrees aside are ignored")]
    [InlineData(enumUnitMoveType.LAND, 1, 2, "0.5,9.5,1 7.5,4.7,2", "points 59 degrees aside count")]
    [InlineData(enumUnitMoveType.LAND, 0, 2, "-3.5,5.5,2 4.5,5.5,2", "the first of two equally near points is next")]
    // The unit has already reached the first point. The second one is the only other point of stage 1, so the unit takes it although it is
    // behind.
    [InlineData(enumUnitMoveType.LAND, 1, 1, "0.5,0.9,1 0.5,-5.5,1 0.5,5.5,0", "a unit never returns to a former stage")]
    [InlineData(enumUnitMoveType.LAND, 2, 3, "0.5,-9.5,1 6.5,-1.5,2 7.5,2.5,3", "without a point ahead, the last stage is next")]
    [InlineData(enumUnitMoveType.FLY, 1, 3, "0.5,3.5,2 -5.5,-5.5,3", "flyers go straight to the last stage")]
    public void A_unit_chooses_the_next_point_of_its_route(enumUnitMoveType moveType, int index, int stage, string route, string why)
    {
        // The angles are measured from +z. The point (8.5, 4.5) is 8 aside and 4 ahead, about 63
        // degrees, so it is ignored although it is slightly nearer than the one at a distance of
        // 9. The point (7.5, 4.7) is 7 aside and 4.2 ahead, about 59 degrees, and is chosen.
        Field field = Field.Open(20, 20);
        SetRoute(field, route);
        PathFinder finder = Join(field.Place(enumTeam.Blue, new Vector3(0.5f, 0f, 0.5f), moveType)).pathfinder!;
        finder.targetWaySortIndex = 1;
        finder.SearchPath();
        Assert.True(
            (index, stage) == (finder.targetWayIndex, finder.targetWaySortIndex),
            $"{why}: {finder.targetWayIndex} of stage {finder.targetWaySortIndex}"
        );
    }

    [Fact]
    public void The_way_to_a_visible_target_is_straight_and_behind_a_wall_it_waits_for_a_path()
    {
        // The wall fills the squares x = 1 to 4 of the middle row, so it can be passed on both
        // sides.
        Field field = new(".......", ".......", ".####..", ".......", ".......");
        Unit unit = field.Place(enumTeam.Blue, field.At(3, 0));
        PathFinder finder = Join(unit).pathfinder!;

        unit.targetCtrl.SetTarget_Internal(0, Ground(field.At(6, 1)));
        finder.RePathFinding(true);
        // A visible target needs no search: the path is there at once and has just its two ends.
        Assert.Equal([unit.Position, field.At(6, 1)], finder.path);
        // The target is 3 squares to the right and 1 up, which makes the x of the direction about
        // 0.95.
        Assert.True(finder.NextMovePosition(out Vector3 direction) && direction.x > 0.9f);

        unit.targetCtrl.SetTarget_Internal(0, Ground(field.At(3, 4)));
        finder.RePathFinding(true);
        // The search has only been requested, so there is no direction to move in yet.
        Assert.False(finder.NextMovePosition(out _));
        // The grid works off the requested search in its update. Without this call the unit would
        // go on waiting.
        field.Grid.OnUpdate();
        Assert.Equal(field.At(3, 4), finder.path[^1]);
        Assert.True(finder.path.Count > 4);
        // From x = 3, the gap at x = 5 is nearer than the one at x = 0, so the unit sets off to
        // the right.
        Assert.True(finder.NextMovePosition(out direction) && direction.x > 0.1f && direction.z > 0f);

        unit.SetRVOSimulationResultPos(field.At(3, 4));
        // an index after the end of the path
        finder.currentPathIndex = 99;
        // An index past the end must count as arrival and not throw.
        Assert.False(finder.NextMovePosition(out _));
        Assert.True(finder.targetReached);

        // The target was thrown into the air when the path was requested.
        unit.targetCtrl.SetTarget_Internal(0, Ground(field.At(4, 4) + new Vector3(0f, 3f, 0f)));
        finder.RePathFinding(true);
        unit.SetRVOSimulationResultPos(field.At(4, 4));
        // The unit is on the ground below a target 3 higher. Height must not count, or the unit
        // would never arrive.
        Assert.False(finder.NextMovePosition(out _));
        Assert.True(finder.targetReached);

        static DummyTarget Ground(Vector3 pos)
        {
            DummyTarget target = new();
            target.SetPosition(pos);
            return target;
        }
    }

    [Fact]
    public void Wide_units_keep_their_path_clear_of_walls()
    {
        Field field = new(".........", "..####...", ".........");
        Unit wide = field.Place(enumTeam.Blue, field.At(0, 0), size: 0.8f);
        PathFinder finder = Join(wide).pathfinder!;
        // The path is handed over as if a search had just finished, so the test doesn't depend on
        // which way the search would choose.
        finder.PathComplete([field.At(0, 0), field.At(1, 0), field.At(2, 0), field.At(3, 0), field.At(4, 0), field.At(8, 0)]);
        Assert.Equal(field.At(1, 0), finder.path[1]);
        // The wall's lower edge is at z = 0 and the squares' middles are at -0.5. A unit of radius
        // 0.8 would cut into the wall there, so the points below it are moved to -0.8.
        Assert.All(finder.path.Skip(2).Take(3), point => Assert.Equal(-0.8f, point.z, 4));
        Assert.Equal(field.At(8, 0), finder.path[^1]);
    }

    /// <summary>
    /// The walker's path leads from its own square to the one at (1, 1). `built` has x and y of each blocked square, counted from the
    /// walker's square.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(true, 0, 1, 1, 0)]
    [InlineData(false, 0, 1)]
    [InlineData(false, 1, 0)]
    [InlineData(false, -1, 1)]
    public void A_walker_searches_a_new_path_when_a_building_blocks_it_or_a_corner_of_it(bool searches, params int[] built)
    {
        using TestBattle battle = new();
        Unit walker = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0.5f, -3.5f);
        // The walker must have finished its first search. Otherwise `FindingPath` could be true at
        // the end for that reason alone.
        Assert.True(battle.StepUntil(() => walker.IsMovingState && !walker.IsFindingPath(), 60));
        NodeContainor grid = battle.Main.NodeContainor_;
        PathNode at = grid.FindClosestNode(walker.Position);
        PathFinder finder = walker.moveAgent!.pathfinder!;
        // The path becomes a single diagonal step, so it is known exactly which squares matter.
        finder.PathComplete([at.position, grid.GetPathNode(at.x + 1, at.y + 1)!.position]);
        // The numbers are taken in pairs: 0, 1, 1, 0 means the squares (0, 1) and (1, 0). These
        // are the two corners beside the diagonal step. Blocking both closes it, but blocking one
        // does not start a new search.
        List<PathNode> nodes = [.. built.Chunk(2).Select(square => grid.GetPathNode(at.x + square[0], at.y + square[1])!)];
        // The squares must be blocked before the walker is told, because it judges its path by the
        // grid.
        nodes.ForEach(node => grid.SetWalkable(node, false));
        walker.StructureOrCanNotMoveUnitCreateRePath(nodes, null);
        Assert.Equal(searches, finder.FindingPath);
    }

    [Fact]
    public void A_unit_can_leave_the_crowd_and_block_one_team_only()
    {
        Field field = Field.Open(8, 8);
        Unit unit = field.Place(enumTeam.Blue, Vector3.zero);
        MoveAgent agent = Join(unit);
        agent.SetEnable(false);
        // Starting to move must not bring a disabled agent back into the crowd, so its radius
        // stays 0.
        agent.StartMove();
        Assert.Equal(0f, agent.GetRadius());
        agent.SetEnable(true);
        // 0.3 is the default size in `Field.Place`. Enabling restores it after the 0.
        Assert.Equal(0.3f, agent.GetRadius());

        Assert.Equal(enumTeam.All, unit.MoveCollideWithTeam);
        agent.SetBlockRVOLayerByTeam(enumTeam.Red);
        Assert.Equal(enumTeam.Red, unit.MoveCollideWithTeam);
        agent.SetBlockRVOLayerByTeam(enumTeam.All);
        Assert.Equal(enumTeam.All, unit.MoveCollideWithTeam);

        agent.Destroy();
        // The agent has to be gone at once, without a further step of the simulation.
        Assert.Empty(field.Match.RvoSimulator.agents_);
    }
}
