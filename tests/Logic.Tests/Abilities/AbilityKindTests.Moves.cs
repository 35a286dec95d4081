/*
 * Builds the test cases for abilities that act on the movement of a unit, on its state or on the
 * squares around it. A scenario casts, advances the stage and compares positions, mostly within a
 * range, since units go on walking by themselves between the checks. The red target walks towards
 * smaller z, so being thrown back raises its z. MovesWithin and Distance do the measuring, and
 * MovesWithin also advances the time, so its frames count towards the duration of a buff. The step
 * counts are chosen to check shortly before and shortly after the 30 steps per second run out.
 */
using System;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

public partial class AbilityKindTests
{
    /// <summary>
    /// Abilities that move a unit, stop it or block squares. <see cref="enumAbility"/> explains their values. A second has 30 steps. The
    /// target is a walker, or the unit that the last argument of a case names.
    /// </summary>
    private static AbilityCase[] MoveCases =>
        [
            new(
                enumAbility.STUN,
                "stands still for its time",
                s =>
                {
                    s.Cast(enumAbility.STUN, duration: 500);
                    s.Step();
                    Assert.True(s.Target.Fsm.IsState(enumUnitState.Stun));
                    // 500 ms are 15 steps: the one above and these 14 cover just that time.
                    Assert.False(MovesWithin(s, 14));
                    s.Step(4);
                    // 19 steps have passed, so the stun is over and the walker must go on by
                    // itself.
                    Assert.True(MovesWithin(s, 10));
                    Assert.False(s.Target.BuffCtrl.IsActiveBuff(enumAbility.STUN));
                }
            ),
            new(
                enumAbility.FREEZE,
                "stops the current action and stands still for its time",
                s =>
                {
                    // Lets the unit start walking, so that there is an action to stop.
                    s.Step(5);
                    s.Cast(enumAbility.FREEZE, duration: 500);
                    // The animation pauses within the cast, before any step.
                    Assert.True(s.Target.AniCtrl.IsPaused());
                    Assert.False(MovesWithin(s, 14));
                    // 17 steps after the cast, two more than the 15 of the duration, the animation
                    // must run again.
                    s.Step(3);
                    Assert.False(s.Target.AniCtrl.IsPaused());
                    Assert.True(MovesWithin(s, 5));
                }
            ),
            new(
                enumAbility.STATE_IDLE,
                "idles for its time and then walks on",
                s =>
                {
                    s.Cast(enumAbility.STATE_IDLE, duration: 1000);
                    s.Step(3);
                    // Together with the 3 steps above, these frames end at step 28, just before
                    // the 30 of the duration.
                    Assert.False(MovesWithin(s, 25));
                    s.Step(5);
                    Assert.True(MovesWithin(s, 10));
                }
            ),
            new(
                enumAbility.CONFUSE,
                "staggers about and does not fight",
                s =>
                {
                    s.Cast(enumAbility.CONFUSE, duration: 1000, value1: 500);
                    // Looked up right after the cast, while the buff is certain to be active. The
                    // 500 of the cast is no longer in its first value, which is why only a range
                    // can be checked.
                    BuffState buff = s.Target.BuffCtrl.GetActiveFirstBuff(enumAbility.CONFUSE)!;
                    // the buff stores the random direction in which the unit walks
                    Assert.InRange(buff.Value1, -1f, 1f);
                    Assert.InRange(buff.Value2, -1f, 1f);
                    Assert.False(s.Target.BuffCtrl.CanBeAttack());
                    // Two steps more than the 30 of the duration, after which the unit may fight
                    // again.
                    s.Step(32);
                    Assert.True(s.Target.BuffCtrl.CanBeAttack());
                },
                AbilityRows.Fighter
            ),
            new(
                enumAbility.KNOCKBACK,
                "is thrown back by the given number of squares",
                s =>
                {
                    float from = s.Target.Position.z;
                    s.Cast(enumAbility.KNOCKBACK, duration: 0, value1: 3, value2: 900);
                    s.Step(2);
                    // Checked early, while the unit is still in the air or sliding. The distance
                    // is measured only 8 steps later.
                    Assert.True(s.Target.Fsm.IsState(enumUnitState.KnockBack));
                    s.Step(8);
                    // Most of the 3 squares must be covered after 10 steps, but never more than 3.
                    Assert.InRange(s.Target.Position.z - from, 2.4f, 3f);
                }
            ),
            new(
                enumAbility.KNOCKBACK,
                "does not move buildings",
                s =>
                {
                    s.Cast(enumAbility.KNOCKBACK, duration: 0, value1: 3, value2: 900);
                    // A post doesn't walk by itself either, so any movement would come from the
                    // knock-back.
                    Assert.False(MovesWithin(s, 10));
                },
                AbilityRows.Post
            ),
            new(
                enumAbility.PULL,
                "moves the unit through the air to the attacker",
                s =>
                {
                    s.Cast(enumAbility.PULL, duration: 0, value1: 1, value2: 9, value3: 1);
                    s.Step(25);
                    // The unit ends beside the attacker and not on the same spot, so the range has
                    // a lower limit too.
                    Assert.InRange(Distance(s.Target, s.Caster), 0.5f, 1.8f);
                    // A height of 0 shows that the flight is over and the unit stands on the
                    // ground again.
                    Assert.Equal(0f, s.Target.Position.y);
                }
            ),
            new(
                enumAbility.RUSH,
                "moves ahead with an aura around the unit",
                s =>
                {
                    s.Put(enumTeam.Blue, AbilityRows.Walker, 0.8f, 1f); // is beside the way and doesn't stop the unit
                    float from = s.Target.Position.z;
                    // The unit casts this on itself. The second value, 4, is the distance that is
                    // checked below.
                    s.Cast(s.Target, s.Target, enumAbility.RUSH, duration: 0, 2, 4, 8, AbilityRows.WakeSkill);
                    // The aura of the given skill exists as soon as the cast returns.
                    Assert.Single(s.Target.AuraCtrl.AuraStateList);
                    s.Step(17);
                    // The rush goes towards smaller z, so the start minus the present position is
                    // positive.
                    Assert.InRange(from - s.Target.Position.z, 3.9f, 4.3f);
                }
            ),
            new(
                enumAbility.TELEPORT,
                "disappears and then appears at another place",
                s =>
                {
                    s.Cast(enumAbility.TELEPORT, duration: 500, value1: 1, value2: 5, value3: 6);
                    s.Step(5);
                    // After 5 of the 15 steps the unit is away and can't be chosen as a target.
                    Assert.False(s.Target.CanBeTarget(false));
                    s.Step(13);
                    // With a first value of 1, the other two are the x and z of the goal. 18 steps
                    // have passed, so the margin leaves room for what the unit walks after it has
                    // appeared.
                    Assert.InRange(Vector3.Magnitude(s.Target.Position - new Vector3(5f, 0f, 6f)), 0f, 0.3f);
                }
            ),
            new(
                enumAbility.TELEPORT,
                "stays on the field",
                s =>
                {
                    // A first value of 2 moves the unit sideways. 13 squares are more than the
                    // field has on either side, so the goal must be held at the edge.
                    s.Cast(enumAbility.TELEPORT, duration: 100, value1: 2, value2: 13);
                    s.Step(5);
                    Assert.InRange(s.Target.Position.x, -11f, 11f);
                    // The absolute value accepts both sides. The lower limit of 9 makes sure that
                    // the unit did move, instead of just staying on the field.
                    Assert.InRange(Math.Abs(s.Target.Position.x), 9f, 11f);
                }
            ),
            new(
                enumAbility.DASH,
                "walks with the animation of a dash",
                s =>
                {
                    s.Cast(enumAbility.DASH, duration: 500);
                    // Asks for the walking animation and gets the name of the one that is really
                    // played, which the buff replaces.
                    Assert.Equal("dash", s.Target.ChangeAni(enumUnitAni.Walk));
                    s.Step(17);
                    // 17 steps are more than the 15 of the duration, so the normal animation is
                    // back.
                    Assert.Equal("run", s.Target.ChangeAni(enumUnitAni.Walk));
                }
            ),
            new(
                enumAbility.TOSUBJECT_MOVE,
                "walks to the nearest unit of a kind without fighting",
                s =>
                {
                    // The farther post is put first, so that choosing by order instead of by
                    // distance would fail.
                    Unit far = s.Put(enumTeam.Blue, AbilityRows.Post, 5f, 8f);
                    Unit near = s.Put(enumTeam.Blue, AbilityRows.Post, 4f, 3f);
                    s.Cast(enumAbility.TOSUBJECT_MOVE, duration: 0, (int)enumTargetFaction.ENEMY, AbilityRows.Post);
                    // The goal is set within the cast, and from then on the unit can't attack.
                    Assert.Same(near, s.Target.targetCtrl.TargetUnit_);
                    Assert.False(s.Target.BuffCtrl.CanBeAttack());
                    float before = Distance(s.Target, near);
                    s.Step(30);
                    // Compares with the distance at the time of the cast: after a second the unit
                    // must have come closer.
                    Assert.True(Distance(s.Target, near) < before);
                    Assert.False(far.IsDead);
                },
                AbilityRows.Fighter
            ),
            new(
                enumAbility.TOSUBJECT_MOVE,
                "ignores spells, and ends at the place where the target died",
                s =>
                {
                    // This spell is nearer than the post, so it would be chosen if spells counted.
                    s.Put(enumTeam.Blue, AbilityRows.Spell, 0f, 2.5f);
                    Unit goal = s.Put(enumTeam.Blue, AbilityRows.Post, 6f, 3f);
                    // Removes the caster, which is an enemy too and could otherwise be the nearest
                    // goal, as this cast names no kind.
                    s.Caster.OnDie();
                    s.Cast(enumAbility.TOSUBJECT_MOVE, duration: 0, (int)enumTargetFaction.ENEMY);
                    Assert.Same(goal, s.Target.targetCtrl.TargetUnit_);
                    s.Step(10);
                    goal.OnDie();
                    s.Step(30);
                    // The goal has been dead for a second, but the unit is still on its way to
                    // that place and may not fight yet.
                    Assert.False(s.Target.BuffCtrl.CanBeAttack());
                    s.Step(150);
                    // 5 seconds later it has arrived: the ability has ended and left no target
                    // behind.
                    Assert.Equal((true, false), (s.Target.BuffCtrl.CanBeAttack(), s.Target.HasTarget()));
                },
                AbilityRows.Fighter
            ),
            new(
                enumAbility.TOSUMMONER_MOVE,
                "walks back to the unit that summoned it",
                s =>
                {
                    // The last argument makes the caster the summoner of this unit, which is where
                    // the ability leads it.
                    Unit child = s.Put(enumTeam.Blue, AbilityRows.Walker, 6f, -3f, s.Caster);
                    s.Cast(s.Caster, child, enumAbility.TOSUMMONER_MOVE);
                    float before = Distance(child, s.Caster);
                    s.Step(45);
                    Assert.True(Distance(child, s.Caster) < before - 0.5f);
                }
            ),
            new(
                enumAbility.MOVE_TO_THIS_UNIT_POS,
                "replaces TOSUBJECT_MOVE, so that the unit can attack again",
                s =>
                {
                    Unit fighter = s.Put(enumTeam.Red, AbilityRows.Fighter, 3f, 3f);
                    s.Step(2);
                    // Makes sure that the fighter could attack before, so that the two changes
                    // below come from the abilities.
                    Assert.True(fighter.CanBeAttack_);
                    s.Cast(s.Caster, fighter, enumAbility.TOSUBJECT_MOVE, 0, (int)enumTargetFaction.ENEMY);
                    s.Step(2);
                    Assert.False(fighter.CanBeAttack_);
                    s.Cast(s.Caster, fighter, enumAbility.MOVE_TO_THIS_UNIT_POS, 500);
                    s.Step(2);
                    // 2 steps are well within the 15 of this buff, so the fighter can attack
                    // although the new walk is not over.
                    Assert.True(fighter.CanBeAttack_);
                }
            ),
            new(
                enumAbility.MOVE_TO_THIS_UNIT_POS,
                "doesn't end a knock-back",
                s =>
                {
                    Unit lure = s.Put(enumTeam.Blue, AbilityRows.Post, 0f, 0f);
                    // Tries the second cast in the same frame as the knock-back, one frame after
                    // it and two frames after it, since the unit may be in another state each
                    // time.
                    for (int frames = 0; frames < 3; frames++)
                    {
                        // Taken anew in each round, because the unit starts where the round before
                        // has left it.
                        float before = s.Target.Position.z;
                        s.Cast(enumAbility.KNOCKBACK, 0, 2, 900);
                        s.Step(frames);
                        s.Cast(lure, s.Target, enumAbility.MOVE_TO_THIS_UNIT_POS, 1000);
                        s.Step(12);
                        // At least 1.5 of the 2 squares must be covered. A walk that broke off the
                        // throw would leave the unit short of that.
                        Assert.True(s.Target.Position.z > before + 1.5f);
                    }
                }
            ),
            new(
                enumAbility.MOVE_TO_THIS_UNIT_POS,
                "walks to where the caster stood",
                s =>
                {
                    Unit lure = s.Put(enumTeam.Blue, AbilityRows.Post, 7f, 4f);
                    s.Cast(lure, s.Target, enumAbility.MOVE_TO_THIS_UNIT_POS, 1000);
                    float before = Distance(s.Target, lure);
                    s.Step(28);
                    // After 28 steps the 1000 ms are nearly over, and the unit must have come
                    // closer to the lure.
                    Assert.True(Distance(s.Target, lure) < before - 0.4f);
                    // Goes past step 30, so that the buff has ended before the usual way is
                    // measured.
                    s.Step(5);
                    // The variable now holds a z position and no longer a distance.
                    before = s.Target.Position.z;
                    s.Step(30);
                    Assert.True(s.Target.Position.z < before - 0.4f, "back on its way");
                }
            ),
            new(
                enumAbility.BLOCK_PATH_NODE,
                "blocks the squares beside the unit",
                s =>
                {
                    NodeContainor nodes = s.Main.NodeContainor_;
                    // Finds the square on which the post stands. It stays valid for the whole
                    // case, as the post doesn't move.
                    nodes.ConvertToNodeXY_ClampMapSize(s.Target.Position, out int x, out int z);
                    s.Cast(enumAbility.BLOCK_PATH_NODE, duration: 500, value1: 1, value2: 3, value3: 0, value4: 0);
                    // The square 3 columns beside the unit is in its list right after the cast.
                    // The map is indexed by column first and then by row.
                    Assert.Contains(nodes.mapNode![x + 3][z], s.Target.blockByAbilityNodeList!);
                    s.Step(17);
                    // 17 steps are more than the 15 of the duration, so the unit must have given
                    // its squares back.
                    Assert.Empty(s.Target.blockByAbilityNodeList!);
                },
                AbilityRows.Post
            ),
        ];

    /// <summary>
    /// Advances the stage by the given frames and compares only the start with the end, so a unit
    /// that came back to its starting point would count as not moved. The small threshold keeps
    /// rounding errors from counting as movement.
    /// </summary>
    private static bool MovesWithin(AbilityStage s, int frames)
    {
        Vector3 from = s.Target.Position;
        s.Step(frames);
        return Vector3.Magnitude(s.Target.Position - from) > 0.01f;
    }

    /// <summary>
    /// The straight distance between the two positions, including the height, so a unit in the air
    /// is farther away than its square suggests.
    /// </summary>
    private static float Distance(Unit a, Unit b) => Vector3.Magnitude(a.Position - b.Position);
}
