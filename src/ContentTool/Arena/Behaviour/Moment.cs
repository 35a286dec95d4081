using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The facts about a unit in one frame that are true or false.</summary>
[Flags]
internal enum Facts
{
    None = 0,
    IsDead = 1,

    /// <summary>The unit has arrived: it can act and be hit.</summary>
    IsReady = 2,
    UsesSkill = 4,

    /// <summary>Nothing keeps the unit from attacking. Its skills may need time, though.</summary>
    CanAttack = 8,

    /// <summary>An enemy that the unit could attack is in its sight.</summary>
    SeesEnemy = 16,

    /// <summary>An effect decides what the unit does, such as a stun.</summary>
    IsHeld = 32,

    /// <summary>The path of the unit ends far from its target.</summary>
    WalksAstray = 64,

    /// <summary>The unit can't attack its target.</summary>
    HasWrongTarget = 128,

    /// <summary>The target has just shoved the unit, which has to stay with it.</summary>
    IsTaunted = 256,

    /// <summary>Allies stand so close before the unit that it can't get past them on any side.</summary>
    IsBoxedIn = 512,
}

/// <summary>What a unit does in one frame.</summary>
/// <param name="Direction">Where the unit looks, in degrees. 0 is the direction from Blue to Red.</param>
/// <param name="Target">Entity id of the target. 0 or less = none.</param>
/// <param name="Stage">The stage of its route to the enemy's main tower, see <see cref="PathFinder.targetWaySortIndex"/>.</param>
internal readonly record struct Moment(
    Vector3 Position,
    float Direction,
    int Hp,
    int MaxHp,
    int Target,
    int Stage,
    enumUnitState State,
    Facts Facts
)
{
    /// <summary>
    /// A path may end this far from the middle of a target, because large targets are reached at their edge. If the target flies over a
    /// pond, the path ends on the shore.
    /// </summary>
    private const float PathTolerance = 3f;

    private static readonly enumAbility[] Holding =
    [
        enumAbility.STUN,
        enumAbility.FREEZE,
        enumAbility.STATE_IDLE,
        enumAbility.CONFUSE,
        enumAbility.CONTROL,
        enumAbility.TOSUBJECT_MOVE,
        enumAbility.TOSUMMONER_MOVE,
        enumAbility.MOVE_TO_THIS_UNIT_POS,
    ];

    public static Moment Of(Unit unit) =>
        new(
            unit.Position,
            float.RadiansToDegrees(MathF.Atan2(unit.Forward.x, unit.Forward.z)),
            unit.Status.Hp,
            unit.Status.MaxHp,
            unit.TargetEntityId,
            unit.moveAgent?.pathfinder?.targetWaySortIndex ?? 0,
            unit.Fsm.GetCurrentStateEnum(),
            FactsOf(unit)
        );

    /// <summary>Whether all of <paramref name="facts"/> are true.</summary>
    public bool Is(Facts facts) => (Facts & facts) == facts;

    /// <summary>Whether at least one of <paramref name="facts"/> is true.</summary>
    public bool IsAny(Facts facts) => (Facts & facts) != 0;

    private static Facts FactsOf(Unit unit)
    {
        if (unit.IsDead)
            return Facts.IsDead | (unit.IsUsingSkill() ? Facts.UsesSkill : 0);
        return (unit.IsReady ? Facts.IsReady : 0)
            | (unit.IsUsingSkill() ? Facts.UsesSkill : 0)
            | (unit.CanBeAttack_ && !unit.IsToldToStay ? Facts.CanAttack : 0)
            | (SeesEnemy(unit) ? Facts.SeesEnemy : 0)
            | (Array.Exists(Holding, unit.BuffCtrl.IsActiveBuff) ? Facts.IsHeld : 0)
            | (WalksAstray(unit) ? Facts.WalksAstray : 0)
            | (HasWrongTarget(unit) ? Facts.HasWrongTarget : 0)
            | (IsTaunted(unit) ? Facts.IsTaunted : 0)
            | (Surroundings.IsBoxedIn(unit) ? Facts.IsBoxedIn : 0);
    }

    private static bool SeesEnemy(Unit unit)
    {
        if (DB.Instance.FindSkillProperty(unit.UnitProp.SKILL_ID1) is not { TARGET_FACTION: enumTargetFaction.ENEMY } attack)
            return false;
        foreach (Unit other in unit.GameMain_.UnitManager_.UnitList)
        {
            float reach = unit.Status.Sight + other.Radius;
            if (
                other.Team != unit.Team
                && other.IsReady
                && (other.Position - unit.Position).sqrMagnitude <= reach * reach
                && UnitSkill.CanUseTarget(unit, other, attack)
            )
                return true;
        }
        return false;
    }

    private static bool HasWrongTarget(Unit unit) =>
        unit.HasTarget() && unit.targetCtrl.TargetUnit_ is { } target && !unit.SkillCtrl.IsForTarget(target);

    private static bool IsTaunted(Unit unit) =>
        unit.BuffCtrl.GetActiveFirstBuff(enumAbility.TAUNT_NEW) is { } taunt && taunt.AttackerUnit == unit.targetCtrl.TargetUnit_;

    private static bool WalksAstray(Unit unit) =>
        unit.Fsm.IsState(enumUnitState.MoveToTarget)
        && unit.HasTarget()
        && unit.moveAgent?.pathfinder is { FindingPath: false, path: { Count: > 1 } path }
        && (path[^1] - unit.targetCtrl.Position_).magnitude > PathTolerance + Surroundings.DistanceToShore(unit);
}
