/*
 * Plays 120 seeded battles in which up to 60 random skills hit a mixed group of units, then checks
 * that no survivor is left stuck. The test method places the units, lets Cast draw and use each
 * skill, waits for the effects to run out and watches 120 more frames. One random generator, made
 * from the seed, serves both the test method and Cast, so the order of its calls decides what a
 * seed plays.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Random abilities hit the same units at random moments.</summary>
public class AbilityStormTests
{
    /// <summary>
    /// Cast picks from this list by index, so adding, removing or moving an entry changes what each
    /// seed plays.
    /// </summary>
    private static readonly enumAbility[] Kinds =
    [
        enumAbility.STUN,
        enumAbility.FREEZE,
        enumAbility.CONFUSE,
        enumAbility.STATE_IDLE,
        enumAbility.CONTROL,
        enumAbility.HIDING,
        enumAbility.KNOCKBACK,
        enumAbility.PULL,
        enumAbility.RUSH,
        enumAbility.TELEPORT,
        enumAbility.DASH,
        enumAbility.TAUNT,
        enumAbility.TAUNT_NEW,
        enumAbility.MOVE_TO_THIS_UNIT_POS,
        enumAbility.TRANSFORM,
        enumAbility.deprecated_TARGET_TRANSFORM,
        enumAbility.REVIVE,
        enumAbility.TARGET_STAT_DAMAGE,
        enumAbility.BLOCK_PATH_NODE,
    ];

    [Fact]
    public void Units_that_survive_many_random_abilities_still_move_and_fight()
    {
        for (int seed = 0; seed < 120; seed++)
        {
            using TestBattle battle = new(seed);
            List<Unit> field = battle.Main.UnitManager_.UnitList;
            // The units put below are appended to the same list, so this length is the index of
            // the first of them.
            int towers = field.Count;
            int[] kindsOfUnit = [AbilityRows.Walker, AbilityRows.Fighter, AbilityRows.Bird, AbilityRows.Shifter, AbilityRows.Post];
            // Even numbers are Blue and odd ones Red, and each team gets each of the seven columns
            // from -6 to 6 once. For example, 1 is Red at x = -4 and 8 is Blue at x = -4.
            for (int i = 0; i < 14; i++)
                battle.Put(
                    i % 2 == 0 ? enumTeam.Blue : enumTeam.Red,
                    kindsOfUnit[i % kindsOfUnit.Length],
                    i % 7 * 2 - 6,
                    i % 2 == 0 ? -3 : 3
                );

            System.Random random = new(seed);
            for (int cast = 0; cast < 60; cast++)
            {
                Unit caster = field[random.Next(towers, field.Count)];
                Unit target = field[random.Next(towers, field.Count)];
                // A draw that is turned down is not repeated, so a battle can have fewer than 60
                // casts. Time passes all the same.
                if (!caster.IsDead && !target.IsDead && !(caster == target && caster.IsTeleporting()))
                    Cast(random, caster, target, 950000 + cast);
                battle.Step(random.Next(1, 8));
            }

            // Gives the abilities time to end.
            battle.Step(220);
            // Units that join the list later have no entry here, and the checks below leave them
            // out.
            Dictionary<int, Vector3> before = field.ToDictionary(unit => unit.EntityId, unit => unit.Position);
            HashSet<int> acted = new();
            for (int frame = 0; frame < 120; frame++)
            {
                battle.Step();
                // The set only grows, so a single frame with a skill or a target is enough to
                // count as fighting.
                acted.UnionWith(field.Where(unit => unit.IsUsingSkill() || unit.HasTarget()).Select(unit => unit.EntityId));
            }
            foreach (Unit unit in field.Skip(towers).Where(unit => !unit.IsDead && before.ContainsKey(unit.EntityId)))
            {
                string who = $"Seed {seed}, unit {unit.UnitId} in {unit.Fsm.GetCurrentStateEnum()}";
                Assert.True(unit.IsReady && !unit.AniCtrl.IsPaused() && unit.OverlapRadius > 0f, who + " is still stopped by an ability.");
                Assert.True(unit.Position.y == 0f, who + " is still in the air.");
                Assert.True(unit.canMoveUnit || unit.placeNodeList.Count > 0, who + " blocks no squares, although it can't move.");
                // Only the first and last positions are compared. A unit that walks away and comes
                // back counts as unmoved and must have acted to pass.
                bool hasMoved = Vector3.Magnitude(unit.Position - before[unit.EntityId]) > 0.05f;
                Assert.True(!unit.canMoveUnit || acted.Contains(unit.EntityId) || hasMoved, who + " neither moves nor fights.");
            }
        }
    }

    private static void Cast(System.Random random, Unit caster, Unit target, int skillId)
    {
        enumAbility kind = Kinds[random.Next(Kinds.Length)];
        // The comments in `enumAbility` explain the values of each ability.
        (int value1, int value2, int value3) = kind switch
        {
            enumAbility.CONFUSE => (200, 0, 0),
            enumAbility.REVIVE => (0, 300, 5000),
            enumAbility.deprecated_TARGET_TRANSFORM => (AbilityRows.Bird, AbilityRows.Walker, 0),
            _ => (random.Next(1, 4), random.Next(0, 6), random.Next(0, 5)),
        };
        // The upper bound of Next is exclusive, so durations run from 100 to 1499.
        SkillProperty skill = AbilityRows.Skill(skillId, kind, random.Next(100, 1500), value1, value2, value3, 0);
        caster.SkillCtrl.UseSkillWithoutSignal_WithSkillProperty(
            skill,
            target,
            Vector3.forward,
            caster.AllyTeamWithConfuse,
            caster.ActorTransform,
            sacrificeNum: -1,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );
    }
}
