using System;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Navigation;

public class PathFollowingTests
{
    private static MoveAgent Join(Unit unit)
    {
        unit.moveAgent = new MoveAgent();
        unit.moveAgent.Init(unit);
        return unit.moveAgent;
    }

    private static void SetRoute(Field field, params (float X, float Z, int Stage)[] ways) =>
        field.Match.GameLevel_.targetBlueWayUnitTransformArray = ways.Select(way => new WayTransform
            {
                Position_ = new Vector3(way.X, 0f, way.Z),
                sortIndex = way.Stage,
            })
            .ToArray();

    /// <summary>
    /// The unit stands at (0.5, 0.5), looks towards +z and has reached stage 1 of its route. A route lists its points as x,z,stage.
    /// </summary>
    [Theory]
    [InlineData(enumUnitMoveType.LAND, 1, 2, "0.5,9.5,1 4.5,6.5,2", "the nearest counts, whatever its stage")]
    [InlineData(enumUnitMoveType.LAND, 0, 1, "0.5,9.5,1 0.5,-1.5,2", "what lies behind does not")]
    [InlineData(enumUnitMoveType.LAND, 0, 1, "0.5,9.5,1 8.5,4.5,2", "nor what lies more than 60 degrees aside")]
    [InlineData(enumUnitMoveType.LAND, 1, 2, "0.5,9.5,1 7.5,4.7,2", "but 59 degrees are ahead")]
    [InlineData(enumUnitMoveType.LAND, 0, 2, "-3.5,5.5,2 4.5,5.5,2", "of equal lanes the first")]
    [InlineData(enumUnitMoveType.LAND, 1, 1, "0.5,0.9,1 0.5,-5.5,1 0.5,5.5,0", "never back a stage")]
    [InlineData(enumUnitMoveType.FLY, 1, 3, "0.5,3.5,2 -5.5,-5.5,3", "flyers go straight to the last stage")]
    public void The_route_leads_on(enumUnitMoveType moveType, int index, int stage, string route, string why)
    {
        Field field = Field.Open(20, 20);
        SetRoute(
            field,
            route
                .Split(' ')
                .Select(way =>
                    way.Split(',').Select(number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture)).ToArray()
                )
                .Select(way => (way[0], way[1], (int)way[2]))
                .ToArray()
        );
        PathFinder finder = Join(field.Place(enumTeam.Blue, new Vector3(0.5f, 0f, 0.5f), moveType)).pathfinder!;
        finder.targetWaySortIndex = 1;
        finder.SearchPath();
        Assert.True(
            (index, stage) == (finder.targetWayIndex, finder.targetWaySortIndex),
            $"{why}: {finder.targetWayIndex} of stage {finder.targetWaySortIndex}"
        );
    }

    [Fact]
    public void In_plain_sight_the_way_is_straight_and_behind_a_wall_it_waits_for_the_grid()
    {
        Field field = new(".......", ".......", ".####..", ".......", ".......");
        Unit unit = field.Place(enumTeam.Blue, field.At(3, 0));
        PathFinder finder = Join(unit).pathfinder!;

        unit.targetCtrl.SetTarget_Internal(0, Ground(field.At(6, 1)));
        finder.RePathFinding(true);
        Assert.Equal([unit.Position, field.At(6, 1)], finder.path);
        Assert.True(finder.NextMovePosition(out Vector3 direction) && direction.x > 0.9f);

        unit.targetCtrl.SetTarget_Internal(0, Ground(field.At(3, 4)));
        finder.RePathFinding(true);
        Assert.False(finder.NextMovePosition(out _));
        field.Grid.OnUpdate();
        Assert.Equal(field.At(3, 4), finder.path[^1]);
        Assert.True(finder.path.Count > 4);
        Assert.True(finder.NextMovePosition(out direction) && direction.x > 0.1f && direction.z > 0f);

        unit.SetRVOSimulationResultPos(field.At(3, 4));
        finder.currentPathIndex = 99;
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
        finder.PathComplete([field.At(0, 0), field.At(1, 0), field.At(2, 0), field.At(3, 0), field.At(4, 0), field.At(8, 0)]);
        Assert.Equal(field.At(1, 0), finder.path[1]);
        Assert.All(finder.path.Skip(2).Take(3), point => Assert.Equal(-0.8f, point.z, 4));
        Assert.Equal(field.At(8, 0), finder.path[^1]);
    }

    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(true, 0, 1, 1, 0)]
    [InlineData(false, 0, 1)]
    [InlineData(false, 1, 0)]
    [InlineData(false, -1, 1)]
    public void What_is_built_on_the_way_or_closes_a_corner_of_it_makes_a_walker_look_for_another(bool looks, params int[] built)
    {
        using TestBattle battle = new();
        Unit walker = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0.5f, -3.5f);
        Assert.True(battle.StepUntil(() => walker.IsMovingState && !walker.IsFindingPath(), 60));
        NodeContainor grid = battle.Main.NodeContainor_;
        PathNode at = grid.FindClosestNode(walker.Position);
        PathFinder finder = walker.moveAgent!.pathfinder!;
        finder.PathComplete([at.position, grid.GetPathNode(at.x + 1, at.y + 1)!.position]);
        List<PathNode> nodes = [.. built.Chunk(2).Select(square => grid.GetPathNode(at.x + square[0], at.y + square[1])!)];
        nodes.ForEach(node => grid.SetWalkable(node, false));
        walker.StructureOrCanNotMoveUnitCreateRePath(nodes, null);
        Assert.Equal(looks, finder.FindingPath);
    }

    [Fact]
    public void A_unit_can_leave_the_crowd_and_block_one_team_only()
    {
        Field field = Field.Open(8, 8);
        Unit unit = field.Place(enumTeam.Blue, Vector3.zero);
        MoveAgent agent = Join(unit);
        agent.SetEnable(false);
        agent.StartMove();
        Assert.Equal(0f, agent.GetRadius());
        agent.SetEnable(true);
        Assert.Equal(0.3f, agent.GetRadius());

        Assert.Equal(enumTeam.All, unit.MoveCollideWithTeam);
        agent.SetBlockRVOLayerByTeam(enumTeam.Red);
        Assert.Equal(enumTeam.Red, unit.MoveCollideWithTeam);
        agent.SetBlockRVOLayerByTeam(enumTeam.All);
        Assert.Equal(enumTeam.All, unit.MoveCollideWithTeam);

        agent.Destroy();
        Assert.Empty(field.Match.RvoSimulator.agents_);
    }
}
