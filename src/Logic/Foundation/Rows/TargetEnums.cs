namespace K.Logic;

/// <summary>
/// Which target a skill chooses if there are several. The last four also exclude targets: the skill's <c>TARGET_ID</c> is the id of the
/// ability that a target must have or must not have, or of the unit that it must be.
/// </summary>
public enum enumTargetOrder
{
    CLOSE = 1,
    FAR = 2,
    RANDOM = 3,
    HP_HIGHEST = 4,
    HP_LOWEST = 5,
    CLOSE_WITHOUT_ABILITY = 6,
    CLOSE_WITH_ABILITY = 7,
    CLOSE_UNIT_ID = 8,
    CLOSE_WITHOUT_ABILITY_HP_HIGHEST = 9,
}

/// <summary>Which teams' units a skill can target, as seen from the unit that uses it.</summary>
public enum enumTargetFaction
{
    ALL = 1,
    ALLY = 2,
    ENEMY = 3,
    ALLY_NOT_SELF = 4,
}

public enum enumTargetUnitType
{
    NONE = 1,
    ALL_UNIT = 2,
    ACTOR = 3,
    STRUCTURE = 4,
    HERALD = 5,
    CREATURE = 6,
    TOWER = 7,
    GIMMICK = 8,
    BUILDING = 9,
    SPELL = 10,
    MAX = 11,
}

public enum enumTargetMoveType
{
    ALL = 1,
    LAND = 2,
    FLY = 3,
}

/// <summary>
/// The range class of an attack. An ability such as <see cref="enumAbility.DAMAGE_REDUCE"/> can be limited to attacks of one class.
/// </summary>
public enum enumRangeType
{
    NONE = 1,
    SHORT_RANGE = 2,
    LONG_RANGE = 3,
}
