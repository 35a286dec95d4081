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

/// <summary>Which enemies a unit goes for.</summary>
public enum enumEnemyType
{
    NONE = 1,
    ALL = 2,
    STRUCTURE = 3,
    STRUCTURE_HERALD = 4,
    HERALD = 5,
}

/// <summary>Size of the display above a unit; the last two also mark the side and main towers.</summary>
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

/// <summary>The skill that the wait gauge above a unit follows.</summary>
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

/// <summary>How that gauge fills.</summary>
public enum enumTimerType
{
    NONE = 0,
    FIRST_COOL_TIME = 1,
    COOLTIME = 2,
    VALUE_REPEAT = 3,
    VALUE_ONCE = 4,
}
