/*
 * Builds the test cases for abilities that change hit points, directly or through barriers,
 * reflection, revival and linked deaths. The scenarios use two ways to do damage: a cast, which
 * mostly shows its effect after the next step, and the stage's Hit, which returns the hit points
 * that were lost. Many cases first wound a unit, because healing stops at the maximum and a share
 * of the current hit points differs from a share of the maximum only then. Abilities that work in
 * ticks run for longer than their duration, so that the final value also proves the number of
 * ticks.
 */
using K.Logic;

namespace RuneClash.Logic.Tests;

public partial class AbilityKindTests
{
    /// <summary>
    /// Abilities that cause damage, heal or protect. <see cref="enumAbility"/> explains their values. Shares are in ten-thousandths, and
    /// times in milliseconds. The caster and the target have 1000 hit points and an attack power of 100. A second has 30 steps.
    /// </summary>
    private static AbilityCase[] HpCases =>
        [
            new(
                enumAbility.ATTACK_DAMAGE,
                "a share of the attacker's power",
                s =>
                {
                    // The 1 says that the cast was not blocked. The damage itself waits for the
                    // next step, so the hit points are still full on the following line.
                    Assert.Equal(1, s.Cast(enumAbility.ATTACK_DAMAGE, duration: 0, value1: 12000, value2: 5000));
                    Assert.Equal(1000, s.Target.Status.Hp);
                    s.Step();
                    // 12000 ten-thousandths of 100 are 120, and 1000 - 120 = 880. The second value
                    // plays no part for a walker.
                    Assert.Equal(880, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.ATTACK_DAMAGE,
                "towers lose the share in the second value",
                s =>
                {
                    // Takes a tower from the units whose loss means defeat for the red team. Its
                    // hit points are compared before and after, so the case does not depend on
                    // their number.
                    Unit tower = s.Main.UnitManager_.GetDefeatWhenDestroyUnit(enumTeam.Red)![0];
                    int before = tower.Status.Hp;
                    s.Cast(s.Caster, tower, enumAbility.ATTACK_DAMAGE, 0, 12000, 5000);
                    s.Step();
                    // 5000 ten-thousandths of 100 are 50. The first value would have given 120.
                    Assert.Equal(50, before - tower.Status.Hp);
                }
            ),
            new(
                enumAbility.DRAIN,
                "damages the target and heals the attacker",
                s =>
                {
                    // Wounds the caster first, since a unit with full hit points could not show
                    // the healing.
                    s.Hit(s.Caster, 500, s.Target);
                    s.Cast(enumAbility.DRAIN, duration: 0, value1: 10000, value2: 2000);
                    s.Step();
                    // The target loses 100, the whole attack power. The caster gets 500 + 200 =
                    // 700: the 2000 are a share of 1000 hit points, as a fifth of the damage would
                    // be only 20.
                    Assert.Equal((900, 700), (s.Target.Status.Hp, s.Caster.Status.Hp));
                }
            ),
            new(enumAbility.FIXED_DAMAGE, "exactly the given damage", s => Assert.Equal(123, s.Hit(s.Target, 123))),
            new(
                enumAbility.PERCENT_DAMAGE,
                "a share of the current or the maximum hit points",
                s =>
                {
                    s.Hit(s.Target, 200);
                    // A first value of 1 takes the share from the current hit points: a quarter of
                    // 800 is 200, which leaves 600.
                    s.Cast(enumAbility.PERCENT_DAMAGE, duration: 0, value1: 1, value2: 2500);
                    s.Step();
                    Assert.Equal(600, s.Target.Status.Hp);
                    // A first value of 2 takes it from the maximum: a quarter of 1000 is 250,
                    // which leaves 350. From the current 600 it would be 150.
                    s.Cast(enumAbility.PERCENT_DAMAGE, duration: 0, value1: 2, value2: 2500);
                    s.Step();
                    Assert.Equal(350, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.PERCENT_DAMAGE,
                "structures lose the share in the third value",
                s =>
                {
                    s.Cast(enumAbility.PERCENT_DAMAGE, duration: 0, value1: 2, value2: 2500, value3: 500);
                    s.Step();
                    // 500 ten-thousandths of 1000 are 50. With the second value the post would
                    // lose 250.
                    Assert.Equal(950, s.Target.Status.Hp);
                },
                AbilityRows.Post
            ),
            new(
                enumAbility.TARGET_STAT_DAMAGE,
                "kills the unit and damages those around it",
                s =>
                {
                    // Stands close enough for the burst and belongs to the caster's team, not to
                    // the target's.
                    Unit near = s.Put(enumTeam.Blue, AbilityRows.Walker, 1f, 3f);
                    s.Cast(s.Caster, s.Target, enumAbility.TARGET_STAT_DAMAGE, 0, 1, 3000, AbilityRows.BurstSkill);
                    s.Step();
                    Assert.True(s.Target.IsDead);
                    // The burst takes 3000 ten-thousandths of 1000 hit points, so 300.
                    Assert.Equal(700, near.Status.Hp);
                    Assert.Equal(1000, s.Caster.Status.Hp);
                }
            ),
            new(
                enumAbility.TARGET_STAT_DAMAGE,
                "does nothing if its skill does not exist",
                s =>
                {
                    // The third value names the skill for the burst. If no skill has this number,
                    // even the target must survive.
                    s.Cast(enumAbility.TARGET_STAT_DAMAGE, duration: 0, value1: 1, value2: 3000, value3: 987654);
                    s.Step();
                    Assert.Equal(1000, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.SELF_BOMB,
                "an idle unit dies at once",
                s =>
                {
                    s.Cast(enumAbility.SELF_BOMB, duration: 0, value1: 1);
                    // Checked without a step: the unit dies within the cast.
                    Assert.True(s.Target.IsDead);
                }
            ),
            new(
                enumAbility.DOT_DAMAGE,
                "a share of the maximum hit points at every tick",
                s =>
                {
                    // The share comes first and the time between ticks second: 10 % every 500 ms,
                    // which are 15 steps.
                    s.Cast(enumAbility.DOT_DAMAGE, duration: 1200, value1: 1000, value2: 500, value3: 2);
                    s.Step(15);
                    // The first tick is not yet counted after exactly 15 steps, but it is within
                    // the next 5.
                    Assert.Equal(1000, s.Target.Status.Hp);
                    s.Step(5);
                    Assert.Equal(900, s.Target.Status.Hp);
                    s.Step(60);
                    // Ticks fall at 500 and 1000 ms, and a third at 1500 ms would be past the 1200
                    // ms. The second takes 100 again and not 90, because the share is of the
                    // maximum.
                    Assert.Equal(800, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.DOT_REFLECT_DAMAGE,
                "the given damage at every tick",
                s =>
                {
                    // Here the time between ticks is the first value, unlike in DOT_DAMAGE, and
                    // the third is a fixed amount.
                    s.Cast(enumAbility.DOT_REFLECT_DAMAGE, duration: 1200, value1: 500, value2: 0, value3: 40);
                    s.Step(80);
                    // Two ticks of 40 fit into 1200 ms: 1000 - 80 = 920.
                    Assert.Equal(920, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.HEAL,
                "never exceeds the maximum hit points",
                s =>
                {
                    s.Hit(s.Target, 500);
                    s.Cast(enumAbility.HEAL, duration: 0, value1: 200);
                    s.Step();
                    Assert.Equal(700, s.Target.Status.Hp);
                    // 700 + 999 would be 1699, so the result shows the limit of 1000.
                    s.Cast(enumAbility.HEAL, duration: 0, value1: 999);
                    s.Step();
                    Assert.Equal(1000, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.HEAL_RATIO,
                "heals a share of the maximum hit points",
                s =>
                {
                    s.Hit(s.Target, 900);
                    s.Cast(enumAbility.HEAL_RATIO, duration: 0, value1: 2500);
                    s.Step();
                    // 100 + 250 = 350. A share of the current 100 hit points would add only 25.
                    Assert.Equal(350, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.DOT_HEAL,
                "an amount at every tick",
                s =>
                {
                    s.Hit(s.Target, 500);
                    s.Cast(enumAbility.DOT_HEAL, duration: 1200, value1: 30, value2: 500);
                    s.Step(80);
                    // Two ticks of 30 within 1200 ms: 500 + 60 = 560.
                    Assert.Equal(560, s.Target.Status.Hp);
                }
            ),
            new(
                enumAbility.IMMORTAL,
                "prevents all damage, including that of the present frame",
                s =>
                {
                    // This deadly damage is cast before the protection but has not taken effect
                    // yet, so the immortality must still stop it.
                    s.Cast(enumAbility.FIXED_DAMAGE, duration: 0, value1: 5000);
                    s.Cast(enumAbility.IMMORTAL, duration: 1000);
                    Assert.Equal(0, s.Hit(s.Target, 5000));
                    // One step more than the 30 of the duration. The small hit then proves that
                    // damage counts again.
                    s.Step(31);
                    Assert.Equal(10, s.Hit(s.Target, 10));
                }
            ),
            new(
                enumAbility.BARRIER,
                "absorbs the given number of hits",
                s =>
                {
                    s.Cast(enumAbility.BARRIER, duration: 0, value1: 2, value2: 0);
                    // The barrier counts hits and not their size: 700 uses up one, and so does the
                    // single point after it.
                    Assert.Equal(0, s.Hit(s.Target, 700));
                    Assert.Equal(0, s.Hit(s.Target, 1));
                    Assert.Equal(10, s.Hit(s.Target, 10));
                }
            ),
            new(
                enumAbility.DOT_BARRIER,
                "grows up to its limit",
                s =>
                {
                    s.Cast(enumAbility.DOT_BARRIER, duration: 0, value1: 6000, value2: 500, value3: 0, value4: 200);
                    s.Step(2);
                    // 6000 ten-thousandths of the limit of 200 are 120, and this first portion is
                    // there almost at once.
                    Assert.Equal(120, s.Target.Status.Barrier);
                    s.Step(40);
                    // A second portion would make 240, so the fourth value holds it at 200.
                    Assert.Equal(200, s.Target.Status.Barrier);
                    // The hit is three times as large as the barrier, and still nothing of it
                    // reaches the hit points.
                    Assert.Equal(0, s.Hit(s.Target, 600));
                }
            ),
            new(
                enumAbility.MAX_BARRIER,
                "changes the limit of a growing barrier",
                s =>
                {
                    s.Cast(enumAbility.MAX_BARRIER, duration: 0, value1: 500);
                    // Without a growing barrier there is no limit to change, and the cast leaves
                    // no buff behind that could act on a later one.
                    Assert.Null(s.Target.BuffCtrl.GetActiveFirstBuff(enumAbility.MAX_BARRIER));
                    s.Cast(enumAbility.DOT_BARRIER, duration: 0, value1: 10000, value2: 500, value3: 0, value4: 200);
                    // The order matters: now the growing barrier exists, so its limit of 200
                    // becomes 500.
                    s.Cast(enumAbility.MAX_BARRIER, duration: 0, value1: 500);
                    s.Step(60);
                    Assert.Equal(500, s.Target.Status.Barrier);
                }
            ),
            new(
                enumAbility.DAMAGE_REDUCE,
                "reduces the damage of one type of attackers",
                s =>
                {
                    s.Cast(enumAbility.DAMAGE_REDUCE, duration: 0, value1: 1, (int)enumTargetUnitType.CREATURE, value3: 2500);
                    // The caster counts as a creature, so a quarter is taken off: 100 - 25 = 75.
                    Assert.Equal(75, s.Hit(s.Target, 100));
                    // This cast takes the place of the first one. If both were active, the hit
                    // below would still be reduced to 75.
                    s.Cast(enumAbility.DAMAGE_REDUCE, duration: 0, value1: 1, (int)enumTargetUnitType.TOWER, value3: 2500);
                    Assert.Equal(100, s.Hit(s.Target, 100));
                }
            ),
            new(
                enumAbility.REFLECT_DAMAGE,
                "reflects a part of the given number of hits",
                s =>
                {
                    s.Cast(enumAbility.REFLECT_DAMAGE, duration: 0, value1: 1, value2: 4000);
                    // The reflected 40 % are taken off the unit's own loss: it loses 60 and the
                    // attacker 40.
                    Assert.Equal(60, s.Hit(s.Target, 100));
                    Assert.Equal(960, s.Caster.Status.Hp);
                    // The single reflection is used up, so the whole hit counts and the caster
                    // stays at 960.
                    Assert.Equal(100, s.Hit(s.Target, 100));
                    Assert.Equal(960, s.Caster.Status.Hp);
                }
            ),
            new(
                enumAbility.REFLECT_DAMAGE,
                "two units do not reflect the same damage for ever",
                s =>
                {
                    // Both units reflect the full damage, so without a stop each reflection would
                    // cause another one.
                    s.Cast(s.Caster, s.Target, enumAbility.REFLECT_DAMAGE, 0, 0, 10000);
                    s.Cast(s.Caster, s.Caster, enumAbility.REFLECT_DAMAGE, 0, 0, 10000);
                    s.Hit(s.Target, 100);
                    // The sum is checked, because it doesn't matter which of the two takes the
                    // loss. A hit of 100 must cost 100 once, neither nothing nor a multiple.
                    Assert.Equal(1900, s.Target.Status.Hp + s.Caster.Status.Hp);
                    s.Hit(s.Target, 100);
                    Assert.Equal(1800, s.Target.Status.Hp + s.Caster.Status.Hp);
                }
            ),
            new(
                enumAbility.GIVE_DOT_REFLECT_DAMAGE,
                "the unit loses only a part of the damage, and the attacker the same amount at every tick",
                s =>
                {
                    s.Cast(enumAbility.GIVE_DOT_REFLECT_DAMAGE, duration: 1200, value1: 500, value2: 2500);
                    // The second value is the share that the unit still loses: 2500
                    // ten-thousandths of 100 are 25.
                    Assert.Equal(25, s.Hit(s.Target, 100));
                    s.Step(80);
                    // The attacker loses the same 25 at 500 and at 1000 ms, so 50 in total.
                    Assert.Equal(950, s.Caster.Status.Hp);
                }
            ),
            new(
                enumAbility.HP_INCREASE,
                "raises the maximum hit points while it lasts",
                s =>
                {
                    s.Cast(enumAbility.HP_INCREASE, duration: 1000, value1: 2, value2: 5000);
                    // The maximum grows by half, but the current hit points do not rise with it.
                    Assert.Equal((1500, 1000), (s.Target.Status.MaxHp, s.Target.Status.Hp));
                    s.Cast(enumAbility.HEAL, duration: 0, value1: 999);
                    s.Step();
                    // Healing now goes up to the raised maximum: 1000 + 999 stops at 1500.
                    Assert.Equal(1500, s.Target.Status.Hp);
                    s.Step(32);
                    // When the buff ends, hit points above the old maximum are cut off as well.
                    Assert.Equal((1000, 1000), (s.Target.Status.MaxHp, s.Target.Status.Hp));
                }
            ),
            new(
                enumAbility.HP_INCREASE,
                "ends with the unit's death, so that a revival doesn't count it",
                s =>
                {
                    // 270 steps of duration are more than the 120 that the case waits at most, so
                    // only the death can end the buff.
                    s.Cast(enumAbility.HP_INCREASE, duration: 9000, value1: 2, value2: 5000);
                    s.Cast(enumAbility.REVIVE, duration: 0, value1: 0, value2: 500, value3: 2500);
                    s.Hit(s.Target, 5000);
                    Assert.True(s.StepUntil(() => !s.Target.IsDead, 120));
                    // A quarter of 1000 is 250. If the increase still counted, it would be a
                    // quarter of 1500, so 375.
                    Assert.Equal((1000, 250), (s.Target.Status.MaxHp, s.Target.Status.Hp));
                }
            ),
            new(
                enumAbility.REVIVE,
                "revives the unit once, with a share of its hit points",
                s =>
                {
                    s.Cast(enumAbility.REVIVE, duration: 0, value1: 0, value2: 500, value3: 2500);
                    s.Hit(s.Target, 5000);
                    Assert.True(s.Target.IsDead);
                    // Waits for the revival for at most 120 steps, which are 4 seconds, and fails
                    // if it doesn't come.
                    Assert.True(s.StepUntil(() => !s.Target.IsDead, 120));
                    Assert.Equal(250, s.Target.Status.Hp);
                    s.Hit(s.Target, 5000);
                    s.Step(120);
                    // The second death is final: after the same waiting time the unit is removed
                    // instead of revived.
                    Assert.True(s.Target.IsDestroyed);
                }
            ),
            new(
                enumAbility.REVIVE,
                "does nothing with a share of 0",
                s =>
                {
                    // The cast counts as not blocked although it leaves no buff, so the return
                    // value alone doesn't prove an effect.
                    Assert.Equal(1, s.Cast(enumAbility.REVIVE));
                    Assert.False(s.Target.BuffCtrl.IsActiveBuff(enumAbility.REVIVE));
                }
            ),
            new(
                enumAbility.BOTH_DIE,
                "units of the given kind die together with the unit",
                s =>
                {
                    // The three units differ from each other in team or kind: only the one that
                    // matches in both, a red bird, may die.
                    Unit partner = s.Put(enumTeam.Red, AbilityRows.Bird, 3f, 3f);
                    Unit stranger = s.Put(enumTeam.Red, AbilityRows.Walker, 4f, 3f);
                    Unit theirs = s.Put(enumTeam.Blue, AbilityRows.Bird, 5f, 3f);
                    s.Cast(enumAbility.BOTH_DIE, duration: 0, value1: 1, AbilityRows.Bird);
                    // The deaths are checked right after the hit, without further steps.
                    s.Hit(s.Target, 5000);
                    Assert.True(partner.IsDead);
                    Assert.False(stranger.IsDead || theirs.IsDead);
                }
            ),
        ];
}
