/*
 * Builds the test cases for abilities whose effect shows in a unit's stats, its team, its choice
 * of target or its active buffs. A case pairs an ability with a description and a delegate, and
 * may name another row for the target. The delegate receives a stage, casts on its units, steps
 * the simulation and checks the result. Step counts matter, because durations run out through
 * steps: 1000 ms last 30 of them. OnlyMarks builds the cases for kinds that are expected to leave
 * an active buff and unchanged hit points.
 */
using K.Logic;

namespace RuneClash.Logic.Tests;

public partial class AbilityKindTests
{
    /// <summary>
    /// Abilities that change the values or the behaviour of a unit, or only mark it. <see cref="HpCases"/> explains the numbers. A cast
    /// returns 0 if the ability was blocked.
    /// </summary>
    private static AbilityCase[] BuffCases =>
        [
            OnlyMarks(enumAbility.UnKnown),
            OnlyMarks(enumAbility.LEAP),
            OnlyMarks(enumAbility.UserAbiliyMin),
            OnlyMarks(enumAbility.LOOK_NEXT_CARD),
            OnlyMarks(enumAbility.SCALE_MODEL),
            new(
                enumAbility.FRENZY,
                "changes the attack power",
                s =>
                {
                    // 4000 ten-thousandths add 40 %, so the power becomes 100 + 40 = 140.
                    s.Cast(enumAbility.FRENZY, duration: 1000, value1: 4000);
                    s.Step();
                    Assert.Equal(140, s.Target.Status.AttackPower);
                    // Together with the step above this makes 32 steps, two more than the 30 that
                    // 1000 ms last, so the buff has run out.
                    s.Step(31);
                    Assert.Equal(100, s.Target.Status.AttackPower);
                    // A loss of 150 % would give 100 - 150 = -50. The expected 0 shows that the
                    // power has a lower limit.
                    s.Cast(enumAbility.FRENZY, duration: 1000, value1: -15000);
                    s.Step();
                    Assert.Equal(0, s.Target.Status.AttackPower);
                }
            ),
            new(
                enumAbility.ATTACK_SPEED_CHANGE,
                "changes the attack speed",
                s =>
                {
                    s.Cast(enumAbility.ATTACK_SPEED_CHANGE, duration: 1000, value1: 2500);
                    // 1 + 0.25 = 1.25, and it holds right after the cast, without a step between.
                    Assert.Equal(1.25f, s.Target.Status.AttackSpeedRate, 3);
                    s.Step(32);
                    Assert.Equal(1f, s.Target.Status.AttackSpeedRate);
                }
            ),
            new(
                enumAbility.MOVE_SPEED_CHANGE,
                "changes the walking speed",
                s =>
                {
                    s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 1000, value1: -4000, value2: 5000);
                    // The two values multiply: (1 - 0.4) * (1 + 0.5) = 0.9. If they were added,
                    // the result would be 1.1.
                    Assert.Equal(0.9f, s.Target.Status.WalkSpeed, 3);
                    s.Step(32);
                    Assert.Equal(1f, s.Target.Status.WalkSpeed);
                }
            ),
            new(
                enumAbility.DISPEL_DEBUFF,
                "ends debuffs and keeps buffs",
                s =>
                {
                    // A buff with duration 0 does not run out by itself here, so a speed back at 1
                    // can only come from the dispel.
                    s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 0, value1: -5000);
                    s.Cast(enumAbility.FRENZY, duration: 0, value1: 5000);
                    s.Cast(enumAbility.DISPEL_DEBUFF);
                    s.Step();
                    // The slowdown is gone, while the 50 % of extra power stays: 100 + 50 = 150.
                    Assert.Equal((1f, 150), (s.Target.Status.WalkSpeed, s.Target.Status.AttackPower));
                }
            ),
            new(
                enumAbility.DISPEL_BUFF,
                "ends buffs and keeps debuffs",
                s =>
                {
                    s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 0, value1: -5000);
                    s.Cast(enumAbility.FRENZY, duration: 0, value1: 5000);
                    s.Cast(enumAbility.DISPEL_BUFF);
                    s.Step();
                    // The mirror image of the case above: the slowdown to 0.5 stays and the power
                    // falls back to 100.
                    Assert.Equal((0.5f, 100), (s.Target.Status.WalkSpeed, s.Target.Status.AttackPower));
                }
            ),
            new(
                enumAbility.BARRIER_BUFFTYPE,
                "blocks the given number of abilities of one type",
                s =>
                {
                    // The first value names the type to block, and the second how many casts of it
                    // are blocked.
                    s.Cast(enumAbility.BARRIER_BUFFTYPE, duration: 0, value1: (int)enumAbilityBuffType.DEBUFF, value2: 2);
                    Assert.Equal(0, s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 0, value1: -5000));
                    // An ability of another type passes and uses up none of the two blocks, so the
                    // next debuff is still stopped.
                    Assert.Equal(1, s.Cast(enumAbility.FRENZY, duration: 0, value1: 5000));
                    Assert.Equal(0, s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 0, value1: -5000));
                    // Both blocks are spent, so the third debuff gets through.
                    Assert.Equal(1, s.Cast(enumAbility.MOVE_SPEED_CHANGE, duration: 0, value1: -5000));
                }
            ),
            new(
                enumAbility.SPELL_VOID,
                "blocks the given number of spells and then ends",
                s =>
                {
                    // Two spells are needed to show that the block is used up by the first one,
                    // even within the same frame.
                    Unit spell = s.Put(enumTeam.Blue, AbilityRows.Spell, 0f, 0f);
                    Unit another = s.Put(enumTeam.Blue, AbilityRows.Spell, 0f, 0f);
                    s.Cast(enumAbility.SPELL_VOID, duration: 0, value1: 3, value2: 1);
                    // The default caster is no spell, so its cast passes and leaves the single
                    // block untouched.
                    Assert.Equal(1, s.Cast(enumAbility.FIXED_DAMAGE, duration: 0, value1: 1));
                    Assert.Equal(0, s.Cast(spell, s.Target, enumAbility.FIXED_DAMAGE, duration: 0, value1: 1));
                    Assert.Equal(1, s.Cast(another, s.Target, enumAbility.FIXED_DAMAGE, duration: 0, value1: 1));
                    s.Step();
                    // After a step the spell that was blocked before gets through as well, so
                    // nothing of the buff is left.
                    Assert.Equal(1, s.Cast(spell, s.Target, enumAbility.FIXED_DAMAGE, duration: 0, value1: 1));
                }
            ),
            new(
                enumAbility.HIDING,
                "can not be a target until it is damaged",
                s =>
                {
                    s.Cast(enumAbility.HIDING, duration: 0, value1: 1);
                    s.Step();
                    Assert.False(s.Target.CanBeTarget(true));
                    // One point of damage is enough to reveal the unit. The buff has no duration
                    // that could end it instead.
                    s.Hit(s.Target, 1);
                    s.Step();
                    Assert.True(s.Target.CanBeTarget(true));
                }
            ),
            new(
                enumAbility.CONTROL,
                "fights for the other team for some time",
                s =>
                {
                    // A unit of the target's own team, which the target should attack once it is
                    // controlled.
                    Unit former = s.Put(enumTeam.Red, AbilityRows.Walker, 1f, 3f);
                    s.Step();
                    s.Cast(enumAbility.CONTROL, duration: 3000);
                    // 60 steps are 2 of the 3 seconds, so the control still holds and there was
                    // time for a fight.
                    s.Step(60);
                    Assert.Equal(enumTeam.Blue, s.Target.AllyTeamWithConfuse);
                    Assert.True(former.Status.Hp < 1000);
                    // 100 steps in total exceed the 90 that 3000 ms last, so the unit is back in
                    // its own team.
                    s.Step(40);
                    Assert.Equal(enumTeam.Red, s.Target.AllyTeamWithConfuse);
                },
                AbilityRows.Fighter
            ),
            new(
                enumAbility.TAUNT,
                "all enemies nearby attack the unit",
                s =>
                {
                    Unit fighter = s.Put(enumTeam.Blue, AbilityRows.Fighter, 0f, 0f);
                    Unit bait = s.Put(enumTeam.Red, AbilityRows.Walker, 0f, 1f);
                    // Gives the fighter time to pick the bait by itself. Without this check, the
                    // change below would prove nothing.
                    s.Step(3);
                    Assert.Same(bait, fighter.targetCtrl.TargetUnit_);
                    s.Cast(s.Target, s.Target, enumAbility.TAUNT, duration: 0, value1: 50);
                    // The taunt changes the target within the cast, before any step.
                    Assert.Same(s.Target, fighter.targetCtrl.TargetUnit_);
                }
            ),
            new(
                enumAbility.TAUNT_NEW,
                "attacks the taunting unit first, as long as that lives",
                s =>
                {
                    Unit near = s.Put(enumTeam.Blue, AbilityRows.Walker, 0f, 2f);
                    s.Step(3);
                    Assert.Same(near, s.Target.targetCtrl.TargetUnit_);
                    // 9000 ms are 270 steps, far more than this case runs, so the buff can't end
                    // by time and its end below must come from the caster's death.
                    s.Cast(enumAbility.TAUNT_NEW, duration: 9000);
                    s.Step(3);
                    Assert.Same(s.Caster, s.Target.targetCtrl.TargetUnit_);
                    // 5000 exceeds the caster's 1000 hit points and kills it.
                    s.Hit(s.Caster, 5000, near);
                    s.Step(3);
                    Assert.False(s.Target.BuffCtrl.IsActiveBuff(enumAbility.TAUNT_NEW));
                    Assert.Same(near, s.Target.targetCtrl.TargetUnit_);
                },
                AbilityRows.Fighter
            ),
            new(
                enumAbility.TARGET_RESET,
                "searches a new target",
                s =>
                {
                    s.Step(3);
                    Assert.Same(s.Caster, s.Target.targetCtrl.TargetUnit_);
                    // Arrives after the fighter has chosen, and the reset makes the fighter choose
                    // again at once, without a step.
                    Unit near = s.Put(enumTeam.Blue, AbilityRows.Walker, 0f, 1f);
                    s.Cast(near, s.Target, enumAbility.TARGET_RESET);
                    Assert.Same(near, s.Target.targetCtrl.TargetUnit_);
                },
                AbilityRows.Fighter
            ),
        ];

    /// <summary>
    /// Makes a case that passes if the buff is still active after a step and no hit points were
    /// lost. The large value would show up if the kind did damage or healing by it.
    /// </summary>
    private static AbilityCase OnlyMarks(enumAbility kind) =>
        new(
            kind,
            "only marks the unit",
            s =>
            {
                s.Cast(kind, duration: 0, value1: 10000);
                s.Step();
                Assert.True(s.Target.BuffCtrl.IsActiveBuff(kind));
                Assert.Equal(1000, s.Target.Status.Hp);
            }
        );
}
