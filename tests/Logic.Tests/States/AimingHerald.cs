using K.Logic;

namespace RuneClash.Logic.Tests.States;

/// <summary>A Herald who fights like the sample's and aims his skill at a place on the field. It is ready after 10 s.</summary>
internal static class AimingHerald
{
    public const int UnitId = 930001;
    private const int SkillId = 930001;

    public static void AddTo(DB db)
    {
        SkillProperty skill = AbilityRows.Skill(SkillId, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        skill.SKILL_TYPE = enumSkillType.HRAura_UserInput_Dummy_Target;
        skill.FIRST_COOL_TIME = 10f;
        db.skillTable.Add(SkillId, skill);
        db.unitTable.Add(UnitId, new UnitProperty
        {
            UNIT_ID = UnitId,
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
            HR_SKILL_ID = SkillId,
        });
    }
}
