namespace K.Logic;

public enum enumUnitType
{
    UnKnown = 0,
    HERALD = 1,
    CREATURE = 2,
    TOWER = 3,
    GIMMICK = 4,
    BUILDING = 5,
    SPELL = 6,
    PROJECTILE = 7,
}

/// <summary>
/// The column ENEMY_TYPE of a unit. With <see cref="STRUCTURE"/> and <see cref="STRUCTURE_HERALD"/>, the setting OVERLAP_RADIUS_SCALING
/// changes how much room the unit needs on its path. The other values have no effect. Which units it attacks depends on TARGET_TYPE of its
/// skills.
/// </summary>
public enum enumEnemyType
{
    NONE = 1,
    ALL = 2,
    STRUCTURE = 3,
    STRUCTURE_HERALD = 4,
    HERALD = 5,
}

/// <summary>
/// The size of the display above a unit. <see cref="Tower"/> and <see cref="Nexus"/> also mark the side towers and the main tower.
/// </summary>
public enum enumUnitHUDType
{
    None = 0,
    Large = 1,
    Normal = 2,
    Small = 3,
    HR = 4,
    Tower = 5,
    Nexus = 6,
}

public enum enumUnitMoveType
{
    NONE = 0,
    LAND = 1,
    FLY = 2,
}

public enum enumScaleType
{
    All = 0,
    Self = 1,
    Projectile = 2,
}

/// <summary>The skill whose waiting time the gauge above a unit shows.</summary>
public enum enumTimerSkill
{
    NONE = 0,
    SKILL_ID1 = 1,
    SKILL_ID2 = 2,
    SKILL_ID3 = 3,
    SKILL_ID4 = 4,
    HR_SKILL_ID = 5,
    INSTANT_HR_SKILL_ID = 6,
    SKILL_ONCREATE = 7,
    SKILL_ONDIE = 8,
}

/// <summary>
/// The time that the gauge for <see cref="enumTimerSkill"/> shows: only the first cool time of the skill, each of its cool times, or the
/// time in the column TIMER_VALUE. At present all units have <see cref="NONE"/> or <see cref="COOLTIME"/>.
/// </summary>
public enum enumTimerType
{
    NONE = 0,
    FIRST_COOL_TIME = 1,
    COOLTIME = 2,
    VALUE_REPEAT = 3,
    VALUE_ONCE = 4,
}
