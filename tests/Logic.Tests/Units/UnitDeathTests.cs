/*
 * Checks that a death is reported once and at the right frame, and how it works together with
 * revival and a limited lifetime. `Kill` brings about each cause on the stage and returns the unit
 * that is to die, which may still be alive at that moment. The first test then waits for that unit
 * to leave the field and compares the reported deaths. `Create` makes units with a lifetime in
 * milliseconds, which the clock tests count in frames.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Each death must count exactly once, whatever causes it.</summary>
public class UnitDeathTests
{
    /// <summary>
    /// These texts are the keys of the switch in `Kill`. The last one has no case of its own there
    /// and is handled by `default`, as a misspelt one would be.
    /// </summary>
    public static TheoryData<string> Causes =>
        [
            "two blows in one frame",
            "timed life",
            "worn out",
            "bomb",
            "bomb during a blow",
            "spell that has done its work",
            "dies with another",
        ];

    [Theory]
    [MemberData(nameof(Causes))]
    public void A_unit_dies_only_once_and_leaves_the_field(string cause)
    {
        using AbilityStage stage = new();
        List<Unit> deaths = [];
        // Must be attached before `Kill`, because some causes kill the unit inside that call.
        stage.Main.UnitManager_.onDieUnitDelegate += deaths.Add;
        Unit dying = Kill(stage, cause);

        // The limit of 400 frames has to cover the Candle, which takes about 300 to wear out.
        Assert.True(stage.StepUntil(() => !stage.Main.UnitManager_.UnitList.Contains(dying), 400), "The dead unit is still on the field.");
        // Goes on for a second, so that a late second report would still be caught.
        stage.Step(30);
        // Counts only the entries for this unit. When two units die together, the partner's death
        // is in the list too, and `DeadIndex` is then the place in that common order.
        Assert.Single(deaths, dying);
        Assert.Equal(deaths.IndexOf(dying), dying.DeadIndex);
        Assert.True(dying.IsDestroyed);
    }

    // Countdowns are reduced by 1/30 s in each frame, in single precision. Because of rounding, a second takes 30 frames, but half a second
    // 16.
    [Theory]
    [InlineData(0, null)]
    [InlineData(-1, null)]
    [InlineData(500, 16)]
    [InlineData(1000, 30)]
    public void Timed_life_ends_after_its_frames(int lifeTimeMs, int? frames)
    {
        using TestBattle battle = new();
        Unit unit = Create(battle, AbilityRows.Walker, lifeTimeMs);
        if (frames == null)
        {
            // A lifetime of 0 or less means no limit. 200 frames are far more than the longest
            // limit tested here.
            battle.Step(200);
            Assert.False(unit.IsDead);
            return;
        }

        battle.Step(frames.Value - 1);
        Assert.False(unit.IsDead);
        battle.Step();
        Assert.True(unit.IsDead);
    }

    [Fact]
    public void A_unit_that_dies_in_the_frame_of_its_revival_stays_dead_as_long_as_before()
    {
        using AbilityStage stage = new();
        for (int fall = 0; fall < 3; fall++)
        {
            stage.Cast(enumAbility.REVIVE, 0, 0, 300, 5000);
            // From the second round on, no frame passes between the revival that ended the wait
            // and this death, so both fall in the same frame.
            stage.Target.OnDie();
            // 300 ms are 9 frames. A delay left over from the previous revival would end sooner
            // and wake the unit too early.
            stage.Step(9);
            Assert.True(stage.Target.IsDead);
            Assert.True(stage.StepUntil(() => !stage.Target.IsDead, 200));
        }
    }

    [Fact]
    public void The_clock_of_a_timed_life_waits_while_the_unit_lies_dead()
    {
        using TestBattle battle = new();
        Unit unit = Create(battle, AbilityRows.Walker, 2000);
        // after its death the unit lies on the ground for 3 s, and then returns with all its hit points
        unit.ApplyRetainBuffAbility(
            0,
            DB.Instance.FindAbilityProperty(AbilityRows.IdOf(enumAbility.REVIVE))!,
            new AbilityParameter { value2 = 3000, value3 = 10000 },
            unit
        );
        // Uses up one of the two seconds. The 60 frames after the death would use up the rest if
        // the clock ran on.
        battle.Step(30);
        unit.OnDie();
        float left = unit.LifeTime_Immediately;
        battle.Step(60);
        Assert.True(unit.IsDead);
        Assert.Equal(left, unit.LifeTime_Immediately);

        Assert.True(battle.StepUntil(() => !unit.IsDead, 200), "The unit was not revived.");
        // About 30 frames of life remain, and one more is allowed for rounding.
        Assert.True(battle.StepUntil(() => unit.IsDead, 31), "The unit lives longer than its lifetime.");
    }

    private static Unit Kill(AbilityStage stage, string cause)
    {
        switch (cause)
        {
            case "two blows in one frame":
                // Neither blow is enough for 1000 hit points, but both are counted at the end of
                // the same frame and together make 1400.
                stage.Cast(enumAbility.FIXED_DAMAGE, 0, 700);
                stage.Cast(enumAbility.FIXED_DAMAGE, 0, 700);
                return stage.Target;
            case "timed life":
                return Create(stage, AbilityRows.Walker, 300);
            case "worn out":
                return stage.Put(enumTeam.Blue, UnitRows.Candle, 0, 0);
            case "bomb":
                stage.Cast(enumAbility.SELF_BOMB, 0, 1);
                return stage.Target;
            case "bomb during a blow":
                // The death interrupts the unit's skill. The end of the skill would set off the bomb and kill the unit once more.
                Unit fighter = stage.Put(enumTeam.Blue, AbilityRows.Fighter, 0, 2);
                Assert.True(stage.StepUntil(fighter.IsUsingSkill, 90));
                stage.Cast(stage.Caster, fighter, enumAbility.SELF_BOMB, 0, 1);
                // The bomb must still be waiting here, or the death below would not be the one
                // that interrupts the skill.
                Assert.False(fighter.IsDead);
                fighter.OnDie();
                return fighter;
            case "spell that has done its work":
                // Nothing is done to this unit. It has to end by itself while the test waits.
                return stage.Put(enumTeam.Blue, 12006, 0, 3);
            default:
                Unit partner = stage.Put(enumTeam.Red, AbilityRows.Bird, 3, 3);
                // if one of these two units dies, the other one dies, too
                stage.Cast(stage.Caster, stage.Target, enumAbility.BOTH_DIE, 0, 1, AbilityRows.Bird);
                stage.Cast(stage.Caster, partner, enumAbility.BOTH_DIE, 0, 1, AbilityRows.Walker);
                // Only the stage's target is struck. The partner is returned because its death
                // must follow from the link alone.
                stage.Cast(enumAbility.FIXED_DAMAGE, 0, 5000);
                return partner;
        }
    }

    private static Unit Create(TestBattle battle, int unitId, int lifeTimeMs) =>
        battle.Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = enumTeam.Blue,
                unitProp = DB.Instance.FindUnitProperty(unitId),
                lifeTime = lifeTimeMs,
                ownerUserId = TestBattle.BlueId,
                level = 1,
            }
        )!;
}
