using System.Collections.Generic;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>One body takes the place of another for a while.</summary>
public class UnitSwitchingTests
{
    private const float TwoSeconds = 2f;

    [Fact]
    public void The_body_takes_over_place_wounds_and_slot_and_gives_them_back()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        int slot = units.IndexOf(stage.Target);
        stage.Hit(stage.Target, 300);
        stage.Caster.SetTarget(stage.Target, 0);

        // The blow of this frame meets the new body.
        stage.Cast(enumAbility.FIXED_DAMAGE, 0, 100);
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, stage.Target, AbilityRows.Bird, TwoSeconds);
        Unit body = units[slot];
        Assert.Equal((AbilityRows.Bird, 700, stage.Target.Position), (body.UnitId, body.Status.Hp, body.Position));
        Assert.DoesNotContain(stage.Target, units);
        Assert.False(stage.Caster.HasTarget());

        // Two seconds are 61 steps: the time has to fall below zero.
        stage.Step(60);
        Assert.Same(body, units[slot]);
        Assert.Equal(600, body.Status.Hp);
        Vector3 place = body.Position;
        stage.Step();
        Assert.Same(stage.Target, units[slot]);
        Assert.Equal(600, stage.Target.Status.Hp);
        Assert.True((stage.Target.Position - place).magnitude < 0.1f);

        stage.Step(60);
        Assert.NotEqual(place, stage.Target.Position);
    }

    [Fact]
    public void A_second_change_replaces_the_first_and_leads_back_to_the_same_unit()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        int slot = units.IndexOf(stage.Target);
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, stage.Target, AbilityRows.Bird, TwoSeconds);
        stage.Step(30);
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, stage.Target, AbilityRows.Fighter, TwoSeconds);
        Assert.Equal(AbilityRows.Fighter, units[slot].UnitId);
        stage.Step(60);
        Assert.Equal(AbilityRows.Fighter, units[slot].UnitId);
        stage.Step();
        Assert.Same(stage.Target, units[slot]);
    }

    [Fact]
    public void What_a_unit_suffers_from_ends_in_time_also_in_its_other_body()
    {
        for (int frames = 0; frames < 16; frames++)
        {
            using AbilityStage stage = new(AbilityRows.Shifter);
            stage.Cast(enumAbility.FRENZY, 500);
            stage.Step(frames);
            stage.Cast(stage.Target, stage.Target, enumAbility.TRANSFORM, 0, AbilityRows.Bird, 1);
            stage.Step(20);
            Unit body = stage.Main.UnitManager_.UnitList.Find(unit => unit.UnitId == AbilityRows.Bird)!;
            Assert.False(body.BuffCtrl.IsActiveBuff(enumAbility.FRENZY), $"Changed after {frames} frames, it lasts for ever.");
        }
    }

    [Fact]
    public void A_body_that_dies_takes_the_unit_with_it()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, stage.Target, AbilityRows.Bird, TwoSeconds);
        Unit body = units.Find(unit => unit.UnitId == AbilityRows.Bird)!;
        stage.Hit(body, 5000);
        stage.Step(200);
        Assert.DoesNotContain(body, units);
        Assert.DoesNotContain(stage.Target, units);
    }

    [Fact]
    public void A_Herald_in_another_body_is_no_Herald_for_his_player()
    {
        using AbilityStage stage = new();
        Unit herald = stage.Put(enumTeam.Red, 11001, 2f, 3f);
        Assert.Same(herald, stage.Red.HrUnit);
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, herald, AbilityRows.Bird, TwoSeconds);
        Assert.Equal((null, true), (stage.Red.HrUnit, stage.Red.IsSwitchedHRToNormalUnit));
        stage.Step(61);
        Assert.Equal((herald, false), (stage.Red.HrUnit, stage.Red.IsSwitchedHRToNormalUnit));
    }

    // Whatever happens to a unit between two bodies, the battle goes on.
    [Theory]
    [InlineData(enumAbility.PULL)]
    [InlineData(enumAbility.KNOCKBACK)]
    [InlineData(enumAbility.TELEPORT)]
    [InlineData(enumAbility.STUN)]
    public void A_unit_may_change_and_die_while_it_is_moved(enumAbility kind)
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        stage.Cast(kind, 500, 1, 2, 1);
        stage.Step(3);
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, stage.Target, AbilityRows.Fighter, 0.5f);
        stage.Cast(stage.Caster, units.Find(unit => unit.UnitId == AbilityRows.Fighter)!, kind, 500, 1, 2, 1);
        stage.Step(20);
        Assert.Contains(stage.Target, units);
        stage.Cast(kind, 500, 1, 2, 1);
        stage.Step(2);
        stage.Target.OnDie();
        Assert.True(stage.StepUntil(() => !units.Contains(stage.Target), 200));
        Assert.Equal(0f, stage.Caster.Position.y);
    }
}
