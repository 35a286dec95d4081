using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Tests which units are in an area. The tested unit has a radius of 0.5. The areas lie at the origin and point towards +z.
/// </summary>
public class CheckCollisionTests
{
    /// <summary>
    /// For a sector, <paramref name="depth"/> is the angle in degrees. For a box, <paramref name="radius"/> is the width.
    /// </summary>
    [Theory]
    [InlineData(enumApplyShape.Circle, 2f, 0f, 2.5f, 0f, true)]
    [InlineData(enumApplyShape.Circle, 2f, 0f, 2.51f, 0f, false)]
    [InlineData(enumApplyShape.Sector, 2f, 90f, 0.5f, 2f, true)]
    [InlineData(enumApplyShape.Sector, 2f, 90f, 2f, 0.5f, false)]
    [InlineData(enumApplyShape.Sector, 2f, 90f, 0f, -1f, false)]
    [InlineData(enumApplyShape.Sector, 2f, 360f, 1f, -2f, true)]
    [InlineData(enumApplyShape.Sector, 2f, 0f, 0f, 1f, false)]
    [InlineData(enumApplyShape.Box, 2f, 3f, 1.5f, 1f, true)]
    [InlineData(enumApplyShape.Box, 2f, 3f, 1.51f, 1f, false)]
    [InlineData(enumApplyShape.Box, 2f, 3f, 0f, 3.5f, true)]
    [InlineData(enumApplyShape.Box, 2f, 3f, 0f, -0.5f, true)]
    [InlineData(enumApplyShape.Box, 2f, 3f, 0f, -0.51f, false)]
    [InlineData(enumApplyShape.None, 9f, 9f, 0f, 0f, false)]
    public void A_unit_is_inside_as_soon_as_its_edge_is(enumApplyShape shape, float radius, float depth, float x, float z, bool inside)
    {
        using TestBattle battle = new();
        Unit unit = battle.Put(enumTeam.Red, AbilityRows.Bird, 0f, 0f);

        // Tests the area once more after a turn by 180 degrees, with the unit on the opposite side.
        foreach ((Quaternion rotation, float side) in new[] { (Quaternion.identity, 1f), (UtilExtension.GetBaseRotate(enumTeam.Red), -1f) })
        {
            unit.SetRVOSimulationResultPos(new Vector3(side * x, 0f, side * z));
            Assert.Equal(inside, CheckCollision.IsIn(unit, Vector3.zero, rotation, radius, depth, 0f, shape));
        }
    }

    [Theory]
    [InlineData(enumApplyFaction.ALL, "self ally enemy neutral", "self ally enemy neutral")]
    [InlineData(enumApplyFaction.ALLY, "self ally", "self ally")]
    [InlineData(enumApplyFaction.ENEMY, "enemy neutral", "enemy neutral")]
    [InlineData(enumApplyFaction.ALLY_NOT_SELF, "ally", "ally")]
    public void The_faction_of_an_ability_decides_which_units_it_reaches(enumApplyFaction faction, string expected, string expectedOneByOne)
    {
        Assert.Equal(expected, Touched(faction, enumTeam.Blue, oneByOne: false));
        Assert.Equal(expectedOneByOne, Touched(faction, enumTeam.Blue, oneByOne: true));
    }

    /// <summary>
    /// While a CONTROL ability is active, a unit supports the other team. So the blue unit "self" supports red here, and "ally" is its
    /// enemy.
    /// </summary>
    [Fact]
    public void A_controlled_unit_is_its_own_enemy_only_in_the_test_of_a_single_unit()
    {
        Assert.Equal("ally neutral", Touched(enumApplyFaction.ENEMY, enumTeam.Red, oneByOne: false));
        Assert.Equal("self ally neutral", Touched(enumApplyFaction.ENEMY, enumTeam.Red, oneByOne: true));
    }

    private static string Touched(enumApplyFaction faction, enumTeam allyTeam, bool oneByOne)
    {
        using TestBattle battle = new();
        Dictionary<Unit, string> names = new()
        {
            [battle.Put(enumTeam.Blue, AbilityRows.Walker, 0f, 0f)] = "self",
            [battle.Put(enumTeam.Blue, AbilityRows.Walker, 1f, 0f)] = "ally",
            [battle.Put(enumTeam.Red, AbilityRows.Walker, 0f, 1f)] = "enemy",
            [battle.Put(enumTeam.Neutral, AbilityRows.Walker, -1f, 0f)] = "neutral",
        };
        Unit self = names.Keys.First();
        CheckCollision area = battle.Main.CheckCollision_;
        List<Unit> touched = [];
        if (oneByOne)
            touched.AddRange(names.Keys.Where(IsTouched));
        else
            area.IsInTarget(
                battle.Main.UnitManager_,
                enumTargetUnitType.CREATURE,
                enumTargetMoveType.LAND,
                faction,
                enumAbility.HEAL,
                allyTeam,
                Vector3.zero,
                Quaternion.identity,
                _raidus: 3f,
                _depth: 0f,
                _piviotZ: 0f,
                self,
                enumApplyShape.Circle,
                touched.Add
            );
        return string.Join(' ', touched.Select(unit => names[unit]));

        bool IsTouched(Unit unit) =>
            area.IsInTarget(
                unit,
                enumTargetUnitType.CREATURE,
                enumTargetMoveType.LAND,
                faction,
                allyTeam,
                Vector3.zero,
                Quaternion.identity,
                _raidus: 3f,
                _depth: 0f,
                _piviotZ: 0f,
                self,
                enumApplyShape.Circle
            );
    }
}
