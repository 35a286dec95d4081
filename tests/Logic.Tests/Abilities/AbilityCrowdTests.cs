using System;
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Casts random abilities with random values on random units. Nothing may fail, and a second run must give the same battle.
/// </summary>
public class AbilityCrowdTests
{
    /// <summary>Ids of the units that are put onto the field. One that is listed twice is chosen more often.</summary>
    private static readonly int[] Bodies =
    [
        AbilityRows.Walker,
        AbilityRows.Bird,
        AbilityRows.Post,
        AbilityRows.Spell,
        AbilityRows.Shifter,
        AbilityRows.Bellman,
        AbilityRows.Fighter,
        AbilityRows.Fighter,
        SkillRows.Juggler,
        SkillRows.Charger,
        UnitRows.CircleA,
        12001,
        12002,
        12003,
        12004,
        12005,
        12007,
        11001,
    ];

    /// <summary>
    /// Usual and extreme values of abilities, and ids of units, skills and cards. One that is listed twice is chosen more often.
    /// </summary>
    private static readonly int[] Values =
    [
        0,
        1,
        1,
        2,
        2,
        3,
        -1,
        5,
        30,
        100,
        500,
        1000,
        2500,
        10000,
        30000,
        -5000,
        int.MaxValue,
        int.MinValue,
        900001,
        900002,
        900004,
        AbilityRows.Bird,
        AbilityRows.Walker,
        AbilityRows.WakeSkill,
        AbilityRows.BurstSkill,
        910001,
        2001,
        987654,
    ];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 8)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_abilities_give_the_same_battle_in_two_runs(int seed)
    {
        MatchRecording first = Play(seed);
        MatchRecording second = Play(seed);
        Assert.Null(MatchComparer.FindFirstDifference(first, second));
    }

    private static MatchRecording Play(int seed)
    {
        using AbilityStage s = new();
        System.Random dice = new(seed);
        enumAbility[] kinds = Enum.GetValues<enumAbility>();
        MatchRecording recording = new(false);
        Unit[] mainTowers = [.. s.Main.UnitManager_.UnitList.Where(unit => unit.UnitProp.IsMainGuardian())];
        for (int frame = 0; frame < 400; frame++)
        {
            List<Unit> units = s.Main.UnitManager_.UnitList;
            if (units.Count(unit => !unit.IsDead) < 60)
                s.Put((enumTeam)dice.Next(1, 4), Bodies[dice.Next(Bodies.Length)], dice.Next(-10, 11), dice.Next(-8, 9));
            for (int i = 0; i < 4; i++)
            {
                Unit caster = units[dice.Next(units.Count)];
                Unit target = units[dice.Next(units.Count)];
                if (mainTowers.Contains(target))
                    continue;
                s.Cast(caster, target, kinds[dice.Next(kinds.Length)], dice.Next(4) * 700, Value(), Value(), Value(), Value());
            }
            // Keeps the main towers alive, because the battle would end without them.
            Array.ForEach(mainTowers, tower => tower.Status.SetHP(int.MaxValue / 2, int.MaxValue / 2));
            s.Step();
            recording.Add(s.Main);
        }
        return recording;

        int Value() => Values[dice.Next(Values.Length)];
    }
}
