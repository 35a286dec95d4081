/*
 * Changes units into other ones for some seconds, lets the battle run and checks what passes
 * between the unit, its body and the rest of the field. Each test builds a stage of its own,
 * starts the change through the helper Change or by casting an ability, and then advances the
 * battle by hand with Step. Time is therefore counted in steps: a change of 1 s is over after 31
 * steps and one of 2 s after 61. The numbers of steps are chosen to lie just before or clearly
 * after such an end, so they must be adapted together with the durations.
 */
using System.Collections.Generic;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Tests units that are transformed for some time, and units that die or are revived. "Body" is the unit that takes the place of the
/// original one.
/// </summary>
public class UnitSwitchingTests
{
    private const float TwoSeconds = 2f;

    /// <summary>
    /// The target starts with 1000 hit points: the hit leaves 700, which the body shows at once,
    /// and the pending damage of 100 leaves 600, which the unit still has when it returns.
    /// </summary>
    [Fact]
    public void The_body_takes_over_position_hit_points_and_list_index_and_gives_them_back()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        // The index is kept because the unit itself leaves the list; what stands at this index
        // later shows who has taken its place.
        int slot = units.IndexOf(stage.Target);
        stage.Hit(stage.Target, 300);
        // Gives the caster a target, so that the check after the change can show that it was
        // dropped.
        stage.Caster.SetTarget(stage.Target, 0);

        // The damage counts in the next step. By then the body has taken the target's place, so the body loses the hit points.
        stage.Cast(enumAbility.FIXED_DAMAGE, 0, 100);
        Change(stage, stage.Target, AbilityRows.Bird, TwoSeconds);
        Unit body = units[slot];
        Assert.Equal((AbilityRows.Bird, 700, stage.Target.Position), (body.UnitId, body.Status.Hp, body.Position));
        Assert.DoesNotContain(stage.Target, units);
        Assert.False(stage.Caster.HasTarget());

        // Two seconds take 61 steps, because the remaining time has to fall below 0.
        stage.Step(60);
        Assert.Same(body, units[slot]);
        Assert.Equal(600, body.Status.Hp);
        // Taken one step before the return, so the comparison below has to allow a small distance.
        Vector3 place = body.Position;
        stage.Step();
        Assert.Same(stage.Target, units[slot]);
        Assert.Equal(600, stage.Target.Status.Hp);
        Assert.True((stage.Target.Position - place).magnitude < 0.1f);

        // A unit that came back but stood still for ever would pass the checks above, so it must
        // also have moved on.
        stage.Step(60);
        Assert.NotEqual(place, stage.Target.Position);
    }

    [Fact]
    public void A_second_change_replaces_the_first_and_leads_back_to_the_same_unit()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        int slot = units.IndexOf(stage.Target);
        Change(stage, stage.Target, AbilityRows.Bird, TwoSeconds);
        stage.Step(30);
        // The unit is not in the list now, since the bird stands there; the change is requested
        // for the original all the same. The time starts anew: the first change would have ended
        // 31 steps from here, but the fighter must still be there after 60.
        Change(stage, stage.Target, AbilityRows.Fighter, TwoSeconds);
        Assert.Equal(AbilityRows.Fighter, units[slot].UnitId);
        stage.Step(60);
        Assert.Equal(AbilityRows.Fighter, units[slot].UnitId);
        stage.Step();
        Assert.Same(stage.Target, units[slot]);

        // The same must happen if the body itself is transformed.
        Change(stage, stage.Target, AbilityRows.Bird, 1f);
        // The bird would have gone after 31 steps. The change of the body counts 61, and then the
        // first unit must return, not the bird.
        Change(stage, units[slot], AbilityRows.Fighter, TwoSeconds);
        stage.Step(61);
        Assert.Same(stage.Target, units[slot]);
        Assert.False(stage.Target.IsDestroyed);
    }

    [Fact]
    public void An_ability_on_a_unit_also_ends_in_time_if_the_unit_is_transformed()
    {
        // FRENZY lasts 500 ms, about 15 steps, so the loop begins the transformation at each point
        // of its duration, from the same step (0) to about its end.
        for (int frames = 0; frames < 16; frames++)
        {
            using AbilityStage stage = new(AbilityRows.Shifter);
            stage.Cast(enumAbility.FRENZY, 500);
            stage.Step(frames);
            stage.Cast(stage.Target, stage.Target, enumAbility.TRANSFORM, 0, AbilityRows.Bird, 1);
            // 20 steps are longer than the whole 500 ms, so the ability must be over whatever the
            // value of frames is.
            stage.Step(20);
            Unit body = stage.Main.UnitManager_.UnitList.Find(unit => unit.UnitId == AbilityRows.Bird)!;
            Assert.False(body.BuffCtrl.IsActiveBuff(enumAbility.FRENZY), $"Changed after {frames} frames, it lasts for ever.");
        }
    }

    /// <summary>
    /// The unit has 1000 + 200 and its body gets 300 of its own. Both spells last 5000 ms and would
    /// still run when the unit returns after about a second, yet it must have exactly 1000 of 1000.
    /// </summary>
    [Fact]
    public void Hit_points_that_a_spell_lends_do_not_stay_with_a_unit_that_was_changed()
    {
        using AbilityStage stage = new();
        stage.Cast(enumAbility.HP_INCREASE, 5000, 1, 200);
        Assert.Equal(1200, stage.Target.Status.MaxHp);
        Unit body = Change(stage, stage.Target, AbilityRows.Bird, 1f);
        stage.Cast(stage.Caster, body, enumAbility.HP_INCREASE, 5000, 1, 300);
        stage.Step(40);
        Assert.Contains(stage.Target, stage.Main.UnitManager_.UnitList);
        Assert.Equal((1000, 1000), (stage.Target.Status.Hp, stage.Target.Status.MaxHp));
    }

    /// <summary>
    /// Counterpart of the test above: a duration of 0 makes the increase permanent, so the maximum
    /// stays 1000 + 150 = 1150, while the current hit points remain 1000.
    /// </summary>
    [Fact]
    public void Hit_points_that_were_given_for_good_come_back_with_a_unit_that_was_changed()
    {
        using AbilityStage stage = new();
        stage.Cast(enumAbility.HP_INCREASE, 0, 1, 150);
        Change(stage, stage.Target, AbilityRows.Bird, 1f);
        stage.Step(40);
        Assert.Contains(stage.Target, stage.Main.UnitManager_.UnitList);
        Assert.Equal((1000, 1150), (stage.Target.Status.Hp, stage.Target.Status.MaxHp));
    }

    [Fact]
    public void Lasting_abilities_rest_while_a_unit_is_changed_and_come_back_with_it()
    {
        using AbilityStage stage = new();
        float usual = stage.Red.CostGaugeMax;
        stage.Cast(enumAbility.MAX_MANA_REDUCE, 0, 2);
        stage.Cast(enumAbility.REFLECT_DAMAGE, 0, 3, 5000);
        // Unlike the two abilities before it, this one has a duration, and it must not be active
        // after the return.
        stage.Cast(enumAbility.FRENZY, 1500, 5000);
        // Changes the running buff by hand. Finding the same value after the return shows that its
        // state was kept, not just its kind.
        stage.Target.BuffCtrl.GetActiveFirstBuff(enumAbility.REFLECT_DAMAGE)!.SetValue1(1f);

        // The second round shows that resting and returning can be repeated: the maximum must
        // again be lower by 2, not by 4.
        for (int change = 0; change < 2; change++)
        {
            Change(stage, stage.Target, AbilityRows.Bird, 1f);
            Assert.Equal(usual, stage.Red.CostGaugeMax);
            stage.Step(40);
            Assert.Equal(usual - 2f, stage.Red.CostGaugeMax);
            Assert.Equal(1f, stage.Target.BuffCtrl.GetActiveFirstBuff(enumAbility.REFLECT_DAMAGE)!.Value1);
            Assert.False(stage.Target.BuffCtrl.IsActiveBuff(enumAbility.FRENZY));
        }

        // Death, unlike a change, ends the reduction for good.
        stage.Hit(stage.Target, 5000);
        stage.Step();
        Assert.Equal(usual, stage.Red.CostGaugeMax);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Units_that_die_with_another_one_also_do_so_if_it_is_changed(bool bodyDies)
    {
        using AbilityStage stage = new();
        // The partner has the id that BOTH_DIE names as its last value. The body is a bird, so
        // Change can't confuse the two.
        Unit partner = stage.Put(enumTeam.Red, AbilityRows.Fighter, 3f, 8f);
        stage.Cast(enumAbility.BOTH_DIE, 0, 1, AbilityRows.Fighter);
        Unit body = Change(stage, stage.Target, AbilityRows.Bird, 1f);
        // After 10 steps the body still stands there; after 40 the unit is back, and the bond must
        // work for it again.
        stage.Step(bodyDies ? 10 : 40);
        Assert.False(partner.IsDead);
        stage.Hit(bodyDies ? body : stage.Target, 5000);
        // No step lies between the hit and this check, so the partner has to die within the same
        // call.
        Assert.True(partner.IsDead);
    }

    [Fact]
    public void A_body_that_dies_takes_the_unit_with_it()
    {
        using AbilityStage stage = new();
        List<Unit> units = stage.Main.UnitManager_.UnitList;
        Unit body = Change(stage, stage.Target, AbilityRows.Bird, TwoSeconds);
        stage.Hit(body, 5000);
        // Far more than the 61 steps after which the unit would have returned, so a late return
        // would be noticed.
        stage.Step(200);
        Assert.DoesNotContain(body, units);
        Assert.DoesNotContain(stage.Target, units);
    }

    [Fact]
    public void A_projectile_hits_the_unit_that_has_taken_the_place_of_its_target()
    {
        using AbilityStage stage = new();
        SkillProperty blow = AbilityRows.Skill(950900, enumAbility.FIXED_DAMAGE, 0, 300, 0, 0, 0);
        SignalProjectile arrow = new()
        {
            projectileType = enumProjectileType.FollowTarget,
            hitType = enumProjectileHitType.DestroyHitTarget,
            moveSpeed = 6f,
            maxLifeTime = 10,
        };
        stage.Main.ProjectileManager_.CreateProjectile<Projectile>(stage.Caster, stage.Target, stage.Target.Position, arrow, blow, null);
        // The arrow must still be flying when its target changes, hence the low speed and the
        // short wait.
        stage.Step(3);
        Unit body = Change(stage, stage.Target, AbilityRows.Bird, 3f);
        // The change lasts 3 s, about 90 steps, so the body is still there and takes the 300: 1000
        // - 300 = 700.
        stage.Step(80);
        Assert.Equal(700, body.Status.Hp);

        // Another shot at the body, shortly before the original unit returns.
        stage.Main.ProjectileManager_.CreateProjectile<Projectile>(stage.Caster, body, body.Position, arrow, blow, null);
        // The unit returns after about ten of these steps and must receive the shot meant for its
        // body: 700 - 300 = 400.
        stage.Step(60);
        Assert.Equal(400, stage.Target.Status.Hp);
    }

    [Fact]
    public void A_transformed_unit_with_a_lifetime_does_not_lose_hit_points_twice()
    {
        using AbilityStage stage = new();
        Unit unit = stage.Put(enumTeam.Red, UnitRows.Candle, 0f, 0f);
        stage.Step(180);
        int before = unit.Status.Hp;
        Change(stage, unit, AbilityRows.Bird, 1f);
        stage.Step(40);
        // The candle loses hit points as time passes. The limit of 50 for these 40 steps would be
        // exceeded if the loss were counted much faster during the change.
        Assert.InRange(unit.Status.Hp, before - 50, before);
        // The lifetime must go on after the return and finally remove the unit.
        stage.Step(600);
        Assert.DoesNotContain(unit, stage.Main.UnitManager_.UnitList);
    }

    [Fact]
    public void A_revived_unit_with_a_lifetime_lives_on()
    {
        using AbilityStage stage = new();
        Unit unit = stage.Put(enumTeam.Red, UnitRows.Candle, 0f, 0f);
        stage.Step(150);
        stage.Cast(stage.Caster, unit, enumAbility.REVIVE, 0, 0, 300, 3000);
        stage.Hit(unit, 5000);
        Assert.True(stage.StepUntil(() => !unit.IsDead, 100));
        stage.Step(30);
        // 300 is the amount given to REVIVE. The lower limit makes sure that the time before the
        // death doesn't use up the new life at once.
        Assert.InRange(unit.Status.Hp, 150, 300);
    }

    [Fact]
    public void Nobody_stays_on_the_field_without_hit_points()
    {
        using AbilityStage stage = new();
        // Sets the value directly instead of using Hit, so the unit has to be removed although no
        // damage was dealt.
        stage.Target.Status.SetHp(0);
        stage.Step(200);
        Assert.DoesNotContain(stage.Target, stage.Main.UnitManager_.UnitList);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Bodies_that_are_removed_leave_no_views_or_agents_behind(bool bodyDies)
    {
        using AbilityStage stage = new();
        Ledger.Views.Value = 0;
        int agents = stage.Main.RvoSimulator.agents_.Count;
        Ledger.Watch(stage.Target);
        // The second change comes after 10 steps, while the first body still has about 20 left.
        // That body is replaced before its time is over and must be cleaned up as well.
        for (int change = 0; change < 2; change++)
        {
            Ledger.Watch(Change(stage, stage.Target, AbilityRows.Bird, 1f));
            stage.Step(10);
        }
        if (bodyDies)
            stage.Hit(stage.Main.UnitManager_.UnitList.Find(unit => unit.UnitId == AbilityRows.Bird)!, 5000);
        stage.Step(120);

        // What may remain is the view of the unit itself, and nothing if it died with its body.
        // The agents follow the same count.
        Assert.Equal(bodyDies ? 0 : 1, Ledger.Views.Value);
        Assert.Equal(bodyDies ? agents - 1 : agents, stage.Main.RvoSimulator.agents_.Count);
        // With 10 s the change is still running when the field is cleared, so a unit that waits
        // outside the list must lose its view, too.
        Change(stage, stage.Target, AbilityRows.Bird, 10f);
        stage.Main.Clear(true, true);
        Assert.Equal(0, Ledger.Views.Value);
    }

    [Fact]
    public void A_unit_whose_body_flew_onto_closed_ground_comes_back_beside_it()
    {
        using AbilityStage stage = new();
        stage.Put(enumTeam.Red, AbilityRows.Post, 4.5f, 3.5f);
        stage.Step(3);
        Unit body = Change(stage, stage.Target, AbilityRows.Bird, 1f);
        for (int i = 0; i < 31; i++)
        {
            // Repeated before each step to hold the body on the post's ground until the change
            // ends in the 31st step.
            body.RequestSetPosition(new Vector3(4.5f, 0f, 3.5f), false);
            stage.Step();
        }
        Assert.Contains(stage.Target, stage.Main.UnitManager_.UnitList);
        Assert.InRange((stage.Target.Position - new Vector3(4.5f, 0f, 3.5f)).magnitude, 0f, 2f);
        Assert.True(stage.Main.NodeContainor_.FindClosestNode(stage.Target.Position).walkable);
    }

    [Fact]
    public void A_Herald_in_another_body_is_no_Herald_for_his_player()
    {
        using AbilityStage stage = new();
        Unit herald = stage.Put(enumTeam.Red, 11001, 2f, 3f);
        Assert.Same(herald, stage.Red.HrUnit);
        Change(stage, herald, AbilityRows.Bird, TwoSeconds);
        // The player has no Herald unit during the change, and the flag tells this apart from a
        // Herald who was never switched.
        Assert.Equal((null, true), (stage.Red.HrUnit, stage.Red.IsSwitchedHRToNormalUnit));
        stage.Step(61);
        Assert.Equal((herald, false), (stage.Red.HrUnit, stage.Red.IsSwitchedHRToNormalUnit));
    }

    // The ability hits the unit before its transformation, then its body, and the unit again before its death. The battle must go on.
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
        Unit body = Change(stage, stage.Target, AbilityRows.Fighter, 0.5f);
        // The first effect was begun on the unit and this one on its body, which lasts only 0.5 s,
        // so the unit returns within the 20 steps.
        stage.Cast(stage.Caster, body, kind, 500, 1, 2, 1);
        stage.Step(20);
        Assert.Contains(stage.Target, units);
        stage.Cast(kind, 500, 1, 2, 1);
        stage.Step(2);
        // Dies two steps after the third cast, while an effect of 500 ms is still running. Calling
        // OnDie directly leaves out the damage.
        stage.Target.OnDie();
        Assert.True(stage.StepUntil(() => !units.Contains(stage.Target), 200));
        Assert.Equal(0f, stage.Caster.Position.y);
    }

    /// <returns>The body that takes the unit's place.</returns>
    private static Unit Change(AbilityStage stage, Unit unit, int body, float seconds)
    {
        stage.Main.UnitManager_.TransformUnitToUnitByOtherUnit(stage.Caster, unit, body, seconds);
        // Searches by id and takes the first match, so no other unit with the body's id may come
        // earlier in the list. If there is none, the result is null despite the return type.
        return stage.Main.UnitManager_.UnitList.Find(each => each.UnitId == body)!;
    }
}
