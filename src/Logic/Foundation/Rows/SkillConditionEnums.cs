namespace K.Logic.Skill;

/// <summary>What a condition of a skill checks.</summary>
public enum Conditions
{
    None = 0,
    ManaDoubleTime = 1,
    ExtraTime = 2,
    Area_Self = 3,
    Area_Enemy = 4,
    HP = 5,
    Distance = 8,
    Kill = 9,
    Summon = 10,
    Die = 11,
    StayMove = 12,
    UseCard = 13,
    STAY_ALIVE = 14,
    ENTER_FIELD = 15,
    UNIT_ALIVE_COUNT = 16,
    SKILL_COUNT = 17,
    ATTACKED = 18,
    Distance_Parent = 19,
    Die_Child = 20,
    MAPPOS_WIDTH = 21,
    MAPPOS_DEPTH = 22,
    ATTACKED_TIME = 23,
    My_Skill_Done = 24,
    ActivatingAbility = 25,
}

public enum Operator
{
    Greater = 1,
    GreaterAndEqual = 2,
    Equal = 3,
    LessAndEqual = 4,
    Less = 5,
}

/// <summary>
/// How often the conditions of a skill must be fulfilled. A success is stored, so the skill can still be used when they are no longer
/// fulfilled. Only <see cref="TickUpdateCheck"/> doesn't allow that.
/// </summary>
public enum Frequence
{
    /// <summary>After each use, the conditions must fail before they can be fulfilled again.</summary>
    OnceAndResetWhenFail = 1,

    /// <summary>The conditions allow only one use.</summary>
    Once = 2,

    /// <summary>After the conditions have been fulfilled once, the skill can always be used.</summary>
    AlwaysSuccess = 3,

    /// <summary>The conditions are checked again after each use.</summary>
    AlwaysCheck = 4,

    /// <summary>The conditions must be fulfilled at the time of the use.</summary>
    TickUpdateCheck = 5,
}

public enum Result
{
    None = 0,
    Success = 1,
    Failure = 2,
}

public enum RunState
{
    /// <summary>The conditions are checked, and a success is stored.</summary>
    Running = 1,

    /// <summary>The conditions are not checked, and events are ignored.</summary>
    Stopped = 2,

    /// <summary>The conditions are checked, but a success counts only after a check has failed.</summary>
    CheckResetWhenFail = 3,
}
