using K;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>A Blue caster and a Red target in the middle of the field, at a distance of 6.</summary>
internal class AbilityStage : TestBattle
{
    private int castCount;

    public AbilityStage(int targetUnitId = AbilityRows.Walker)
    {
        Caster = Put(enumTeam.Blue, AbilityRows.Walker, 0f, -3f);
        Target = Put(enumTeam.Red, targetUnitId, 0f, 3f);
        Step();
    }

    public Unit Caster { get; }

    public Unit Target { get; set; }

    /// <summary>The caster uses a skill with this one ability on the target. Returns how many units the ability has affected.</summary>
    public int Cast(enumAbility kind, int duration = 0, int value1 = 0, int value2 = 0, int value3 = 0, int value4 = 0) =>
        Cast(Caster, Target, kind, duration, value1, value2, value3, value4);

    public int Cast(
        Unit caster,
        Unit target,
        enumAbility kind,
        int duration = 0,
        int value1 = 0,
        int value2 = 0,
        int value3 = 0,
        int value4 = 0
    )
    {
        SkillProperty skill = AbilityRows.Skill(950000 + castCount++, kind, duration, value1, value2, value3, value4);
        return caster.SkillCtrl.UseSkillWithoutSignal_WithSkillProperty(
            skill,
            target,
            Vector3.forward,
            caster.AllyTeamWithConfuse,
            caster.ActorTransform,
            sacrificeNum: -1,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );
    }

    /// <summary>Damages the unit and steps one frame, so that the damage counts. Returns how many hit points the unit has lost.</summary>
    public int Hit(Unit victim, int damage, Unit? attacker = null)
    {
        int before = victim.Status.Hp;
        Cast(attacker ?? Caster, victim, enumAbility.FIXED_DAMAGE, 0, damage);
        Step();
        return before - victim.Status.Hp;
    }
}
