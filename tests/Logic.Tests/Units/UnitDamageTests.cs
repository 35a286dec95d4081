/*
 * Follows the hit points of one unit through blows, heals, barriers and a limited lifetime. `Hit`
 * takes effect at once and returns the damage done, while the effects of `Cast` show only after
 * the next `Step`.
 */
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests how a unit loses and regains hit points.</summary>
public class UnitDamageTests
{
    [Fact]
    public void Damage_and_healing_of_a_frame_count_together_at_its_end()
    {
        using AbilityStage stage = new();
        stage.Hit(stage.Target, 900);
        stage.Cast(enumAbility.FIXED_DAMAGE, 0, 150);
        stage.Cast(enumAbility.HEAL, 0, 100);
        Assert.Equal(100, stage.Target.Status.Hp);
        stage.Step();
        // 100 - 150 + 100 = 50. If the damage counted before the healing, the unit would die.
        Assert.Equal(50, stage.Target.Status.Hp);
    }

    [Fact]
    public void A_barrier_that_is_used_up_leaves_the_others()
    {
        using AbilityStage stage = new();
        foreach (int group in new[] { 920001, 920002 })
        {
            AbilityProperty row = new()
            {
                ABILITY_ID = group,
                ABILITY_GROUP_ID = group,
                ABILITY_TYPE = enumAbility.BARRIER,
            };
            // Each barrier has a group of its own and swallows one blow, so the third blow is the
            // first to do damage.
            stage.Target.ApplyRetainBuffAbility(0, row, new AbilityParameter { value1 = 1 }, stage.Caster);
        }

        Assert.Equal(0, stage.Hit(stage.Target, 500));
        Assert.Equal(0, stage.Hit(stage.Target, 500));
        Assert.Equal(500, stage.Hit(stage.Target, 500));
    }

    [Fact]
    public void A_unit_with_a_lifetime_loses_its_hit_points_evenly()
    {
        using TestBattle battle = new();
        Unit candle = battle.Put(enumTeam.Blue, UnitRows.Candle, 0, 0);
        battle.Step(150);
        // Half of the 300 frames have passed, so about 500 of 1000 hit points are left. The margin
        // is for rounding.
        Assert.InRange(candle.Status.Hp, 498, 502);
        battle.Step(152);
        Assert.True(candle.IsDead);
    }

    [Fact]
    public void A_higher_maximum_does_not_cost_a_unit_with_a_lifetime_any_hit_points()
    {
        using AbilityStage stage = new(UnitRows.Candle);
        stage.Step(150);
        int before = stage.Target.Status.Hp;
        stage.Cast(enumAbility.HP_INCREASE, 0, 1, 500);
        stage.Step();
        // One frame of wear costs about 3 hit points, which fits in the margin of 10.
        Assert.InRange(stage.Target.Status.Hp, before - 10, before);
        stage.Step(150);
        Assert.True(stage.Target.IsDead);
    }
}
