namespace K.Logic;

public enum enumAbilityBuffType
{
    Neutral = 0,
    BUFF = 1,
    DEBUFF = 2,
}

/// <summary>Around or to whom an ability is applied.</summary>
public enum enumApplyTarget
{
    None = 1,
    Target = 2,
    Self = 3,
}

public enum enumApplyShape
{
    None = 1,
    Circle = 2,
    Box = 3,
    Sector = 4,
}

/// <summary>Which side an area touches, seen from the caster's ally team.</summary>
public enum enumApplyFaction
{
    ALL = 1,
    ALLY = 2,
    ENEMY = 3,
    ALLY_NOT_SELF = 4,
}

/// <summary>What a new buff must exceed to replace the active one of its group and kind.</summary>
public enum enumCompareValue
{
    None = 0,
    Duration = 1,
    Value1 = 2,
    Value2 = 3,
    Value3 = 4,
    Value4 = 5,
}
