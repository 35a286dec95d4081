/*
 * Runs small scenes in the RVO crowd simulation and checks where the agents end up. Most tests
 * place agents with `Add` and walls with `AddWall`, let time pass with `Step` and then read
 * positions. The simulation is flat: the `y_` of its vectors is the z of the world. The last test
 * goes through whole units on a `Field` instead, and searches the tree that the simulator builds
 * of them.
 */
using System;
using K.Logic;
using RVO;
using Vector3 = K.Vector3;

namespace RuneClash.Logic.Tests.Navigation;

public class CrowdAvoidanceTests
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so the agents' indices start at
    /// 0 again.
    /// </summary>
    private readonly Simulator crowd = new();

    private Agent Add(
        double x,
        double z,
        double wantX = 0.0,
        double wantZ = 0.0,
        double radius = 0.5,
        double mass = 1.0,
        int layer = Agent.LayerGround
    )
    {
        Agent agent = crowd.GetAgent(crowd.addAgent(new Vector2(x, z), 5.0, 10, 1.0, 1.0, radius, 1.0, Vector2.ZERO));
        agent.AddLayerBit(layer);
        agent.SetMass(mass);
        // The count after adding gives 1, 2, 3 and so on. These numbers stay distinct only while
        // no agent is added after a removal.
        agent.uniqueId_ = crowd.agents_.Count;
        crowd.setAgentPrefVelocity(agent.id_, new Vector2(wantX, wantZ));
        return agent;
    }

    /// <summary>
    /// The corners run counterclockwise, which RVO takes as a solid block. Clockwise corners would
    /// describe an enclosure around the agents.
    /// </summary>
    private void AddWall(double minX, double minZ, double maxX, double maxZ)
    {
        crowd.addObstacle(
            [new Vector2(maxX, maxZ), new Vector2(minX, maxZ), new Vector2(minX, minZ), new Vector2(maxX, minZ)],
            Agent.LayerGround
        );
        // RVO takes new obstacles into account only after this call.
        crowd.processObstacles();
    }

    private void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            crowd.doStep();
    }

    private static void AssertAt(double x, double z, Agent agent)
    {
        Assert.Equal(x, agent.pos.x_, 6);
        Assert.Equal(z, agent.pos.y_, 6);
    }

    [Fact]
    public void Two_agents_of_the_same_mass_give_way_to_each_other_equally()
    {
        Agent a = Add(-2.0, 0.0, wantX: 1.5);
        Agent b = Add(2.0, 0.25, wantX: -1.5);
        Step(60);
        // Equal shares show in the numbers: the middle between the two stays at x = 0 and z =
        // 0.125, where it was at the start. They end about 1.001 apart, just over the sum of their
        // radii.
        AssertAt(-0.050188, -0.373039, a);
        AssertAt(0.050188, 0.623039, b);
    }

    [Fact]
    public void Heavy_agents_go_straight_and_light_ones_go_round_them()
    {
        Agent heavy = Add(-2.0, 0.0, wantX: 1.0, mass: 5.0);
        Agent light = Add(2.0, 0.05, wantX: -1.0);
        double nearest = double.MaxValue;
        for (int i = 0; i < 120; i++)
        {
            Step(1);
            // The distance is taken after every frame, because the final positions would not show
            // that the two had overlapped on the way. Their radii add up to 1, so 0.95 allows a
            // slight overlap.
            nearest = Math.Min(nearest, RVOMath.abs(heavy.pos - light.pos));
        }
        // This is an exact comparison: the heavy agent must not give way even by a rounding error.
        Assert.Equal(0.0, heavy.pos.y_);
        Assert.True(light.pos.x_ < heavy.pos.x_, "the light one got past");
        Assert.True(nearest > 0.95, $"they came as near as {nearest}");
    }

    [Theory]
    [InlineData(Agent.LayerFly, 0.5, "flyers pass over walkers")]
    [InlineData(Agent.LayerGround, 0.0, "what takes no room is in nobody's way")]
    public void Some_agents_never_block_others(int otherLayer, double otherRadius, string why)
    {
        Agent walker = Add(-2.0, 0.0, wantX: 1.0);
        Add(0.0, 0.0, radius: otherRadius, layer: otherLayer);
        Step(60);
        // The other agent stands right in the way at x = 0. Going round it would change z, and
        // stopping in front of it would leave x near -1.
        Assert.True(walker.pos.y_ == 0.0 && walker.pos.x_ > -0.01, why);
    }

    [Fact]
    public void Walls_stop_walkers_and_not_flyers()
    {
        AddWall(0.0, -3.0, 1.0, 3.0);
        Agent walker = Add(-2.0, 0.0, wantX: 1.5);
        // The flyer starts on the same spot as the walker. Their layers differ, so they don't push
        // each other apart.
        Agent flyer = Add(-2.0, 0.0, wantX: 1.5, layer: Agent.LayerFly);
        Step(120);
        // The wall begins at x = 0 and the radius is 0.5, so the walker's centre has to stop near
        // -0.5.
        Assert.InRange(walker.pos.x_, -0.6, -0.499);
        Assert.True(flyer.pos.x_ > 1.0);
    }

    [Fact]
    public void Agents_that_start_at_the_same_place_or_inside_a_wall_get_out_with_finite_positions()
    {
        AddWall(-1.0, -1.0, 1.0, 1.0);
        // Agents on exactly the same spot have a distance of 0 and no direction from one to the
        // other. Dividing by that distance would give NaN, which would then spread through their
        // positions.
        for (int i = 0; i < 15; i++)
            Add(3.0, 3.0, wantX: i % 2 == 0 ? 1.0 : -1.0);
        Agent inWall = Add(0.0, 0.0, wantX: 1.0);
        Agent onCorner = Add(1.0, 1.0, wantZ: -1.0);
        Agent onEdge = Add(-1.0, 0.5, wantX: -1.0);
        Step(200);
        Assert.All(crowd.agents_, agent => Assert.True(double.IsFinite(agent.pos.x_) && double.IsFinite(agent.pos.y_)));
        Assert.True(inWall.pos.x_ > 1.5, "the one inside the wall walked out");
        Assert.True(onCorner.pos.y_ < -1.5, "the one on the corner went on along the wall");
        Assert.True(onEdge.pos.x_ < -1.5, "the one on the edge walked away");
    }

    [Fact]
    public void Two_agents_at_the_same_place_separate_if_they_are_wide_enough()
    {
        Agent a = Add(0.0, 0.0, radius: 0.6);
        Agent b = Add(0.0, 0.0, radius: 0.6);
        Step(30);
        // This asks only that they no longer coincide, not that they are a full 1.2 apart.
        Assert.True(RVOMath.abs(a.pos - b.pos) > 0.0);
    }

    [Fact]
    public void A_removed_agent_is_no_neighbour_any_more_and_its_index_is_used_again()
    {
        Agent first = Add(0.0, 0.0);
        Agent second = Add(1.0, 0.0);
        Agent third = Add(2.0, 0.0);
        // The step fills the neighbour lists while the first agent is still there.
        Step(1);
        crowd.RemoveAgent(first.id_);
        // An index that doesn't exist must be ignored.
        crowd.RemoveAgent(99);
        // After this call the remaining agents have moved up: the second has index 0 and the third
        // index 1. No step follows, so the neighbour lists must be right already.
        crowd.LateUpdateProcess();
        Assert.Same(second, crowd.GetAgent(0));
        Assert.Equal(1, third.id_);
        Assert.Equal(1, crowd.getAgentNumAgentNeighbors(0));
        Assert.Equal(1, crowd.getAgentAgentNeighbor(0, 0));
    }

    [Fact]
    public void Units_that_are_created_on_an_occupied_place_are_spread_around_it()
    {
        Add(2.0, 3.0);
        for (int frame = 0; frame < 2; frame++)
        {
            // Units asking for the same occupied place get spots 0.1 away on the four sides in
            // turn, then 0.2 away.
            Assert.Equal([(2.1f, 3f), (2f, 3.1f), (1.9f, 3f), (2f, 2.9f), (2.2f, 3f)], [Fan(2f), Fan(2f), Fan(2f), Fan(2f), Fan(2f)]);
            // A step starts the sequence over, so the second round gives the same five places.
            Step(1);
        }
        // A place only 0.05 from the agent counts as free and is left as it is.
        Assert.Equal((2.05f, 3f), Fan(2.05f));

        (float, float) Fan(float x)
        {
            Vector3 pos = new(x, 0f, 3f);
            crowd.revisionNonOverlapPos(ref pos);
            return (pos.x, pos.z);
        }
    }

    /// <summary>
    /// The line is as wide as a circle of radius 0.5. At z = 2.3 it still touches the wall that
    /// ends at 2, and at 2.6 it passes. The contact is the circle's centre when it touches, hence
    /// -0.5 for a wall at x = 0. A line that ends before the wall is not blocked.
    /// </summary>
    [Theory]
    [InlineData(-3f, 0f, 3f, 0f, false, -0.5f, 0f)]
    [InlineData(-3f, 2.3f, 3f, 2.3f, false, null, null)]
    [InlineData(-3f, 2.6f, 3f, 2.6f, true, null, null)]
    [InlineData(-3f, 0f, -1f, 1f, true, null, null)]
    public void A_wall_hides_what_lies_behind_it(float x1, float z1, float x2, float z2, bool visible, float? contactX, float? contactZ)
    {
        AddWall(0.0, -2.0, 1.0, 2.0);
        Assert.Equal(visible, crowd.queryVisibility(new K.Vector2(x1, z1), new K.Vector2(x2, z2), 0.5f, out K.Vector2 contact));
        if (contactX != null)
            Assert.Equal((contactX, contactZ), (contact.x, contact.y));
    }

    [Fact]
    public void A_target_search_finds_all_units_around_that_fit_its_options()
    {
        Field field = Field.Open(20, 20);
        Unit ally = Join(enumTeam.Blue, enumUnitMoveType.LAND, 0f);
        Unit enemy = Join(enumTeam.Red, enumUnitMoveType.LAND, 1f);
        Unit enemyFlyer = Join(enumTeam.Red, enumUnitMoveType.FLY, -1f);
        // This unit lies outside the search radius of 2 and must be missing from all results.
        Join(enumTeam.Red, enumUnitMoveType.LAND, 5f);
        // The search reads the simulator's tree, which is built in a step. Without this one, the
        // new units would not be found.
        field.Match.RvoSimulator.doStep();

        Assert.Equal([ally], Find(enumApplyFaction.ALLY, enumTargetMoveType.ALL));
        Assert.Equal([], Find(enumApplyFaction.ALLY_NOT_SELF, enumTargetMoveType.ALL));
        Assert.Equal([enemy, enemyFlyer], Find(enumApplyFaction.ENEMY, enumTargetMoveType.ALL));
        Assert.Equal([enemyFlyer], Find(enumApplyFaction.ENEMY, enumTargetMoveType.FLY));
        Assert.Equal([ally, enemy], Find(enumApplyFaction.ALL, enumTargetMoveType.LAND));

        // `Init` enters the unit into the crowd. `Place` alone would leave it out of the search.
        Unit Join(enumTeam team, enumUnitMoveType moveType, float x)
        {
            Unit unit = field.Place(team, new Vector3(x, 0f, 0f), moveType);
            unit.moveAgent = new MoveAgent();
            unit.moveAgent.Init(unit);
            return unit;
        }

        // The search is made for Blue with the ally's own id. So ALLY finds the ally itself, and
        // ALLY_NOT_SELF finds nobody.
        System.Collections.Generic.List<Unit> Find(enumApplyFaction faction, enumTargetMoveType moveType)
        {
            KdTree.FindNeighbor search = new(10);
            search.computeNeighbors(
                field.Match.RvoSimulator.kdTree_,
                Vector3.zero,
                2f,
                new KdTree.QueryTargetOption(enumTargetUnitType.ACTOR, moveType, faction, enumTeam.Blue, ally.EntityId)
            );
            return search.neighbors_;
        }
    }
}
