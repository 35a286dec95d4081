/*
 * Checks how the walking grid turns positions into squares, finds free squares near a point,
 * builds walls for the RVO simulation and finds paths. A `Field` is drawn as strings: `#` is a
 * closed square, the first string is the row with the greatest y, and the last is row 0. `At`
 * gives the position of a square, `Place` puts a unit on the field, and `Squares` turns a found
 * path back into squares, so that it can be compared as text. Path requests can also wait in a
 * queue, which `OnUpdate` serves.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Navigation;

public class WalkingGridTests
{
    [Fact]
    public void A_position_on_a_border_belongs_to_the_greater_side()
    {
        // The field reaches from -2 to 2 on both axes. So x = 1 is the border between columns 2
        // and 3 and falls into 3, while z = -1.01 is just inside row 0.
        Field field = Field.Open(4, 4);
        Assert.True(field.Grid.ConvertToNodeXY(new Vector3(1f, 0f, -1.01f), out int x, out int y));
        Assert.Equal((3, 0), (x, y));
        // Outside the grid the conversion fails and sets x to -1, whereas `FindClosestNode` pulls
        // the position back to the nearest edge square.
        Assert.False(field.Grid.ConvertToNodeXY(new Vector3(-2.01f, 0f, 0f), out x, out _));
        Assert.Equal(-1, x);
        PathNode corner = field.Grid.FindClosestNode(new Vector3(99f, 0f, -99f));
        Assert.Equal((3, 0), (corner.x, corner.y));
    }

    /// <summary>
    /// The columns split at x = -3 and x = 3, and the rows at z = 0. Fields 0 to 2 lie at negative
    /// z, and the next row adds 3. A value on a border goes to the greater side, so x = -3 gives 1
    /// and z = 0 gives 3.
    /// </summary>
    [Theory]
    [InlineData(-3.01f, -1f, 0)]
    [InlineData(-3f, -1f, 1)]
    [InlineData(3f, -0.001f, 2)]
    [InlineData(-5f, 0f, 3)]
    [InlineData(0f, 3f, 4)]
    public void The_map_has_six_fields(float x, float z, int field)
    {
        Field ground = Field.Open(18, 10);
        Assert.Equal(field, ground.Grid.GetFieldIndex(ground.Place(enumTeam.Blue, new Vector3(x, 0f, z))));
    }

    [Fact]
    public void Equal_runs_of_closed_squares_become_one_wall()
    {
        // A width of 5 is halved to 2, so the columns start at x = -2. The closed block in columns
        // 1 and 2 thus covers x from -1 to 1, and column 4 covers 2 to 3.
        Field field = new(".....", ".##..", ".##.#", "....#");
        // Each wall has four corners, listed counter-clockwise from the upper right, which is the
        // order the RVO library expects for a solid obstacle. Eight corners are therefore the
        // first two walls.
        Assert.Equal(
            [(1, 1), (-1, 1), (-1, -1), (1, -1), (3, 0), (2, 0), (2, -2), (3, -2)],
            field.Match.RvoSimulator.obstacles_.Take(8).Select(corner => (corner.point_.x_, corner.point_.y_))
        );
        Assert.True(field.Grid.IsRvoObstacleNode(4, 0));
        // A position outside the grid counts as an obstacle too.
        Assert.True(field.Grid.IsRvoObstacle_OR_InvalidPos(new Vector3(50f, 0f, 0f)));
        Assert.False(field.Grid.IsRvoObstacle_OR_InvalidPos(field.At(0, 0)));
    }

    [Fact]
    public void Near_a_closed_square_each_team_looks_on_its_own_side_first()
    {
        Field field = new(".....", ".....", "..#..", ".....", ".....");
        Vector3 middle = field.At(2, 2);
        Assert.Equal((2, 1), Near(enumTeam.Blue, middle));
        Assert.Equal((2, 3), Near(enumTeam.Red, middle));
        // This Blue unit already stands above the closed square, so the search stays on the unit's
        // side instead of going back to (2, 1).
        Assert.Equal((2, 3), Near(enumTeam.Blue, field.At(2, 4)));

        (int, int) Near(enumTeam team, Vector3 unitPos)
        {
            // The shift of 0.1 brings the point nearer to (2, 3) than to (2, 1). Blue still gets
            // (2, 1), which shows that the side counts before the distance.
            PathNode node = field.Grid.FindClosestNode_Around(middle + new Vector3(0.1f, 0f, 0.1f), field.Place(team, unitPos))!;
            return (node.x, node.y);
        }
    }

    [Fact]
    public void A_unit_is_placed_on_the_closest_square_with_enough_room_and_the_last_of_equally_close_ones()
    {
        Field field = Field.Open(7, 7);
        const int blue = (int)GameLevel.enumDragableType.BlueTeam;
        int[][] area = [.. Enumerable.Range(0, 7).Select(_ => Enumerable.Repeat(blue, 7).ToArray())];
        // This takes the middle square out of the allowed area. Its four direct neighbours are
        // then equally close, and (2, 3) wins as the last one found.
        area[3][3] = 0;
        Assert.Equal((2, 3), Drop(field.At(3, 3), 1f));
        // The corner has too little room for a radius of 2, so the unit moves one square inwards
        // on both axes.
        Assert.Equal((1, 5), Drop(field.At(0, 6), 2f));
        // The whole area belongs to Blue, so Red finds no square at all.
        Assert.Null(Drop(field.At(0, 0), 1f, enumTeam.Red));

        (int, int)? Drop(Vector3 pos, float radius, enumTeam team = enumTeam.Blue)
        {
            NodeContainor grid = field.Grid;
            PathNode? node = grid.FindClosestNode_withOutCloseNode_inRadius_nCheckDragArea(enumUnitMoveType.LAND, pos, radius, area, team);
            return node == null ? null : (node.x, node.y);
        }
    }

    [Fact]
    public void Searches_on_closed_or_missing_ground_find_nothing()
    {
        // One field has nothing but closed squares and the other has no squares at all. Neither
        // may cause an exception.
        foreach (Field field in (Field[])[new Field("###", "###"), new Field("")])
        {
            Unit unit = field.Place(enumTeam.Blue, Vector3.zero);
            Assert.Null(field.Grid.FindClosestNode_Around(Vector3.zero, unit));
            Assert.Null(field.Grid.FindClosestNode_withInRadius_n_CloseNode(Vector3.zero, new Vector3(1f, 0f, 0f), 0f));
            Assert.Null(field.Grid.FindWalkableNode(enumTeam.Red, Vector3.zero, int.MaxValue));
            // `FindClosestNode` returns a node even here, so a caller has to look at `walkable`
            // and not for null.
            Assert.False(field.Grid.FindClosestNode(Vector3.zero).walkable);
            // Without a route, the path is just the start and the end.
            Assert.Equal([Vector3.zero, new Vector3(1f, 0f, 1f)], field.FindPath(unit, Vector3.zero, new Vector3(1f, 0f, 1f)));
        }
    }

    [Fact]
    public void The_closest_free_square_to_a_target_lies_on_the_side_of_the_searching_unit()
    {
        Field field = new(".......", ".#####.", ".#####.", ".#####.", ".......");
        // (3, 4) and (3, 0) are both two squares from the target at (3, 2). The first argument,
        // the place of the searcher, decides between them.
        PathNode? node = field.Grid.FindClosestNode_withInRadius_n_CloseNode(field.At(3, 4), field.At(3, 2), 0.5f);
        Assert.Equal((3, 4), (node!.x, node.y));
    }

    [Fact]
    public void Paths_lead_round_walls_and_cost_decides()
    {
        Field field = new(".......", ".#####.", ".#...#.", "...#...");
        Unit walker = field.Place(enumTeam.Blue, Vector3.zero);
        Unit flyer = field.Place(enumTeam.Blue, Vector3.zero, enumUnitMoveType.FLY);
        // Square (3, 0) is closed, so the short way climbs over (3, 1) and needs six moves. The
        // long way over the top row needs ten.
        Assert.Equal("0,0 1,0 2,0 3,1 4,1 5,0 6,0", Squares(field, field.FindPath(walker, field.At(0, 0), field.At(6, 0))));
        // The flyer goes straight through (3, 2), which is closed for walkers.
        Assert.Equal("3,1 3,2 3,3", Squares(field, field.FindPath(flyer, field.At(3, 1), field.At(3, 3))));

        // The short way leads over the square (3, 1). Now a unit (77) that is as heavy as `walker` fights there, and two buildings (5 and
        // 6) stand beside it. So the short way costs more than the long one.
        field.Grid.GetPathNode(3, 1)!.CheckAndSetOccupiedMassWhenSkillUsing(77, 1f);
        field.Grid.GetPathNode(3, 1)!.AddMakingEdgeUnit(5);
        field.Grid.GetPathNode(3, 1)!.AddMakingEdgeUnit(6);
        Assert.Equal("0,0 0,1 0,2 1,3 2,3 3,3 4,3 5,3 6,2 6,1 6,0", Squares(field, field.FindPath(walker, field.At(0, 0), field.At(6, 0))));
    }

    [Fact]
    public void No_path_leads_between_closed_squares_that_meet_at_a_corner()
    {
        // The closed squares (2, 2) and (1, 1) touch at the corner that the direct move from (1,
        // 2) to (2, 1) would cross. A diagonal move past a single closed square is allowed, as the
        // first move to (0, 1) shows.
        Field field = new("..#.", ".#..", "....");
        Unit walker = field.Place(enumTeam.Blue, Vector3.zero);
        Assert.Equal("1,2 0,1 1,0 2,1", Squares(field, field.FindPath(walker, field.At(1, 2), field.At(2, 1))));
    }

    [Theory]
    [InlineData(1f, 10f, 40f)]
    [InlineData(2f, 10f, 10f)]
    public void A_fighting_unit_of_the_same_mass_makes_a_square_expensive(float selfMass, float free, float pinned)
    {
        Field field = Field.Open(3, 3);
        Unit walker = field.Place(enumTeam.Blue, Vector3.zero, mass: selfMass);
        PathNode node = field.Grid.GetPathNode(1, 1)!;
        Assert.Equal(free, field.Grid.CalcMovementCost(10f, walker, selfMass, 0.3f, node));
        node.CheckAndSetOccupiedMassWhenSkillUsing(77, 1f);
        // A fighter of mass 1 raises the cost from 10 to 40 for a walker of mass 1, but a walker
        // of mass 2 still pays 10.
        Assert.Equal(pinned, field.Grid.CalcMovementCost(10f, walker, selfMass, 0.3f, node));
        // Unit 78 is as heavy as 77 and does not take its place, so removing 78 leaves 77
        // registered.
        node.CheckAndSetOccupiedMassWhenSkillUsing(78, 1f);
        node.CheckAndRemoveOccupiedMassWhenSkillUsing(78);
        Assert.Equal(77, node.occupiedUnitMassEntityID);
        // The fighter has to go first, or the 40 below could come from it.
        node.CheckAndRemoveOccupiedMassWhenSkillUsing(77);
        node.AddCanPassUnitSizeInfoByTakingUnit(1, 0.5f);
        // The smaller entry decides: with 0.5 present the cost is 40, even for the heavier walker,
        // and with 0.7 alone it is 10 again.
        node.AddCanPassUnitSizeInfoByTakingUnit(2, 0.7f);
        Assert.Equal(40f, field.Grid.CalcMovementCost(10f, walker, selfMass, 0.3f, node));
        node.RemoveCanPassUnitSizeInfoByTakingUnit(1);
        Assert.Equal(10f, field.Grid.CalcMovementCost(10f, walker, selfMass, 0.3f, node));
    }

    [Fact]
    public void A_target_behind_walls_gives_the_straight_line()
    {
        // The target (3, 1) is open, but its eight neighbours are closed. The path then holds the
        // start and the target, with no square between.
        Field field = new("..###", "..#.#", "..###");
        Unit walker = field.Place(enumTeam.Blue, Vector3.zero);
        Assert.Equal("1,1 3,1", Squares(field, field.FindPath(walker, field.At(1, 1), field.At(3, 1))));
    }

    [Fact]
    public void A_path_leads_round_a_wall_to_a_target_on_a_blocked_square()
    {
        Field field = new(".....", "####.", "####.", ".....");
        Unit walker = field.Place(enumTeam.Red, field.At(1, 3));
        // Squares 0 to 2 of the bottom row are blocked, so the target (1, 0) cannot be entered.
        // The path goes round to (3, 0), the nearest reachable square, and then adds the target
        // itself as its last point.
        for (int x = 0; x < 3; x++)
            field.Grid.GetPathNode(x, 0)!.AddBlockWalkableByAbility(5);
        Assert.Equal("1,3 2,3 3,3 4,2 4,1 3,0 1,0", Squares(field, field.FindPath(walker, field.At(1, 3), field.At(1, 0))));
    }

    [Fact]
    public void One_path_request_is_served_in_each_frame_in_the_order_of_arrival()
    {
        Field field = Field.Open(6, 6);
        List<string> served = new();
        PathQueue first = Request("first");
        PathQueue second = Request("second");
        PathQueue third = Request("third");
        field.Grid.RegisterPathQueue(first);
        field.Grid.RegisterPathQueue(second);
        field.Grid.RegisterPathQueue(third);
        // A request that is already waiting is not queued twice, so `first` is served once.
        field.Grid.RegisterPathQueue(first);
        field.Grid.UnRegisterPathQueue(second);
        List<int> counts = new();
        for (int i = 0; i < 5; i++)
        {
            field.Grid.OnUpdate();
            counts.Add(served.Count);
        }
        Assert.Equal(["first", "third"], served);
        // The removed request costs no frame: `third` is served in the second one.
        Assert.Equal([1, 2, 2, 2, 2], counts);

        PathQueue Request(string name) =>
            new()
            {
                requestUnit = field.Place(enumTeam.Blue, Vector3.zero),
                EndPos = field.At(5, 5),
                path = [],
                pathClacComplete = path => served.Add(path.Count > 1 ? name : "empty"),
            };
    }

    /// <summary>
    /// Each point is mapped to its closest square, so the comparison does not depend on where in
    /// the square the point lies.
    /// </summary>
    private static string Squares(Field field, List<Vector3> path) =>
        string.Join(' ', path.Select(pos => field.Grid.FindClosestNode(pos)).Select(node => $"{node.x},{node.y}"));
}
