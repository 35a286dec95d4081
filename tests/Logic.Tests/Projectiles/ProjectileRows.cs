/*
 * Builds the skills that the projectile tests fire: one hits a single target, the others share one
 * circle ability of radius 1. `ProjectileStage` hands `Arrow` and `Splash` over as objects, so
 * only the shared ability and the burst skill, which has a public id, go into the tables through
 * `AddTo`.
 */
using K.Logic;

namespace RuneClash.Logic.Tests.Projectiles;

/// <summary>Skills that the projectiles of these tests use.</summary>
internal static class ProjectileRows
{
    public const int BurstSkill = 920002;
    private const int SplashAbility = 920001;

    /// <summary>10 damage to the target.</summary>
    public static SkillProperty Arrow { get; } = AbilityRows.Skill(920000, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);

    /// <summary>10 damage to all enemies within 1 node of the projectile.</summary>
    public static SkillProperty Splash { get; } = SplashSkill(920001);

    public static void AddTo(DB db)
    {
        db.abilityTable.Add(
            SplashAbility,
            new AbilityProperty
            {
                ABILITY_ID = SplashAbility,
                ABILITY_TYPE = enumAbility.FIXED_DAMAGE,
                ABILITY_GROUP_ID = SplashAbility,
                APPLY_TARGET = enumApplyTarget.Target,
                APPLY_SHAPE = enumApplyShape.Circle,
                APPLY_FACTION = enumApplyFaction.ENEMY,
                APPLY_RADIUS = 1f,
                RANGE_TYPE = enumRangeType.LONG_RANGE,
            }
        );
        db.skillTable.Add(BurstSkill, SplashSkill(BurstSkill));
    }

    private static SkillProperty SplashSkill(int id)
    {
        // The row starts as a plain damage skill, then its first ability is swapped for the circle
        // one. `Cache_AbilityParams` comes after the swap, so that it works with the new id.
        SkillProperty skill = AbilityRows.Skill(id, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        skill.ABILITY_ID1 = SplashAbility;
        skill.Cache_AbilityParams();
        return skill;
    }
}
