/*
 * Checks when a skill is paid for, whom it reaches and how it ends. Most tests put a unit near the
 * stage's target, step the battle until the skill is in use, and then act in the middle of it, by
 * a stun or by a signal sent by hand. Others ask `FindAttackTarget` directly, without letting a
 * skill run. The units with odd skills, Echo and Meddler, come from `UnitRows`.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests how a unit uses its skills.</summary>
public class UnitSkillUseTests
{
    // The Herald 11001 is in the tables of `Fixtures/sample`. His skill damages the enemies around him and costs one skill point.
    [Theory]
    [InlineData(false, 1, true)]
    [InlineData(true, 0, false)]
    public void A_Heralds_skill_is_paid_for_when_it_strikes_not_when_it_is_broken_off(bool brokenOff, int paid, bool coolsDown)
    {
        using AbilityStage stage = new();
        Unit herald = stage.Put(enumTeam.Blue, 11001, 0f, 2f);
        stage.Step(2);
        int points = stage.Blue.SkillPoint;

        stage.Blue.SetHrSkillReserve(true, GameUserAction.CreateHrSkillReserve(TestBattle.BlueId, true, 0f, 0f));
        stage.Step(2);
        Assert.True(herald.SkillCtrl.Reserved_HrSkill);
        // The request only reserves the skill. No point may be gone yet.
        Assert.Equal(points, stage.Blue.SkillPoint);
        if (brokenOff)
            stage.Cast(stage.Target, herald, enumAbility.STUN, 100);
        // 40 frames give the skill time to strike, so in the case with the stun the unpaid point
        // is due to the interruption and not to an early look.
        stage.Step(40);

        Assert.Equal(paid, points - stage.Blue.SkillPoint);
        Assert.False(herald.SkillCtrl.Reserved_HrSkill);
        // A skill that was broken off does not cool down either, so the player loses neither the
        // point nor time.
        Assert.Equal(coolsDown, herald.SkillCtrl.activeHrSkill!.IsRemainCoolTime);
    }

    [Fact]
    public void A_Heralds_skill_asked_for_again_and_again_strikes_once_and_leaves_him_in_his_fight()
    {
        using AbilityStage stage = new();
        Unit herald = stage.Put(enumTeam.Blue, 11001, 0f, 2f);
        stage.Step(2);
        int points = stage.Blue.SkillPoint;
        for (int i = 0; i < 60; i++)
        {
            stage.Blue.SetHrSkillReserve(true, GameUserAction.CreateHrSkillReserve(TestBattle.BlueId, true, 0f, 0f));
            stage.Step();
        }
        // A point is taken only for a strike, so one point paid in 60 frames means one strike. The
        // second value shows that the repeated requests did not take his opponent from him.
        Assert.Equal((1, stage.Target), (points - stage.Blue.SkillPoint, herald.targetCtrl.TargetUnit_));
    }

    [Fact]
    public void A_skill_for_several_targets_hits_as_many_as_its_signal_allows_and_skips_dead_ones()
    {
        using AbilityStage stage = new();
        Unit fighter = stage.Put(enumTeam.Blue, AbilityRows.Fighter, 0f, 1.5f);
        // With the stage's own target, four enemies are in question, twice as many as the signal
        // below allows.
        List<Unit> near = new[] { -1f, 1f, 2f }.Select(x => stage.Put(enumTeam.Red, AbilityRows.Walker, x, 2f)).ToList();
        Assert.True(stage.StepUntil(fighter.IsUsingSkill, 60));

        SignalSkill signal = new() { multi_target_check = true, multi_target_count = 2 };
        fighter.OnSignalSkill(signal, false);
        // Damage is settled at the end of a frame, so the hit points show the blow only after this
        // step.
        stage.Step();
        List<Unit> hit = near.Append(stage.Target).Where(unit => unit.Status.Hp < 1000).ToList();
        Assert.Equal(2, hit.Count);
        Assert.Equal(hit, fighter.targetCtrl.GetMultiTarget().Take(2));

        // Without `multi_target_start`, the place of a dead target stays empty, and the others don't move up.
        hit[0].OnDie();
        // Brings the unit's cached state up to date without a step, so that the next signal
        // already sees it as dead.
        hit[0].Update_CacheData();
        signal.multi_target_start = false;
        fighter.OnSignalSkill(signal, false);
        Assert.Equal([null, hit[1]], fighter.targetCtrl.GetMultiTarget().Take(2));
    }

    [Fact]
    public void Drawing_lines_to_targets_does_not_change_the_targets_of_the_skill()
    {
        using AbilityStage stage = new();
        Unit fighter = stage.Put(enumTeam.Blue, AbilityRows.Fighter, 0f, 1.5f);
        Assert.True(stage.StepUntil(fighter.IsUsingSkill, 60));
        SkillProperty row = fighter.SkillCtrl.CurrentUsingSkill!.skillProp;
        int linesTo = 0;
        // The callback counts its calls and always returns true. The signal allows 5 targets, but
        // only one enemy is there, so one line is expected.
        fighter.ForEachMultiTarget(new LineSignal(), row, (_, _) => ++linesTo > 0);
        Assert.Equal(1, linesTo);
        // `OnSignalSkill` would have filled this list. The mere walk over the targets must leave
        // it empty.
        Assert.Empty(fighter.targetCtrl.GetMultiTarget());
    }

    [Fact]
    public void A_combo_skill_that_names_itself_as_the_next_one_is_stopped()
    {
        using AbilityStage stage = new();
        Unit echo = stage.Put(enumTeam.Blue, UnitRows.Echo, 0f, 2f);
        stage.Hit(stage.Target, 500);
        // The chain has to be cut off at a count of 100, and the log entry is the sign of it.
        // Without that stop, the skill would follow itself for ever.
        Assert.True(
            stage.StepUntil(() => TestContent.Host.Log.Errors.Any(error => error.Contains("COMBO Count 100")), 150),
            "The endless combo was not logged."
        );
        Assert.False(echo.IsUsingSkill());
        Assert.False(echo.IsDead);
    }

    [Theory]
    [InlineData("nobody", null)]
    [InlineData("ally", "ally")]
    [InlineData("ally neutral", "neutral")]
    [InlineData("ally neutral enemy", "enemy")]
    [InlineData("ally hidden", "ally")]
    public void Enemies_come_first_then_neutrals_then_friends(string around, string? expected)
    {
        using TestBattle battle = new();
        Unit healer = battle.Put(enumTeam.Blue, UnitRows.Meddler, 0f, 0f);
        // The names serve as keys, to turn the unit found back into a word. "nobody" is left out
        // and gives an empty field.
        Dictionary<string, Unit> units = around.Split(' ').Where(name => name != "nobody").ToDictionary(name => name, PutUnit);
        if (units.TryGetValue("hidden", out Unit? hidden))
        {
            hidden.BuffCtrl.AddBuff(0, DB.Instance.FindAbilityProperty(AbilityRows.IdOf(enumAbility.HIDING))!, 9f, BuffState.LifeType.Time);
            hidden.Update_CacheData();
        }

        Entity? found = healer.FindAttackTarget(UnitSkill.Category.Default);
        // If nothing is found, no pair matches, and the default pair has null as its key, which is
        // what "nobody" expects.
        Assert.Equal(expected, units.SingleOrDefault(unit => unit.Value == found).Key);

        Unit PutUnit(string name)
        {
            // "hidden" falls under the last case, so it is an enemy and would be chosen before the
            // ally if it could be seen.
            enumTeam team = name switch
            {
                "ally" => enumTeam.Blue,
                "neutral" => enumTeam.Neutral,
                _ => enumTeam.Red,
            };
            // Units with longer names stand farther away, so that no two distances are equal.
            return battle.Put(team, AbilityRows.Walker, 1f + name.Length / 10f, 0f);
        }
    }

    [Fact]
    public void A_controlled_unit_helps_the_side_that_controls_it()
    {
        using AbilityStage stage = new(UnitRows.Meddler);
        Unit served = stage.Put(enumTeam.Blue, AbilityRows.Walker, 0f, 1f);
        stage.Cast(enumAbility.CONTROL, 3000);
        // The control lasts 3 s. One frame lets it begin before the search.
        stage.Step();
        Assert.Same(served, stage.Target.FindAttackTarget(UnitSkill.Category.Default));
    }

    /// <summary>
    /// A signal for several targets without any limit that matters here: more targets than there
    /// are enemies, and an angle of 0, which counts all directions.
    /// </summary>
    private sealed class LineSignal : SignalBase, IMultiTargetSignal
    {
        public bool IsMultiTargetStart() => true;

        public int GetMultiTargetCount() => 5;

        public int GetMultiTargetSkillId() => 0;

        public int GetMultiTargetAngle() => 0;
    }
}
