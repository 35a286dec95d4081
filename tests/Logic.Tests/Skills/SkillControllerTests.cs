/*
 * Checks how the skill controller of a unit orders its skills, runs combos, measures range and
 * handles charges. Each test puts units into a battle of its own, steps it or casts abilities
 * directly, and then reads the state of the skills. The expected numbers depend on the rows in
 * `SkillRows` and `AbilityRows`, so change them together.
 */
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

public class SkillControllerTests
{
    [Fact]
    public void The_fourth_skill_is_tried_first_and_a_combo_ends_at_a_skill_that_does_not_exist()
    {
        using TestBattle battle = new();
        Unit unit = battle.Put(enumTeam.Blue, SkillRows.Juggler, 0f, 0f);

        // The list holds just these four, so the id of the missing skill adds no empty entry.
        Assert.Equal(
            [SkillRows.Fourth, SkillRows.First, SkillRows.Second, SkillRows.Third],
            unit.SkillCtrl.ListSkill.Select(skill => skill.skillProp.SKILL_ID)
        );
        Assert.Equal(
            [UnitSkill.Category.Default, UnitSkill.Category.Default, UnitSkill.Category.Combo, UnitSkill.Category.Combo],
            unit.SkillCtrl.ListSkill.Select(skill => skill.Category_)
        );
        Assert.Equal(
            UnitSkill.TeamFilterFlag.Enemy | UnitSkill.TeamFilterFlag.Netural,
            unit.SkillCtrl.GetTeamFilterFlag(UnitSkill.Category.Default)
        );
        Assert.Equal(UnitSkill.TeamFilterFlag.None, unit.SkillCtrl.GetTeamFilterFlag(UnitSkill.Category.Max));
    }

    [Fact]
    public void Combo_strikes_follow_each_other_and_cool_down_together()
    {
        using AbilityStage s = new();
        Unit unit = s.Put(enumTeam.Blue, SkillRows.Juggler, 0f, 2f);
        s.Cast(s.Caster, s.Target, enumAbility.STATE_IDLE);
        s.Step(100);
        // the damage of the fourth, second and third skill
        Assert.Equal(1000 - 5 - 1 - 2, s.Target.Status.Hp);
        // The exact sum above, 8 damage, means that each of the three struck once in 100 steps.
        // The first skill adds no damage to it and is left out here.
        Assert.All(
            unit.SkillCtrl.ListSkill.Where(skill => skill.skillProp.SKILL_ID != SkillRows.First),
            skill => Assert.True(skill.IsRemainCoolTime)
        );
    }

    [Fact]
    public void A_Herald_search_on_a_unit_without_a_Herald_skill_finds_nobody()
    {
        using AbilityStage s = new();
        Unit unit = s.Put(enumTeam.Blue, AbilityRows.Fighter, 0f, 2f);
        unit.SkillCtrl.Reserved_HrSkill = true;
        Assert.Null(unit.SkillCtrl.FindHRSkillTarget(enumTeam.Red, 9f, false));
        Assert.Null(unit.SkillCtrl.FindHRSkillTarget(enumTeam.Red, 9f, true));
    }

    [Fact]
    public void Range_is_measured_on_the_ground_to_the_edge_of_the_target()
    {
        using AbilityStage s = new();
        SkillProperty row = AbilityRows.Skill(1, enumAbility.HEAL, 0, 0, 0, 0, 0);
        // The limit lies at 6, not 5.5, because the edge of the target is 0.5 nearer than its
        // centre. The height of 50 doesn't count, but 0.01 more on the ground is too far.
        row.RANGE = 5.5f;
        UnitSkill skill = new(s.Caster, row, UnitSkill.Category.Default, 0);
        s.Caster.SetTarget(s.Target, 0);
        s.Target.RequestSetPosition(new K.Vector3(0f, 50f, s.Caster.Position.z + 6f), false);
        Assert.True(skill.CanAttack(s.Caster, s.Caster.targetCtrl));
        s.Target.RequestSetPosition(new K.Vector3(0f, 0f, s.Caster.Position.z + 6.01f), false);
        Assert.False(skill.CanAttack(s.Caster, s.Caster.targetCtrl));
    }

    [Fact]
    public void A_charge_fills_while_the_unit_walks_and_a_stun_empties_it()
    {
        using AbilityStage s = new();
        Unit ram = s.Put(enumTeam.Blue, SkillRows.Charger, 3f, 0f);
        SkillCharge charge = ram.SkillCtrl.Charge!;
        Assert.Equal(SkillCharge.State.Charging, charge.state);
        Assert.False(ram.SkillCtrl.GetAt(0)!.skillCharge!.IsAttackable);

        // Lets some charge build up, so that the stun has something to empty.
        s.Step(20);
        s.Cast(s.Caster, ram, enumAbility.STUN, 300);
        Assert.Equal(0f, charge.chargeTime);
        s.Step(8);
        // The stun of 300 ms covers about 9 steps of 1/30 second. After 8 of them there may be at
        // most about one step of new charge.
        Assert.InRange(charge.chargeTime, 0f, 0.04f);
        s.Step(35);
        Assert.True(charge.IsCharged);
        // A heal shows that not every ability cast on the unit empties the charge.
        s.Cast(s.Caster, ram, enumAbility.HEAL, 0, 1);
        Assert.True(charge.IsCharged);
        s.Cast(s.Caster, ram, enumAbility.STUN, 300);
        Assert.False(charge.IsCharged);
    }

    [Fact]
    public void Units_that_make_each_other_strike_do_not_do_so_for_ever()
    {
        using TestBattle battle = new();
        // Blue and Red alternate in two rows, one unit per column from -4 to 3, so that neighbours
        // are enemies.
        for (int i = 0; i < 8; i++)
            battle.Put(i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, SkillRows.Nagger, i - 4, i % 2);
        battle.Step(30);
        // The real check is that `Step` returns at all: strikes that set each other off without
        // end would never let the battle reach frame 30.
        Assert.Equal(30, battle.Main.Simulator_.CurrentFrameCount);
    }
}
