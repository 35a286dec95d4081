using System;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Units with combo skills, with a charged skill, and with a skill that makes the target strike at once.</summary>
internal static class SkillRows
{
    /// <summary>
    /// Has the skills `First` and `Fourth`. `Fourth` begins a combo, in which `Second` and `Third` follow. `Third` names a next skill that
    /// does not exist.
    /// </summary>
    public const int Juggler = 810001;
    public const int Charger = 810002;

    /// <summary>Its skill makes the target strike at once. So two of these units could make each other strike without end.</summary>
    public const int Nagger = 810003;

    public const int First = 810001;
    public const int Second = 810002;
    public const int Third = 810003;
    public const int Fourth = 810004;
    public const int ChargeBlow = 810005;
    public const int Nag = 810006;

    private const int ChargeId = 810001;
    private const int MissingSkill = 999999;

    internal static void AddTo(DB db)
    {
        AddBlow(db, First, damage: 100, follower: 0, skill => skill.RANGE = 0.1f);
        AddBlow(db, Second, damage: 1, follower: Third, _ => { });
        AddBlow(db, Third, damage: 2, follower: MissingSkill, _ => { });
        AddBlow(db, Fourth, damage: 5, follower: Second, _ => { });
        AddBlow(db, ChargeBlow, damage: 300, follower: 0, _ => { });
        AddBlow(
            db,
            Nag,
            damage: 0,
            follower: 0,
            skill =>
            {
                skill.MOTION_ID = "";
                skill.COOLTIME = 0f;
                skill.ABILITY_ID2 = (int)enumAbility.TARGET_RESET;
                skill.ABILITY_ID3 = (int)enumAbility.TAUNT;
                // the radius of `TAUNT`, in tenths of a node
                skill.VALUE31 = 90;
                skill.Cache_AbilityParams();
            }
        );
        db.skillChargeTable.Add(
            ChargeId,
            Charge(
                new SkillChargeProperty
                {
                    CHARGE_ID = ChargeId,
                    CHARGE_TIME = 1000,
                    SKILL_ID = ChargeBlow,
                    // Two ability groups, separated by "-". In `AbilityRows`, the group of an ability has the number of its `enumAbility`.
                    // Group 5 is only here to test a list of several groups.
                    CANCEL_ABILITY_GROUP = $"5-{(int)enumAbility.STUN}",
                }
            )
        );

        AddUnit(
            db,
            Juggler,
            unit =>
            {
                unit.SKILL_ID1 = First;
                unit.SKILL_ID4 = Fourth;
            }
        );
        AddUnit(db, Nagger, unit => unit.SKILL_ID1 = Nag);
        AddUnit(
            db,
            Charger,
            unit =>
            {
                unit.SKILL_ID1 = ChargeBlow;
                unit.CHARGE_ID = ChargeId;
                unit.SIGHT = 0f;
            }
        );
    }

    private static SkillChargeProperty Charge(SkillChargeProperty row)
    {
        row.PostProcessLoad();
        return row;
    }

    private static void AddBlow(DB db, int id, int damage, int follower, Action<SkillProperty> change)
    {
        SkillProperty skill = AbilityRows.Skill(id, enumAbility.FIXED_DAMAGE, 0, damage, 0, 0, 0);
        skill.TARGET_FACTION = enumTargetFaction.ENEMY;
        skill.RANGE = 3f;
        skill.COOLTIME = 5f;
        skill.MOTION_ID = "attack";
        skill.COMBO_SKILL_ID = follower;
        change(skill);
        db.skillTable.Add(id, skill);
    }

    private static void AddUnit(DB db, int id, Action<UnitProperty> change)
    {
        UnitProperty unit = db.unitTable[AbilityRows.Walker].Clone();
        unit.UNIT_ID = id;
        unit.SIGHT = 5f;
        change(unit);
        db.unitTable.Add(id, unit);
    }
}
