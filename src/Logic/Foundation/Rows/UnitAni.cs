/*
 * Names the common animations of a model and translates them into the strings that identify them.
 * Code works with enumUnitAni, and ToAniString picks the matching string from the static fields of
 * Extension_Ani. A new animation therefore needs three additions: an enum member, a string field
 * and a case in the switch.
 */
namespace K.Logic;

/// <summary>Animations that every model can have, besides those of its skills.</summary>
public enum enumUnitAni
{
    None = 0,
    Summon = 1,
    Idle = 2,
    Walk = 3,
    Knock_Back = 4,
    Stun = 5,
    Die = 6,
    Revive = 7,
    Suspend = 8,
    Dash = 9,
    Sacrifice = 10,
    battle_idle = 11,
    turn_right = 12,
    turn_left = 13,
    timeover = 14,
}

/// <summary>Whether an animation gets faster with the unit's walk speed or with its attack speed.</summary>
public enum enumUnitAniCategory
{
    None = 0,
    Move = 1,
    Skill = 2,
}

/// <summary>
/// Keeps each animation string in one place, so that callers can use the field directly or go
/// through ToAniString and get the same text.
/// </summary>
public static class Extension_Ani
{
    /// <summary>
    /// The result for None and for values that the switch doesn't list.
    /// </summary>
    public static readonly string aniNone = "";
    public static readonly string aniSummon = "summon";
    public static readonly string aniIdle = "idle";
    /// <summary>
    /// This string differs from the enum name: Walk plays "run". Strings can't be derived from the
    /// member names, which is why the switch spells out each pair.
    /// </summary>
    public static readonly string aniWalk = "run";
    public static readonly string aniDash = "dash";
    public static readonly string aniStun = "stun";
    public static readonly string aniKnockBack = "knockback";
    public static readonly string aniDie = "die";
    public static readonly string aniSacrifice = "sacrifice";
    public static readonly string aniRevive = "revive";
    public static readonly string aniSuspend = "suspend";
    public static readonly string aniBattleIdle = "battle_idle";
    public static readonly string aniTurnLeft = "turn_left";
    public static readonly string aniTurnRight = "turn_right";
    public static readonly string aniTimeOver = "timeover";

    /// <summary>
    /// An unlisted value, such as a member added without a case here, raises no error and gives
    /// aniNone. Walk gives "run", Knock_Back gives "knockback", and a cast number such as 99 gives
    /// aniNone.
    /// </summary>
    public static string ToAniString(this enumUnitAni ani) =>
        ani switch
        {
            enumUnitAni.Summon => aniSummon,
            enumUnitAni.Idle => aniIdle,
            enumUnitAni.Walk => aniWalk,
            enumUnitAni.Knock_Back => aniKnockBack,
            enumUnitAni.Stun => aniStun,
            enumUnitAni.Die => aniDie,
            enumUnitAni.Revive => aniRevive,
            enumUnitAni.Suspend => aniSuspend,
            enumUnitAni.Dash => aniDash,
            enumUnitAni.Sacrifice => aniSacrifice,
            enumUnitAni.battle_idle => aniBattleIdle,
            enumUnitAni.turn_right => aniTurnRight,
            enumUnitAni.turn_left => aniTurnLeft,
            enumUnitAni.timeover => aniTimeOver,
            _ => aniNone,
        };
}
