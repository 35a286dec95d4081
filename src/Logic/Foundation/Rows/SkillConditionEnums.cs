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

/// <summary>What happens to the conditions of a skill after it was used.</summary>
public enum Frequence
{
    OnceAndResetWhenFail = 1,
    Once = 2,
    AlwaysSuccess = 3,
    AlwaysCheck = 4,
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
