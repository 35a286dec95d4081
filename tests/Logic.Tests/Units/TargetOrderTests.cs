using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Tests which targets a skill prefers. All computers must get the same order, even for units at exactly the same distance.
/// </summary>
public class TargetOrderTests
{
    // x² + z² is 25 for each of these points. So all distances are exactly the same, without any rounding. The expected orders are those in
    // which `QuickSort` leaves equal elements.
    private static readonly (float x, float z)[] SameDistance = [(5, 0), (-5, 0), (0, 5), (0, -5), (3, 4)];

    [Theory]
    [InlineData(2, "ba")]
    [InlineData(3, "cba")]
    [InlineData(4, "cdab")]
    [InlineData(5, "decab")]
    public void Units_at_equal_distances_are_sorted_the_same_on_all_computers(int count, string expected)
    {
        using TestBattle battle = new();
        List<Unit> units = SameDistance.Take(count).Select(at => battle.Put(enumTeam.Red, AbilityRows.Walker, at.x, at.z)).ToList();
        Assert.Equal(expected, Letters(battle, units, enumTargetOrder.CLOSE, battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0)));
    }

    // a: distance 3, 50 hit points; b: distance 1, 900 hit points; c: distance 2, 50 hit points; d: distance 4, 1000 hit points.
    [Theory]
    [InlineData(enumTargetOrder.CLOSE, "bcad")]
    [InlineData(enumTargetOrder.FAR, "dacb")]
    [InlineData(enumTargetOrder.HP_HIGHEST, "dbca")]
    [InlineData(enumTargetOrder.HP_LOWEST, "cabd")]
    [InlineData(enumTargetOrder.CLOSE_UNIT_ID, "bcad")]
    [InlineData(enumTargetOrder.CLOSE_WITHOUT_ABILITY_HP_HIGHEST, "dbca")]
    [InlineData((enumTargetOrder)99, "bcad")]
    public void Each_target_order_sorts_by_its_own_value_but_a_taunting_unit_comes_first(enumTargetOrder order, string expected)
    {
        using TestBattle battle = new();
        Unit self = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0);
        List<Unit> units = Field(battle);
        Assert.Equal(expected, Letters(battle, units, order, self));

        foreach ((Unit? taunting, char letter) in units.Zip("abcd"))
        {
            Taunt(self, taunting);
            Assert.Equal(letter + expected.Replace(letter.ToString(), ""), Letters(battle, units, order, self));
        }

        units[^1].OnDie();
        Taunt(self, units[^1]);
        Assert.Equal(
            Letters(battle, units, order, battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0)),
            Letters(battle, units, order, self)
        );
    }

    [Fact]
    public void A_random_order_uses_one_random_number_for_each_unit_and_a_query_uses_none()
    {
        using TestBattle battle = new();
        Unit self = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0);
        List<Unit> units = Field(battle);
        RandomTable random = battle.Main.RandomTable_;

        int before = random.randomIndex;
        Assert.Equal("abcd", Letters(battle, units, enumTargetOrder.RANDOM, self, isQuery: true));
        Assert.Equal(before, random.randomIndex);

        string drawn = Letters(battle, units, enumTargetOrder.RANDOM, self);
        Assert.Equal("abcd", string.Concat(drawn.Order()));
        Assert.Equal(before + 4, random.randomIndex);

        // The taunting unit swaps places with the unit that was drawn first.
        random.randomIndex = before;
        Taunt(self, units[drawn[2] - 'a']);
        Assert.Equal(string.Concat(drawn[2], drawn[1], drawn[0], drawn[3]), Letters(battle, units, enumTargetOrder.RANDOM, self));
    }

    // The candidates stand at distances of 3, 1, 2 and 4 and have a radius of 0.5.
    [Theory]
    [InlineData(0f, null)]
    [InlineData(0.5f, 'b')]
    [InlineData(0.49f, null)]
    [InlineData(9f, 'b')]
    [InlineData(-1f, null)]
    public void A_target_is_in_reach_when_its_edge_is(float distance, char? expected)
    {
        using TestBattle battle = new();
        Unit self = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0);
        List<Unit> units = Field(battle);
        Unit? found = battle.Main.UnitManager_.FindTargetFromHere(
            self.Position,
            self.Position,
            customFilterDelegate: null,
            distance,
            self,
            Skill(enumTargetFaction.ENEMY),
            enumTeam.Red,
            bIsGuide_OR_Query: false
        );
        Assert.Equal(expected, found == null ? null : (char)('a' + units.IndexOf(found)));
    }

    [Fact]
    public void A_skill_for_many_takes_those_within_its_cone_and_reaches_neutral_units_by_their_own_distance()
    {
        using TestBattle battle = new();
        Unit self = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0, 0);
        Unit ahead = battle.Put(enumTeam.Red, AbilityRows.Walker, 0, 3);
        Unit aside = battle.Put(enumTeam.Red, AbilityRows.Walker, 2, 0);
        Unit neutral = battle.Put(enumTeam.Neutral, AbilityRows.Walker, 1, 4);
        SkillProperty skill = Skill(enumTargetFaction.ENEMY);
        UnitManager manager = battle.Main.UnitManager_;

        // The first three arguments are the reach, the reach for neutral units, and the largest angle in degrees to the direction of the
        // current target. Without a target, or with an angle of 0, all directions count. `RANGE` replaces both reaches.
        Assert.Equal([aside, ahead], manager.FindMultiTarget(3f, 1f, 30, self, skill, false));
        self.SetTarget(ahead, 0);
        Assert.Equal([ahead], manager.FindMultiTarget(3f, 1f, 30, self, skill, false));
        Assert.Equal([ahead, neutral], manager.FindMultiTarget(3f, 4f, 30, self, skill, false));
        skill.RANGE = 4f;
        Assert.Equal([aside, ahead, neutral], manager.FindMultiTarget(1f, 1f, 0, self, skill, false));
    }

    private static List<Unit> Field(TestBattle battle)
    {
        List<Unit> units = [];
        foreach ((float z, int hp) in new[] { (3f, 50), (1f, 900), (2f, 50), (4f, 1000) })
        {
            Unit unit = battle.Put(enumTeam.Red, AbilityRows.Walker, 0, z);
            unit.Status.SetHp(hp);
            units.Add(unit);
        }

        return units;
    }

    private static string Letters(TestBattle battle, List<Unit> units, enumTargetOrder order, Unit self, bool isQuery = false) =>
        string.Concat(
            battle
                .Main.UnitManager_.TargetOrder(order, units, self, Vector3.zero, isQuery, 0)
                .Select(unit => (char)('a' + units.IndexOf(unit)))
        );

    private static void Taunt(Unit self, Unit by)
    {
        AbilityProperty taunt = DB.Instance.FindAbilityProperty(AbilityRows.IdOf(enumAbility.TAUNT_NEW))!;
        self.BuffCtrl.AddBuff(0, taunt, 0f, BuffState.LifeType.Until_Die).SetAttackerUnit(by);
    }

    private static SkillProperty Skill(enumTargetFaction faction)
    {
        SkillProperty skill = AbilityRows.Skill(1, enumAbility.HEAL, 0, 0, 0, 0, 0);
        skill.TARGET_FACTION = faction;
        return skill;
    }
}
