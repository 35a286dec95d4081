using K.Logic;

namespace RuneClash.Logic.Tests.States;

/// <summary>
/// Two Heralds with a melee skill of the sample content. The Herald skill of <see cref="UnitId"/> is aimed at a place on the field and has
/// a first cooldown of 10 s.
/// </summary>
internal static class AimingHerald
{
    public const int UnitId = 930001;

    /// <summary>The Herald skill of this unit looks for another Herald by itself.</summary>
    public const int SeekerId = 930002;

    public static void AddTo(DB db)
    {
        Add(db, UnitId, enumSkillType.HRAura_UserInput_Dummy_Target, skill => skill.FIRST_COOL_TIME = 10f);
        Add(db, SeekerId, enumSkillType.HRAttack_Unit_Find_Target, skill => skill.TARGET_TYPE = enumTargetUnitType.HERALD);
    }

    private static void Add(DB db, int id, enumSkillType skillType, System.Action<SkillProperty> change)
    {
        SkillProperty skill = AbilityRows.Skill(id, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        skill.SKILL_TYPE = skillType;
        change(skill);
        db.skillTable.Add(id, skill);
        db.unitTable.Add(
            id,
            new UnitProperty
            {
                UNIT_ID = id,
                UNIT_TYPE = enumUnitType.HERALD,
                ENEMY_TYPE = enumEnemyType.ALL,
                MAX_HP = 1000,
                ATK = 100,
                RADIUS = 0.5f,
                OVERLAP_RADIUS = 0.4f,
                SIGHT = 5f,
                MOVESPEED = 1f,
                MOVETYPE = enumUnitMoveType.LAND,
                MODEL = "basic",
                SKILL_ID1 = 101,
                HR_SKILL_ID = id,
            }
        );
    }
}
