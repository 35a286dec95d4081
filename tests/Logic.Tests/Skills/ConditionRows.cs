using System;
using System.Collections.Generic;
using K.Logic;
using K.Logic.Skill;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Skills with conditions for tests. <see cref="AddTo"/> adds each of them to the tables, with its conditions and a unit that has the
/// skill.
/// </summary>
internal static class ConditionRows
{
    /// <summary>
    /// As the `unitId` of a condition it means the unit that has the skill. <see cref="AddTo"/> replaces it with the real id.
    /// </summary>
    public const int Self = -1;

    private const int FirstId = 800000;
    private static readonly List<SkillConditionProperty[]> Groups = [];

    /// <summary>Registers the conditions of one skill. Returns the id that both the skill and its unit get.</summary>
    public static int Add(params SkillConditionProperty[] rows)
    {
        Groups.Add(rows);
        return FirstId + Groups.Count - 1;
    }

    public static SkillConditionProperty Row(
        Conditions kind,
        Operator operation,
        int param1,
        int param2 = 0,
        int param3 = 0,
        enumTargetUnitType type = enumTargetUnitType.ALL_UNIT,
        int unitId = 0,
        enumApplyFaction faction = enumApplyFaction.ALL,
        Frequence frequency = Frequence.AlwaysCheck
    ) =>
        new()
        {
            CONDITION1 = kind,
            OPERATOR1 = operation,
            PARAM11 = param1,
            PARAM12 = param2,
            PARAM13 = param3,
            TARGET_UNIT_TYPE1 = type,
            UNIT_ID1 = unitId,
            FACTION1 = faction,
            CHECK_FREQUENCY = frequency,
        };

    internal static void AddTo(DB db)
    {
        // The static fields of `SkillConditionTests` call `Add`, so initialise them first.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(SkillConditionTests).TypeHandle);
        for (int i = 0; i < Groups.Count; i++)
        {
            int id = FirstId + i;
            foreach (SkillConditionProperty row in Groups[i])
                row.UNIT_ID1 = row.UNIT_ID1 == Self ? id : row.UNIT_ID1;
            db.skillConditionTable.Add(id, [.. Groups[i]]);
            SkillProperty skill = AbilityRows.Skill(id, enumAbility.HEAL, 0, 0, 0, 0, 0);
            skill.SKILL_TYPE = enumSkillType.Attack;
            skill.TARGET_FACTION = enumTargetFaction.ALLY;
            skill.TARGET_TYPE = enumTargetUnitType.GIMMICK;
            skill.CONDITION_GROUP_ID = id;
            db.skillTable.Add(id, skill);

            UnitProperty unit = db.unitTable[AbilityRows.Walker].Clone();
            unit.UNIT_ID = id;
            unit.SKILL_ID1 = id;
            db.unitTable.Add(id, unit);
        }
    }
}
