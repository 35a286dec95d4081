using System.Collections.Generic;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Units with unusual or wrong table rows.</summary>
internal static class UnitRows
{
    /// <summary>Summons two units of its own kind as soon as it appears.</summary>
    public const int Breeder = 910001;

    /// <summary>Its skill turns a target on the ground into a Copier.</summary>
    public const int Copier = 910002;

    /// <summary>CircleA turns into CircleB, CircleB into CircleC, and CircleC into CircleA again.</summary>
    public const int CircleA = 910003;
    public const int CircleB = 910004;
    public const int CircleC = 910005;

    /// <summary>Its row names skills, a charge and a model that do not exist.</summary>
    public const int Broken = 910006;

    /// <summary>Loses its 1000 hit points within ten seconds.</summary>
    public const int Candle = 910007;

    /// <summary>Its skill has no animation and names itself as the next skill of the combo.</summary>
    public const int Echo = 910008;

    /// <summary>Uses its skill on units of all teams.</summary>
    public const int Meddler = 910009;

    internal static void AddTo(DB db)
    {
        Add(db, Breeder, unit => unit.SKILL_ONCREATE = AddSkill(db, 910001, enumAbility.SUMMON_TABLE, 910001));
        db.summonTable.Add(910001, new List<SummonProperty> { Summon(Breeder), Summon(Breeder) });

        Add(db, Copier, unit => unit.SKILL_ID1 = AddSkill(db, 910002, enumAbility.deprecated_TARGET_TRANSFORM, Copier));
        Add(db, CircleA, unit => unit.SKILL_ID1 = AddSkill(db, 910003, enumAbility.TRANSFORM, CircleB));
        Add(db, CircleB, unit => unit.SKILL_ID1 = AddSkill(db, 910004, enumAbility.TRANSFORM, CircleC));
        Add(db, CircleC, unit => unit.SKILL_ID1 = AddSkill(db, 910005, enumAbility.TRANSFORM, CircleA));
        Add(
            db,
            Broken,
            unit =>
            {
                unit.MODEL = "no_such_model";
                unit.SKILL_ID1 = 987654;
                unit.SKILL_ID2 = AddSkill(db, 910006, (enumAbility)4711, 987654);
                unit.SKILL_ONCREATE = 987655;
                unit.SKILL_ONDIE = 987656;
                unit.CHARGE_ID = 987657;
            }
        );
        Add(db, Candle, unit => unit.LIFETIME = 10f);
        Add(db, Echo, unit => unit.SKILL_ID1 = AddSkill(db, 910008, enumAbility.HEAL, 1));
        db.skillTable[910008].COMBO_SKILL_ID = 910008;
        Add(
            db,
            Meddler,
            unit =>
            {
                unit.SIGHT = 5f;
                unit.NEUTRAL_SIGHT = 5f;
                unit.SKILL_ID1 = AddSkill(db, 910009, enumAbility.HEAL, 1);
            }
        );
        db.skillTable[910009].SKILL_TYPE = enumSkillType.Attack;
        db.skillTable[910009].RANGE = 5f;
    }

    private static SummonProperty Summon(int unitId) =>
        new()
        {
            SUMMON_ID = unitId,
            SUMMON_GROUP_ID = 910001,
            UNIT_ID = unitId,
            FACTION = 1,
            TARGET_POSITION = SkillSummon.TargetPosition.Self,
        };

    private static void Add(DB db, int id, System.Action<UnitProperty> change)
    {
        UnitProperty unit = AbilityRows.Unit(id, enumUnitType.CREATURE);
        unit.MOVESPEED = 1f;
        change(unit);
        db.unitTable.Add(id, unit);
    }

    private static int AddSkill(DB db, int id, enumAbility kind, int value1)
    {
        SkillProperty skill = AbilityRows.Skill(id, kind, 1000, value1, 0, 0, 0);
        skill.SKILL_TYPE = enumSkillType.Passive;
        db.skillTable.Add(id, skill);
        return id;
    }
}
