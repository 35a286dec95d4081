/*
 * Follows an ability from its use to its effect: which units it selects, when a unit refuses it,
 * how buffs replace each other, how an aura ticks and how damage is rounded. The tests enter at
 * different depths, from using a whole skill down to `OnApplyAbility` on one unit, which skips the
 * selection of targets. Each test has its own stage and runs at least one frame before it compares
 * hit points.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests which units an ability reaches and what it does to them.</summary>
public class AbilityReachTests
{
    /// <summary>
    /// The caster C stands at z = -3, an ally A at -2, and the enemies N and F at 2 and 6. The ability reaches units within 2 of the caster
    /// (`Self`), of N (`Target`), or none (`None`).
    /// </summary>
    [Theory]
    [InlineData(enumApplyTarget.Self, enumApplyFaction.ALL, "CA")]
    [InlineData(enumApplyTarget.Self, enumApplyFaction.ALLY_NOT_SELF, "A")]
    [InlineData(enumApplyTarget.Self, enumApplyFaction.ENEMY, "")]
    [InlineData(enumApplyTarget.Target, enumApplyFaction.ALL, "N")]
    [InlineData(enumApplyTarget.Target, enumApplyFaction.ALLY, "")]
    [InlineData(enumApplyTarget.None, enumApplyFaction.ALL, "")]
    public void An_ability_for_an_area_reaches_the_expected_units(enumApplyTarget around, enumApplyFaction faction, string expected)
    {
        using AbilityStage s = new();
        Unit ally = s.Put(enumTeam.Blue, AbilityRows.Walker, 0f, -2f);
        Unit near = s.Put(enumTeam.Red, AbilityRows.Walker, 0f, 2f);
        // The stage's own target serves as F. At z = 6 it is 4 away from N and so outside the
        // radius of 2.
        s.Target.RequestSetPosition(new Vector3(0f, 0f, 6f), false);
        Dictionary<char, Unit> units = new()
        {
            ['C'] = s.Caster,
            ['A'] = ally,
            ['N'] = near,
            ['F'] = s.Target,
        };
        SkillProperty skill = AbilityRows.Skill(1, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        // `Skill` has set the plain row and cached the parameters for it. After the change to an
        // area row they must be cached again.
        skill.ABILITY_ID1 = AbilityRows.AreaId(around, faction);
        skill.Cache_AbilityParams();

        int reached = s.Caster.SkillCtrl.UseSkillWithoutSignal_WithSkillProperty(
            skill,
            near,
            Vector3.forward,
            enumTeam.Blue,
            s.Caster.ActorTransform,
            sacrificeNum: -1,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );
        s.Step();
        // The letters come in the order in which the units were added, so `expected` must keep the
        // order C, A, N, F. For `Self` and `ALL`, C and A (1 away) drop to 990, while N is 5 away
        // and keeps 1000, which gives "CA" and a count of 2.
        Assert.Equal(expected, string.Concat(units.Where(pair => pair.Value.Status.Hp < 1000).Select(pair => pair.Key)));
        Assert.Equal(expected.Length, reached);
    }

    [Fact]
    public void Showing_which_units_an_ability_reaches_does_not_hurt_them()
    {
        using AbilityStage s = new();
        SkillProperty skill = AbilityRows.Skill(1, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        Assert.Equal(
            0,
            s.Main.AbilityManager_.ApplyAbility(
                s.Caster,
                Vector3.forward,
                s.Target,
                skill,
                skill.ABILITY_ID1,
                skill.GetAbilityParamByAbilityID(skill.ABILITY_ID1, isRef: true),
                enumTeam.Blue,
                s.Caster.ActorTransform,
                UnitAbilityManager.delegateType.Highlight,
                sacrificeNum: -1,
                isSacrificeHud: true,
                checkDuplicateEntity: null
            )
        );
        // A frame passes so that damage which is applied late would show too.
        s.Step();
        Assert.Equal(1000, s.Target.Status.Hp);
    }

    [Fact]
    public void Dead_units_are_only_affected_by_summons()
    {
        using AbilityStage s = new();
        // The target is dead but no frame has run since. The heal then affects 0 units, while the
        // summon still accepts the dead unit as its target.
        s.Hit(s.Target, 5000);
        Assert.Equal(0, s.Cast(enumAbility.HEAL, duration: 0, value1: 500));
        Assert.Equal(1, s.Cast(enumAbility.SUMMON_TABLE, duration: 0, value1: 900001));
    }

    [Fact]
    public void A_projectile_hurts_each_unit_once_and_a_unit_can_be_immune()
    {
        using AbilityStage s = new();
        AbilityProperty row = DB.Instance.FindAbilityProperty((int)enumAbility.FIXED_DAMAGE)!;
        AbilityParameter ten = new() { value1 = 10 };
        // The last argument of `OnApplyAbility` is the caster here, which turns on the check for
        // repeated hits. Skill 7 is refused the second time, skill 8 is accepted because the check
        // goes by skill id.
        Assert.True(Apply(s.Target, 7));
        Assert.False(Apply(s.Target, 7));
        Assert.True(Apply(s.Target, 8));

        Unit immune = s.Put(enumTeam.Red, AbilityRows.Immune, 2f, 3f);
        // Skill 7 has not hit this unit before, so the refusal comes from the immunity and not
        // from the check for repeated hits.
        Assert.False(Apply(immune, 7));

        bool Apply(Unit unit, int skillId) =>
            unit.OnApplyAbility(skillId, enumRangeType.NONE, s.Caster, row, ten, unit, -1, Vector3.forward, true, s.Caster);
    }

    /// <summary>
    /// A unit can have one buff of each ability group. A new buff of another kind replaces the former one of its group and has its full
    /// effect.
    /// </summary>
    [Fact]
    public void A_new_buff_replaces_the_former_one_of_its_group()
    {
        using AbilityStage s = new();
        // At 500 hit points there is room for the heals below to show.
        s.Hit(s.Target, 500);
        Unit spell = s.Put(enumTeam.Blue, AbilityRows.Spell, 0f, 0f);

        // 5000 ten-thousandths raise the attack power by half, from 100 to 150.
        Apply(enumAbility.FRENZY, new AbilityParameter { value1 = 5000 });
        s.Step();
        Assert.Equal(150, s.Target.Status.AttackPower);

        Apply(enumAbility.DOT_HEAL, new AbilityParameter { value1 = 10, value2 = 500 });
        // 20 frames are 667 ms, enough for one heal of 10 at 500 ms. The attack power is 100 again
        // because `FRENZY` has been replaced.
        s.Step(20);
        Assert.Equal((100, 510), (s.Target.Status.AttackPower, s.Target.Status.Hp));

        Apply(enumAbility.SPELL_VOID, new AbilityParameter { value1 = 1, value2 = 1 });
        // The heal must come from a spell unit, as `SPELL_VOID` blocks it and the count is 0.
        Assert.Equal(0, s.Cast(spell, s.Target, enumAbility.HEAL, 0, 100));
        // 40 frames would bring further heals if `DOT_HEAL` were still active, so 510 shows that
        // it is gone.
        s.Step(40);
        Assert.Equal(510, s.Target.Status.Hp);

        Apply(enumAbility.TAUNT_NEW, new AbilityParameter { duration = 9000 });
        // The death of its caster ends the taunt after two frames, long before its 9000 ms are
        // over.
        s.Hit(s.Caster, 5000, s.Target);
        s.Step(2);
        Assert.False(s.Target.BuffCtrl.IsActiveBuff(enumAbility.TAUNT_NEW));
        Assert.Single(s.Target.BuffCtrl.BuffTable);

        void Apply(enumAbility kind, AbilityParameter param)
        {
            // The row is cloned so that the new group does not get into the database. By default
            // each kind has its own group, and then no buff here would replace another.
            AbilityProperty row = DB.Instance.FindAbilityProperty(AbilityRows.IdOf(kind))!.Clone();
            row.ABILITY_GROUP_ID = 5;
            Assert.True(s.Target.OnApplyAbility(1, enumRangeType.NONE, s.Caster, row, param, null, -1, Vector3.forward, true, null));
        }
    }

    [Fact]
    public void An_aura_hits_each_enemy_who_enters_it_and_all_enemies_inside_at_each_tick()
    {
        using AbilityStage s = new(AbilityRows.Post);
        // A `Post` has no move speed, so the centre of the aura and the units inside stay where
        // the test puts them.
        s.Target.AuraCtrl.AddAura(s.Target, DB.Instance.FindSkillProperty(AbilityRows.AuraSkill)!, Vector3.forward, 0);
        s.Step();
        Assert.Equal(1000, s.Target.Status.Hp);
        Unit guest = s.Put(enumTeam.Blue, AbilityRows.Post, 1f, 3f);
        Unit friend = s.Put(enumTeam.Red, AbilityRows.Post, -1f, 3f);

        // Entering costs the guest 10 at once, before the first tick.
        s.Step(2);
        Assert.Equal(990, guest.Status.Hp);
        // x = 9 is well outside the radius of 2. Coming back counts as a new entry and costs
        // another 10.
        guest.RequestSetPosition(new Vector3(9f, 0f, 3f), false);
        s.Step();
        guest.RequestSetPosition(new Vector3(1f, 0f, 3f), false);
        s.Step(2);
        Assert.Equal(980, guest.Status.Hp);
        // Frame 36 is past the tick at one second: 970. The tick at two seconds makes it 960, and
        // the aura ends at 2.5 seconds, before a third one.
        s.Step(30);
        Assert.Equal(970, guest.Status.Hp);
        s.Step(120);
        Assert.Equal((960, 1000), (guest.Status.Hp, friend.Status.Hp));
        Assert.Empty(s.Target.AuraCtrl.AuraStateList);
    }

    /// <summary>
    /// The share is in ten-thousandths: 5000 of 3 is 1.5 and gives 2, and 0 of 500 is raised to 1.
    /// 500 of 30 is 1.5 on paper too but must give 1, so these rows also pin down the exact
    /// arithmetic of the formula.
    /// </summary>
    [Theory]
    [InlineData(5000, 3, 2)]
    [InlineData(5000, 1, 1)]
    [InlineData(0, 500, 1)]
    [InlineData(500, 30, 1)]
    [InlineData(12500, 10, 13)]
    public void The_damage_of_an_attack_is_a_rounded_share_of_the_attack_power_and_at_least_1(int share, int power, int expected)
    {
        using AbilityStage s = new();
        // Brings the base power of 100 to `power`: for 3 the value is -9700, which is minus 97
        // percent.
        s.Cast(s.Caster, s.Caster, enumAbility.FRENZY, 0, (power - 100) * 100);
        s.Step();
        Assert.Equal(expected, BattleFormula.CalDamage(s.Caster.Status, share));
    }
}
