/*
 * Holds the cases in which units appear, die for others, change their body or act as a group. Most
 * of them place extra units, cast, run some frames and then search the battle's unit list by unit
 * id through `Living`. The unit ids, the summon group and the sacrifice group come from
 * `AbilityRows`, so the expected numbers depend on the rows there. Units have 1000 hit points,
 * which is why a hit of 5000 kills.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

public partial class AbilityKindTests
{
    /// <summary>
    /// The transform cases pass `Shifter` as a last argument to replace the default target, because
    /// a unit needs a transform skill to transform itself.
    /// </summary>
    private static AbilityCase[] SummonCases =>
        [
            new(
                enumAbility.deprecated_SUMMON,
                "has no effect any more",
                s =>
                {
                    // `Cast` counts the target as affected, although nothing happens to it
                    Assert.Equal(1, s.Cast(enumAbility.deprecated_SUMMON, duration: 0, AbilityRows.Walker));
                    Assert.Empty(s.Target.BuffCtrl.BuffTable);
                }
            ),
            new(
                enumAbility.SUMMON_TABLE,
                "summons the units of the group for the caster's team",
                s =>
                {
                    // Summon group 900001 has one row, which places a `Post` at the target. The
                    // duration is the life of the summoned unit: 1000 ms are 30 frames, and it is
                    // dead after 1 + 31 frames.
                    s.Cast(enumAbility.SUMMON_TABLE, duration: 1000, value1: 900001);
                    s.Step();
                    Unit summoned = Assert.Single(Living(s, AbilityRows.Post));
                    Assert.Equal((enumTeam.Blue, s.Caster), (summoned.Team, summoned.ParentSummonerUnit));
                    s.Step(31);
                    Assert.True(summoned.IsDead);
                }
            ),
            new(
                enumAbility.SUMMON_TABLE,
                "summons nothing where a unit of the given type stands",
                s =>
                {
                    // value2 is the unit type that blocks the summon. The target is a `Walker`, a
                    // creature, and stands right where the unit would appear.
                    s.Cast(enumAbility.SUMMON_TABLE, duration: 0, value1: 900001, (int)enumUnitType.CREATURE);
                    // Without this frame the check could pass merely because the summon had no
                    // time to happen.
                    s.Step();
                    Assert.Empty(Living(s, AbilityRows.Post));
                }
            ),
            new(
                enumAbility.DEATH_SUMMON,
                "summons a unit where the marked one dies",
                s =>
                {
                    Unit spell = s.Put(enumTeam.Blue, AbilityRows.Spell, 0f, 0f);
                    // value2: no formation. value3: the summoned unit is on the spell's team.
                    s.Cast(spell, s.Target, enumAbility.DEATH_SUMMON, duration: 5000, value1: AbilityRows.Bird, value2: 0, value3: 1);
                    // The mark lasts 5000 ms and no frame has passed, so the target dies while it
                    // is marked.
                    s.Hit(s.Target, 5000);
                    s.Step();
                    // The dead unit was red and the new one is blue, so the team does not come
                    // from the unit that died.
                    Assert.Equal(enumTeam.Blue, Assert.Single(Living(s, AbilityRows.Bird)).Team);
                }
            ),
            new(
                enumAbility.SACRIFICE,
                "kills the marked units and uses the skill for their number",
                s =>
                {
                    // Four blue units in a row, at x = 2 to 5. The order of this list matters for
                    // the check of who dies.
                    List<Unit> marked = [.. Enumerable.Range(0, 4).Select(i => s.Put(enumTeam.Blue, AbilityRows.Bird, 2f + i, -3f))];
                    Unit enemy = s.Put(enumTeam.Red, AbilityRows.Bird, 4f, 3f);
                    // The caster falls from 1000 to 500 hit points, otherwise a heal would not
                    // show.
                    s.Hit(s.Caster, 500, s.Target);
                    // Three of the four units and the enemy are marked here. The skill below marks the fourth.
                    foreach (Unit unit in marked[..3].Append(enemy))
                        unit.BuffCtrl.AddBuff(1, DB.Instance.FindAbilityProperty((int)enumAbility.SACRIFICE)!, 9f, BuffState.LifeType.Time);
                    // With four marked units, group 900001 of the sacrifice table kills three, and then heals the caster by 50.
                    s.Cast(s.Caster, marked[3], enumAbility.SACRIFICE, duration: 0, value1: 900001);
                    s.Step();
                    // The table has rows for 1 and for 3 units. Four marks are enough for the row
                    // of 3, so three units die and the fourth is left over. The skill is used once
                    // for all three: 500 + 50 = 550, not 650.
                    Assert.Equal([true, true, true, false], marked.Select(unit => unit.IsDead));
                    Assert.Equal(550, s.Caster.Status.Hp);
                    Assert.False(
                        marked[3].BuffCtrl.IsActiveBuff(enumAbility.SACRIFICE),
                        "A unit that was not sacrificed must not be marked."
                    );
                    Assert.True(
                        !enemy.IsDead && enemy.BuffCtrl.IsActiveBuff(enumAbility.SACRIFICE),
                        "Marked units of the other team must stay alive and marked."
                    );
                }
            ),
            new(
                enumAbility.TRANSFORM,
                "another body for some time, which keeps the hit points",
                s =>
                {
                    // 1000 - 400 = 600 hit points must pass to the new body, not its own full
                    // 1000.
                    s.Hit(s.Target, 400);
                    s.Cast(s.Target, s.Target, enumAbility.TRANSFORM, 1000, AbilityRows.Bird);
                    s.Step(2);
                    Unit body = Assert.Single(Living(s, AbilityRows.Bird));
                    Assert.Empty(Living(s, AbilityRows.Shifter));
                    Assert.Equal(600, body.Status.Hp);
                    // The body drops to 300. The unit that returns must have these 300, not the
                    // 600 it had when it changed.
                    s.Hit(body, 300);
                    // 2 + 32 frames are past the 1000 ms of the transformation.
                    s.Step(32);
                    Assert.Equal(300, Assert.Single(Living(s, AbilityRows.Shifter)).Status.Hp);
                    Assert.Empty(Living(s, AbilityRows.Bird));
                },
                AbilityRows.Shifter
            ),
            new(
                enumAbility.TRANSFORM,
                "the unit does not return if its body dies",
                s =>
                {
                    s.Cast(s.Target, s.Target, enumAbility.TRANSFORM, 500, AbilityRows.Bird);
                    // 500 ms are 15 frames, so after 10 the other body is still there to be
                    // killed.
                    s.Step(10);
                    s.Hit(Assert.Single(Living(s, AbilityRows.Bird)), 5000);
                    // Four seconds are far beyond the end of the transformation, so a return that
                    // was only due later would be noticed.
                    s.Step(120);
                    Assert.Empty(Living(s, AbilityRows.Shifter));
                    Assert.Empty(Living(s, AbilityRows.Bird));
                },
                AbilityRows.Shifter
            ),
            new(
                enumAbility.deprecated_TARGET_TRANSFORM,
                "turns the target into another unit for some time",
                s =>
                {
                    // value1: the new unit if the target is on the ground. value2: the new unit if it flies.
                    s.Cast(enumAbility.deprecated_TARGET_TRANSFORM, duration: 1000, AbilityRows.Post, AbilityRows.Bird);
                    // The target is a `Walker` on the ground, so value1 decides and a `Post`
                    // appears, here without a frame in between.
                    Unit body = Assert.Single(Living(s, AbilityRows.Post));
                    Assert.Equal(enumTeam.Red, body.Team);
                    // The target leaves the unit list while the other unit stands in for it, and
                    // the very same object is back in the list after 33 frames.
                    Assert.DoesNotContain(s.Target, s.Main.UnitManager_.UnitList);
                    s.Step(33);
                    Assert.Contains(s.Target, s.Main.UnitManager_.UnitList);
                    Assert.Empty(Living(s, AbilityRows.Post));
                }
            ),
            new(
                enumAbility.LAND_POWER,
                "the units of the group use their skill",
                s =>
                {
                    Unit bellman = s.Put(enumTeam.Red, AbilityRows.Bellman, 5f, 8f);
                    // The unit must be registered under the group id that the cast passes as
                    // value1, and for the red team.
                    s.Main.GameLevel_.AddGroupUnit(enumTeam.Red, 77, bellman);
                    s.Hit(bellman, 100);
                    // value1: the group. value2: the slot of the skill.
                    s.Cast(enumAbility.LAND_POWER, duration: 0, value1: 77, value2: 2);
                    s.Step();
                    // 1000 - 100 + 10 = 910. The heal skill has a first cooldown of 9999 seconds,
                    // so the 10 points can only come from the cast.
                    Assert.Equal(910, bellman.Status.Hp);
                }
            ),
        ];

    /// <summary>
    /// Dead units are filtered out because they can still be in the list. The team is not checked,
    /// so a case must not place other units with the id it searches for.
    /// </summary>
    private static List<Unit> Living(AbilityStage s, int unitId) =>
        [.. s.Main.UnitManager_.UnitList.Where(unit => !unit.IsDead && unit.UnitId == unitId)];
}
