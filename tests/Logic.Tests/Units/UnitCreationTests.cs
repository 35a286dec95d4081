/*
 * Follows units from the request to create them until they stand ready on the board. The tests use
 * three ways in: a card that brings a whole squad, `CreateUnit_Internal` with its own parameters,
 * and the shorter `Put` of the test battle. Time passes only through `Step` and `StepUntil`, so
 * each test decides in which frame it looks.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests the creation of units, also with wrong tables, and their mass and position.</summary>
public class UnitCreationTests
{
    [Fact]
    public void A_formation_arrives_one_by_one_from_the_next_frame_on()
    {
        using TestBattle battle = new();
        UnitManager manager = battle.Main.UnitManager_;
        int before = manager.UnitList.Count;
        UnitCardData squad = new();
        squad.SetWithCardId(battle.Blue, 2003, 0);
        squad.SetXManaCostnLevel(0, 1);
        manager.CreateUnitWithUnitCardData(squad, enumTeam.Blue, TestBattle.BlueId, 0f, -4f, "", 0f, 0f);
        Assert.Equal(before, manager.UnitList.Count);

        // The units appear after 0, 0.1 and 0.2 s. 0.1 s takes 3 frames, but 0.2 s takes 7 because of rounding.
        IEnumerable<int> arrivals = Enumerable
            .Range(1, 8)
            .Select(_ =>
            {
                // The sequence is lazy: these frames run only while the assertion below reads it.
                // Reading it a second time would move the battle on by another 8 frames.
                battle.Step();
                return manager.UnitList.Count - before;
            });
        Assert.Equal([1, 1, 2, 2, 2, 2, 3, 3], arrivals);
        // New units are at the end of the list, so skipping the old count leaves the squad. This
        // must come after the frames above, as the list would otherwise have nothing to check.
        Assert.All(manager.UnitList.Skip(before), unit => Assert.True(battle.Main.NodeContainor_.FindClosestNode(unit.Position).walkable));
    }

    [Theory]
    [InlineData(UnitRows.Breeder)]
    [InlineData(UnitRows.Copier)]
    [InlineData(UnitRows.CircleA)]
    [InlineData(UnitRows.Broken)]
    public void Tables_that_make_no_sense_neither_stop_nor_flood_the_battle(int unitId)
    {
        using TestBattle battle = new();
        battle.Put(enumTeam.Blue, unitId, 0, -2);
        battle.Put(enumTeam.Red, unitId, 0, 2);
        battle.Step(60);
        // A Breeder would grow without end, since each one brings two more: 1, 3, 7, 15 and so on.
        // The upper bound shows that the summoning stops near the limit.
        Assert.InRange(battle.Main.UnitManager_.UnitList.Count, 2, UnitManager.MaxUnitsForSummons + 10);

        // A player can still summon a unit.
        int units = battle.Main.UnitManager_.UnitList.Count;
        battle.Put(enumTeam.Blue, AbilityRows.Walker, 5, -5);
        Assert.Equal(units + 1, battle.Main.UnitManager_.UnitList.Count);
    }

    // The taunt comes in the frame in which the unit is created, or while it is still appearing.
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void A_taunt_does_not_make_an_arriving_unit_ready_earlier(int framesAfterArrival)
    {
        using AbilityStage stage = new();
        Unit arrival = stage.Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = enumTeam.Blue,
                pos = new Vector3(0f, 0f, 2f),
                cardProp = new CardProperty { DELAY = 1f },
                unitProp = DB.Instance.FindUnitProperty(AbilityRows.Fighter),
            }
        )!;
        stage.Step(framesAfterArrival);
        stage.Cast(enumAbility.TAUNT, 0, 50);
        // Both cases look after 10 frames in all, 0 + 10 or 5 + 5. That is a third of the delay of
        // one second, so the unit must still be arriving.
        stage.Step(10 - framesAfterArrival);
        Assert.False(arrival.IsReady);
        Assert.False(arrival.IsUsingSkill());
        Assert.True(stage.StepUntil(arrival.IsUsingSkill, 60), "The unit never attacked.");
        Assert.True(arrival.IsReady);
    }

    [Fact]
    public void A_unit_that_can_not_move_has_more_mass_than_any_walker()
    {
        using TestBattle battle = new();
        Assert.Equal(Unit.NOT_MOVE_UNIT_MASS, battle.Put(enumTeam.Blue, AbilityRows.Post, 0, 0).Status.Mass);
        Assert.Equal(3f, battle.Put(enumTeam.Blue, AbilityRows.Walker, 3, 0).Status.Mass);
    }

    [Fact]
    public void Only_RequestSetPosition_moves_a_unit_and_setting_its_Position_does_not()
    {
        using TestBattle battle = new();
        Unit unit = battle.Put(enumTeam.Blue, AbilityRows.Walker, 1, 1);
        unit.Position = new Vector3(4, 0, 4);
        Assert.Equal(new Vector3(1, 0, 1), unit.Position);
        // The height of 2 is kept as well, not only x and z.
        unit.RequestSetPosition(new Vector3(4, 2, 4), false);
        Assert.Equal(new Vector3(4, 2, 4), unit.Position);
    }
}
