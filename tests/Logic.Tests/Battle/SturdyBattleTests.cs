/*
 * Puts battles into unusual situations and checks that they go on as usual: a view that throws, a
 * match cleared after its release, repeated path requests, slowing beyond a standstill,
 * overlapping abilities and a position outside the field. AbilityStage supplies a caster and a
 * target, and the tests cast on them and step the battle. Time spans of abilities are in
 * milliseconds, while Step counts frames of a thirtieth of a second.
 */
using System.Collections.Generic;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Battle;

/// <summary>Unusual events and values must not disturb a battle, for example an exception in the code that shows a unit.</summary>
public class SturdyBattleTests
{
    [Fact]
    public void An_exception_in_a_view_does_not_change_the_battle()
    {
        using AbilityStage stage = new();
        FailingView.Give(stage.Target);
        // Each cast has to return 1 although the view of the target throws, and afterwards the
        // buff is active and a hit still does its full damage of 100.
        for (int i = 0; i < 4; i++)
            Assert.Equal(1, stage.Cast(enumAbility.HIDING, 1000, 1));
        Assert.True(stage.Target.BuffCtrl.IsActiveBuff(enumAbility.HIDING));
        Assert.Equal(100, stage.Hit(stage.Put(enumTeam.Red, AbilityRows.Walker, 3f, 3f), 100));
    }

    [Fact]
    public void A_released_match_can_be_cleared_again()
    {
        // There is no using here, because the test releases the match itself. It has no assertion
        // either: it passes if none of the calls throws.
        TestBattle battle = new();
        battle.Main.Clear(true, true);
        battle.Main.Release();
        battle.Main.Clear(true, true);
        battle.Main.Release();
    }

    [Fact]
    public void A_unit_that_asks_for_a_path_twice_keeps_its_place_in_the_queue()
    {
        using AbilityStage stage = new();
        NodeContainor grid = stage.Main.NodeContainor_;
        List<string> served = [];
        PathQueue first = Request("first");
        PathQueue second = Request("second");
        grid.RegisterPathQueue(first);
        grid.RegisterPathQueue(second);
        // The first request is still waiting, so this call must neither add it again nor move it
        // behind the second. Five updates for two requests leave time for a duplicate to show up
        // in the list.
        grid.RegisterPathQueue(first);
        for (int i = 0; i < 5; i++)
            grid.OnUpdate();
        // Once a request has been served, the same object can be registered again and is served a
        // second time.
        grid.RegisterPathQueue(first);
        grid.OnUpdate();
        Assert.Equal(["first", "second", "first"], served);

        PathQueue Request(string name) =>
            new()
            {
                requestUnit = stage.Target,
                path = [],
                StartPos = stage.Target.Position,
                EndPos = stage.Caster.Position,
                pathClacComplete = _ => served.Add(name),
            };
    }

    /// <summary>
    /// A share of -10000 is -100 percent and -30000 is -300 percent. A speed that fell below zero
    /// would move the unit backwards.
    /// </summary>
    [Theory]
    [InlineData(-10000)]
    [InlineData(-30000)]
    public void A_unit_that_is_slowed_by_100_percent_or_more_stands_still(int share)
    {
        using AbilityStage stage = new();
        stage.Cast(enumAbility.MOVE_SPEED_CHANGE, 5000, share);
        // The slowing gets three steps to take hold. The 30 steps after that lie well within its
        // 5000 ms, which are 150 steps.
        stage.Step(3);
        Vector3 place = stage.Target.Position;
        stage.Step(30);
        Assert.Equal(place, stage.Target.Position);
    }

    /// <summary>
    /// The target is made idle for 4 seconds, which are 120 steps. <see cref="enumAbility"/> explains the values of the abilities.
    /// </summary>
    [Theory]
    [InlineData(enumAbility.STUN, 0, 0, 0)]
    [InlineData(enumAbility.TAUNT_NEW, 50, 0, 0)]
    [InlineData(enumAbility.PULL, 3, 9, 1)]
    [InlineData(enumAbility.KNOCKBACK, 1, 1500, 0)]
    public void An_idle_unit_stays_idle_after_another_ability_has_hit_it(enumAbility kind, int value1, int value2, int value3)
    {
        using AbilityStage stage = new(AbilityRows.Fighter);
        // The caster stays idle for 270 steps, longer than the test lasts, so a change of place or
        // hit points comes from the target.
        stage.Cast(stage.Caster, stage.Caster, enumAbility.STATE_IDLE, 9000);
        stage.Cast(enumAbility.STATE_IDLE, 4000);
        stage.Step(5);
        stage.Cast(kind, 300, value1, value2, value3);
        // The ability lasts 300 ms, or 9 steps, and is over by step 45. From there to step 95 the
        // target must do nothing, as its own idle time runs to step 120.
        stage.Step(40);
        (Vector3 place, int hp) = (stage.Target.Position, stage.Caster.Status.Hp);
        stage.Step(50);
        Assert.Equal((place, hp), (stage.Target.Position, stage.Caster.Status.Hp));
        // Leads to step 155, which is 35 steps after the idle time, so a unit that stayed idle
        // forever is found too.
        stage.Step(60);
        Assert.True(stage.Target.Position != place || stage.Caster.Status.Hp < hp, "The unit neither moves nor fights again.");
    }

    [Fact]
    public void A_unit_can_not_leave_the_field()
    {
        using TestBattle battle = new();
        NodeContainor grid = battle.Main.NodeContainor_;
        Unit unit = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0f, -3f);
        battle.Step(2);
        unit.RequestSetPosition(new Vector3(grid.width, 0f, -3f), false);
        // The request is followed by one step before the check. The test does not demand a certain
        // place, just one that the grid can convert to a node.
        battle.Step();
        Assert.True(grid.ConvertToNodeXY(unit.Position, out _, out _), $"The unit stands at {unit.Position}.");
    }
}
