namespace K.Logic;

public enum enumAbilityBuffType
{
    Neutral = 0,
    BUFF = 1,
    DEBUFF = 2,
}

/// <summary>The unit to which an ability is applied, or the centre of its area.</summary>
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

/// <summary>
/// Which units an ability affects in its area, or which units a skill condition counts. Allies and enemies are those of the unit that has
/// the skill.
/// </summary>
public enum enumApplyFaction
{
    ALL = 1,
    ALLY = 2,
    ENEMY = 3,
    ALLY_NOT_SELF = 4,
}

/// <summary>
/// A new buff replaces the active buff of the same group and kind only if this value of the new buff is greater. With <see cref="None"/>
/// and <see cref="Value4"/> the new buff always replaces the active one. <see cref="Duration"/> is compared with the time that the active
/// buff has left.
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
