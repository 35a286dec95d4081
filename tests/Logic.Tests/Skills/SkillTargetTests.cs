using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Tests which targets a skill allows and prefers, depending on `TARGET_ORDER` and `TARGET_ID` in its table row.</summary>
public class SkillTargetTests
{
    // Hit points of four Red units that stand in a row in front of the caster, nearest first. The last one is a bird, the others are
    // walkers.
    private static readonly int[] HitPoints = [700, 300, 900, 500];

    /// <summary>
    /// The digits are the expected targets in their order, as indexes of <see cref="HitPoints"/>. Units 0 and 2 have the ability FRENZY.
    /// With an unknown order, such as 42, the nearest target comes first.
    /// </summary>
    [Theory]
    [InlineData(enumTargetOrder.CLOSE, 0, "0123")]
    [InlineData(enumTargetOrder.FAR, 0, "3210")]
    [InlineData(enumTargetOrder.HP_HIGHEST, 0, "2031")]
    [InlineData(enumTargetOrder.HP_LOWEST, 0, "1302")]
    [InlineData(enumTargetOrder.CLOSE_WITHOUT_ABILITY, (int)enumAbility.FRENZY, "13")]
    [InlineData(enumTargetOrder.CLOSE_WITH_ABILITY, (int)enumAbility.FRENZY, "02")]
    [InlineData(enumTargetOrder.CLOSE_UNIT_ID, AbilityRows.Bird, "3")]
    [InlineData(enumTargetOrder.CLOSE_WITHOUT_ABILITY_HP_HIGHEST, (int)enumAbility.FRENZY, "31")]
    [InlineData((enumTargetOrder)42, 0, "0123")]
    public void A_skill_finds_its_targets_in_the_order_of_its_row(enumTargetOrder order, int targetId, string expected)
    {
        using AbilityStage s = new(AbilityRows.Post);
        List<Unit> row = PutRow(s);
        SkillProperty skill = Skill(order, targetId);

        Assert.Equal(expected, Names(row, Find(s, skill)));
        Assert.Same(
            row[expected[0] - '0'],
            s.Main.UnitManager_.FindTargetFromHere(s.Caster.Position, s.Caster.Position, null, 9f, s.Caster, skill, enumTeam.Red, false)
        );
    }

    private static List<Unit> PutRow(AbilityStage s)
    {
        List<Unit> row = [];
        for (int i = 0; i < HitPoints.Length; i++)
        {
            row.Add(s.Put(enumTeam.Red, i == 3 ? AbilityRows.Bird : AbilityRows.Walker, 0f, i - 1f));
            row[i].Status.SetHp(HitPoints[i]);
        }
        s.Cast(row[0], row[0], enumAbility.FRENZY, 9000, 1);
        s.Cast(row[2], row[2], enumAbility.FRENZY, 9000, 1);
        return row;
    }

    private static SkillProperty Skill(enumTargetOrder order, int targetId)
    {
        SkillProperty skill = AbilityRows.Skill(1, enumAbility.HEAL, 0, 0, 0, 0, 0);
        skill.TARGET_TYPE = enumTargetUnitType.CREATURE;
        skill.TARGET_FACTION = enumTargetFaction.ENEMY;
        skill.TARGET_ORDER = order;
        skill.TARGET_ID = targetId;
        return skill;
    }

    private static List<Unit> Find(AbilityStage s, SkillProperty skill) =>
        s.Main.UnitManager_.FindMultiTarget(9f, 9f, 0, s.Caster, skill, false);

    private static string Names(List<Unit> row, List<Unit> found) => string.Concat(found.Select(unit => row.IndexOf(unit)));
}
