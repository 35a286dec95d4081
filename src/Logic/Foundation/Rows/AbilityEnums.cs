namespace K.Logic;

public enum enumAbilityBuffType
{
    Neutral = 0,
    BUFF = 1,
    DEBUFF = 2,
}

/// <summary>The unit to which an ability is applied, or around which its area lies.</summary>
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

/// <summary>Which teams' units an ability affects, as seen from the unit that uses it.</summary>
public enum enumApplyFaction
{
    ALL = 1,
    ALLY = 2,
    ENEMY = 3,
    ALLY_NOT_SELF = 4,
}

/// <summary>
/// Which value of a new buff has to be greater than that of the active buff of the same group and kind, so that the new one replaces it.
/// With <see cref="None"/> and <see cref="Value4"/> it always does.
/// </summary>
public enum enumCompareValue
{
    None = 0,
    Duration = 1,
    Value1 = 2,
    Value2 = 3,
    Value3 = 4,
    Value4 = 5,
}
