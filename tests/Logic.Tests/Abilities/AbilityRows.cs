using System;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>One ability row for each kind, further ones for areas, and simple units and skills to test them with.</summary>
internal static class AbilityRows
{
    /// <summary>Walks but never fights. Has 1000 hit points and an attack power of 100.</summary>
    public const int Walker = 900001;
    public const int Bird = 900002;
    public const int Post = 900003;
    public const int Spell = 900004;

    /// <summary>Has a skill that turns it into a <see cref="Bird"/>. Only units with such a skill can transform themselves.</summary>
    public const int Shifter = 900005;

    /// <summary>A building whose second skill heals it by 10. It never uses this skill by itself.</summary>
    public const int Bellman = 900006;

    /// <summary>Has a melee skill of the sample content.</summary>
    public const int Fighter = 900007;

    /// <summary>Immune to the ability group of <see cref="enumAbility.FIXED_DAMAGE"/>.</summary>
    public const int Immune = 900008;

    public const int HealSkill = 900001;
    public const int ShiftSkill = 900002;
    public const int WakeSkill = 900003;
    public const int BurstSkill = 900004;
    public const int FeastSkill = 900005;

    /// <summary>
    /// Damages enemies by 10 when they come within 2. Each second it damages all enemies inside again. Lasts two and a half seconds.
    /// </summary>
    public const int AuraSkill = 900006;

    /// <summary>The id of the ability row for this kind. Each kind has an ability group of its own.</summary>
    public static int IdOf(enumAbility kind) => kind == enumAbility.UnKnown ? 999 : (int)kind;

    /// <summary>
    /// The id of an ability row for fixed damage to all units of a faction within 2 of the caster (`Self`) or the target (`Target`). With
    /// `None` it reaches no unit.
    /// </summary>
    public static int AreaId(enumApplyTarget around, enumApplyFaction faction) => 920000 + (int)around * 10 + (int)faction;

    public static SkillProperty Skill(int id, enumAbility kind, int duration, int value1, int value2, int value3, int value4)
    {
        SkillProperty skill = new()
        {
            SKILL_ID = id,
            SKILL_TYPE = enumSkillType.Attack,
            TARGET_TYPE = enumTargetUnitType.ALL_UNIT,
            TARGET_MOVETYPE = enumTargetMoveType.ALL,
            TARGET_ORDER = enumTargetOrder.CLOSE,
            TARGET_FACTION = enumTargetFaction.ALL,
            ABILITY_ID1 = IdOf(kind),
            DURATION1 = duration,
            VALUE11 = value1,
            VALUE12 = value2,
            VALUE13 = value3,
            VALUE14 = value4,
        };
        skill.Cache_AbilityParams();
        return skill;
    }

    internal static void AddTo(DB db)
    {
        foreach (enumAbility kind in Enum.GetValues<enumAbility>())
        {
            db.abilityTable.Add(
                IdOf(kind),
                new AbilityProperty
                {
                    ABILITY_ID = IdOf(kind),
                    ABILITY_TYPE = kind,
                    ABILITY_GROUP_ID = IdOf(kind),
                    ABILITY_BUFFTYPE = kind switch
                    {
                        enumAbility.FRENZY => enumAbilityBuffType.BUFF,
                        enumAbility.MOVE_SPEED_CHANGE => enumAbilityBuffType.DEBUFF,
                        _ => enumAbilityBuffType.Neutral,
                    },
                    APPLY_TARGET = enumApplyTarget.Target,
                    APPLY_SHAPE = enumApplyShape.None,
                    APPLY_FACTION = enumApplyFaction.ALL,
                    RANGE_TYPE = enumRangeType.SHORT_RANGE,
                }
            );
        }

        foreach (enumApplyTarget around in Enum.GetValues<enumApplyTarget>())
        {
            foreach (enumApplyFaction faction in Enum.GetValues<enumApplyFaction>())
            {
                AbilityProperty area = db.abilityTable[(int)enumAbility.FIXED_DAMAGE].Clone();
                area.ABILITY_ID = AreaId(around, faction);
                area.APPLY_TARGET = around;
                area.APPLY_FACTION = faction;
                area.APPLY_SHAPE = enumApplyShape.Circle;
                area.APPLY_RADIUS = 2f;
                db.abilityTable.Add(area.ABILITY_ID, area);
            }
        }

        AddUnit(db, Walker, enumUnitType.CREATURE, unit => unit.MOVESPEED = 1f);
        AddUnit(
            db,
            Bird,
            enumUnitType.CREATURE,
            unit =>
            {
                unit.MOVESPEED = 1f;
                unit.MOVETYPE = enumUnitMoveType.FLY;
            }
        );
        AddUnit(db, Post, enumUnitType.BUILDING, _ => { });
        AddUnit(db, Spell, enumUnitType.SPELL, unit => unit.LIFETIME = 60f);
        AddUnit(db, Shifter, enumUnitType.CREATURE, unit => unit.SKILL_ID2 = ShiftSkill);
        AddUnit(db, Bellman, enumUnitType.BUILDING, unit => unit.SKILL_ID2 = HealSkill);
        AddUnit(
            db,
            Fighter,
            enumUnitType.CREATURE,
            unit =>
            {
                unit.MOVESPEED = 1f;
                unit.SIGHT = 6f;
                unit.SKILL_ID1 = 101;
            }
        );

        // the ids of two ability groups, separated by _
        AddUnit(db, Immune, enumUnitType.CREATURE, unit => unit.IMMUNE_ABILITY_GROUP_ID = $"3_{(int)enumAbility.FIXED_DAMAGE}");

        // the numbers are the duration in milliseconds and the ability's four values
        AddSkill(db, Skill(HealSkill, enumAbility.HEAL, 0, 10, 0, 0, 0), skill => skill.SKILL_TYPE = enumSkillType.Passive);
        AddSkill(db, Skill(ShiftSkill, enumAbility.TRANSFORM, 1000, Bird, 0, 0, 0), skill => skill.SKILL_TYPE = enumSkillType.Passive);
        AddSkill(db, Skill(WakeSkill, enumAbility.FIXED_DAMAGE, 0, 7, 0, 0, 0), skill => skill.SKILL_TYPE = enumSkillType.Aura);
        AddSkill(db, Skill(BurstSkill, enumAbility.FIXED_DAMAGE, 0, 0, 0, 0, 0), skill => skill.RANGE = 4f);
        AddSkill(db, Skill(FeastSkill, enumAbility.HEAL, 0, 50, 0, 0, 0), skill => skill.SKILL_TYPE = enumSkillType.Passive);
        AddSkill(
            db,
            Skill(AuraSkill, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0),
            skill =>
            {
                skill.SKILL_TYPE = enumSkillType.Aura;
                skill.TARGET_FACTION = enumTargetFaction.ENEMY;
                skill.ABILITY_ID1 = AreaId(enumApplyTarget.Self, enumApplyFaction.ENEMY);
                skill.AURA_DURATION = 2500;
                skill.AURA_TICK = 1000;
                skill.Cache_AbilityParams();
            }
        );

        db.SacrificeTable.Add(
            900001,
            [
                new SacrificeProperty
                {
                    SACRIFICE_GROUP_ID = 900001,
                    SACRIFICE_NUM = 1,
                    SKILL_ID = FeastSkill,
                },
                new SacrificeProperty
                {
                    SACRIFICE_GROUP_ID = 900001,
                    SACRIFICE_NUM = 3,
                    SKILL_ID = FeastSkill,
                },
            ]
        );
        db.summonTable.Add(
            900001,
            [
                new SummonProperty
                {
                    SUMMON_ID = 900001,
                    SUMMON_GROUP_ID = 900001,
                    UNIT_ID = Post,
                    FACTION = 1,
                    TARGET_POSITION = SkillSummon.TargetPosition.Target,
                },
            ]
        );
    }

    internal static UnitProperty Unit(int id, enumUnitType type) =>
        new()
        {
            UNIT_ID = id,
            UNIT_TYPE = type,
            ENEMY_TYPE = enumEnemyType.ALL,
            MAX_HP = 1000,
            ATK = 100,
            RADIUS = 0.5f,
            OVERLAP_RADIUS = 0.4f,
            MASS = 3f,
            MOVETYPE = enumUnitMoveType.LAND,
            MODEL = "basic",
            VISIBLE_SUMMON = 0,
        };

    private static void AddUnit(DB db, int id, enumUnitType type, Action<UnitProperty> change)
    {
        UnitProperty unit = Unit(id, type);
        change(unit);
        db.unitTable.Add(id, unit);
    }

    private static void AddSkill(DB db, SkillProperty skill, Action<SkillProperty> change)
    {
        // In seconds. No test lasts that long, so units don't use these skills by themselves.
        skill.FIRST_COOL_TIME = 9999f;
        change(skill);
        db.skillTable.Add(skill.SKILL_ID, skill);
    }
}
