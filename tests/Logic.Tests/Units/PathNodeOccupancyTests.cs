/*
 * Checks the marks that units leave in the squares of the path grid: closed squares, the width of
 * a gap, the mass of a fighting unit and the sides that a square stops. Each test starts its own
 * battle, puts units at chosen coordinates and reads the `PathNode` objects around them; several
 * then kill the units to see the marks go. `Closed` and `OwnEdges` look at the whole grid, so a
 * mark left behind anywhere is found.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests what units store in the squares of the board (<see cref="PathNode"/>), and that they remove it again.</summary>
public class PathNodeOccupancyTests
{
    [Fact]
    public void Nodes_under_two_buildings_open_when_both_are_gone()
    {
        using TestBattle battle = new();
        // The count on the untouched board is the value to return to, because the map may have
        // closed squares of its own.
        int closed = Closed(battle);
        Unit first = battle.Put(enumTeam.Blue, AbilityRows.Post, 0f, 0f);
        int alone = Closed(battle);
        Assert.True(alone > closed);
        // Only 0.4 from the first building, so the two overlap and claim some of the same squares.
        Unit second = battle.Put(enumTeam.Blue, AbilityRows.Post, 0.4f, 0f);

        first.OnDie();
        // `Assert.All` passes on an empty list, so the list must be shown to hold squares first.
        Assert.NotEmpty(second.placeNodeList);
        Assert.All(second.placeNodeList, node => Assert.False(node.walkable));
        second.OnDie();
        Assert.Equal(closed, Closed(battle));
        Assert.All(battle.Main.NodeContainor_.mapNode!.SelectMany(column => column), node => Assert.Equal(0, OwnEdges(battle, node)));
    }

    [Fact]
    public void A_square_beside_a_building_knows_the_width_of_the_gap_until_the_building_is_gone()
    {
        using TestBattle battle = new();
        PathNode between = battle.Main.NodeContainor_.FindClosestNode(Vector3.zero);
        Unit left = battle.Put(enumTeam.Blue, AbilityRows.Post, between.xCoord - 1f, between.zCoord);
        Unit right = battle.Put(enumTeam.Blue, AbilityRows.Post, between.xCoord + 2f, between.zCoord);

        // The centres of the buildings are 3 apart. The gap lies between the edge of the second building, which has an overlap radius of
        // 0.4, and the edge of the first one's square, which is 0.5 from its centre.
        Assert.Equal(2.1f, between.GetCurrentCanPassUnitSize(), 0.001f);
        right.OnDie();
        left.OnDie();
        Assert.Equal(float.MaxValue, between.GetCurrentCanPassUnitSize());
    }

    [Theory]
    [InlineData(AbilityRows.Walker, true)]
    [InlineData(AbilityRows.Bird, false)]
    [InlineData(AbilityRows.Post, false)]
    public void Only_walking_units_mark_the_squares_on_which_they_fight(int unitId, bool marks)
    {
        using TestBattle battle = new();
        Unit unit = battle.Put(enumTeam.Blue, unitId, 3f, 3f);
        PathNode node = battle.Main.NodeContainor_.FindClosestNode(unit.Position);
        unit.RequestSetPosition(node.position, false);
        unit.OccupyNodeByMass(node);
        node.CheckAndRemoveOccupiedMassWhenSkillUsing(unit.EntityId);
        // The unit marks the square once and gives it up again, so that the count below comes only
        // from `TakePathNodeByMassWhenSkillUsing`.
        unit.unitMassMarkingNodeList.Clear();

        unit.TakePathNodeByMassWhenSkillUsing();
        Assert.Equal(marks, unit.unitMassMarkingNodeList.Count > 0);
        unit.OnDie();
        Assert.Empty(unit.unitMassMarkingNodeList);
        Assert.Equal(0, node.occupiedUnitMassEntityID);
    }

    [Fact]
    public void A_walker_searches_a_new_path_when_a_building_appears_on_its_path()
    {
        using TestBattle battle = new();
        Unit walker = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0f, -6f);
        Assert.True(
            battle.StepUntil(() => walker.moveAgent!.pathfinder!.path.Count > 4 && !walker.IsFindingPath(), 60),
            "The unit found no path."
        );
        List<Vector3> path = walker.moveAgent!.pathfinder!.path;

        // The counter-check: a building 8 beside the end of the path must not start a search.
        // Without it, the last assertion would also pass if every new building did.
        battle.Put(enumTeam.Blue, AbilityRows.Post, path[^1].x + 8f, path[^1].z);
        Assert.False(walker.IsFindingPath());
        battle.Put(enumTeam.Blue, AbilityRows.Post, path[path.Count / 2].x, path[path.Count / 2].z);
        Assert.True(walker.IsFindingPath());
    }

    [Fact]
    public void A_building_that_lets_its_own_side_through_opens_neither_walls_nor_other_buildings_to_it()
    {
        using TestBattle battle = new();
        NodeContainor grid = battle.Main.NodeContainor_;
        PathNode middle = grid.FindClosestNode(new Vector3(0.5f, 0f, 0.5f));
        PathNode wall = grid.GetPathNode(middle.x - 1, middle.y)!;
        PathNode free = grid.GetPathNode(middle.x + 1, middle.y)!;
        // The four squares lie in a row along x: wall, middle, free, taken.
        PathNode taken = grid.GetPathNode(middle.x + 2, middle.y)!;
        (wall.rvo_Obstacle, wall.walkable) = (true, false);
        // This building stands before the hedge blocks its surroundings, so its square is already
        // closed to everyone and must stay at `All`. The free square takes over the hedge's `Red`.
        battle.Put(enumTeam.Blue, AbilityRows.Post, taken.xCoord, taken.zCoord);
        Unit hedge = battle.Put(enumTeam.Blue, AbilityRows.Post, middle.xCoord, middle.zCoord);
        hedge.MoveCollideWithTeam = enumTeam.Red;
        hedge.BlockPathNodeByAbility(2, 0, 0);
        Assert.Equal(
            [enumTeam.All, enumTeam.Red, enumTeam.Red, enumTeam.All],
            new[] { wall, middle, free, taken }.Select(static node => node.walkableCheckTargetTeam)
        );
    }

    private static int Closed(TestBattle battle) => battle.Main.NodeContainor_.mapNode!.Sum(column => column.Count(node => !node.walkable));

    /// <summary>
    /// Gives 0 for a square that a living unit still holds, since its edges are rightful there. Any
    /// other square returns its counter, and a value above 0 is a leftover of a unit that is gone.
    /// </summary>
    private static int OwnEdges(TestBattle battle, PathNode node) =>
        battle.Main.UnitManager_.UnitList.Any(unit => !unit.IsDead && unit.placeNodeList.Contains(node))
            ? 0
            : node.GetMakingEdgeUnitCount();
}
