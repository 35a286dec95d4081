using System;

namespace K.Logic;

/// <summary>
/// What decides a match when the time is up: the hit points that the towers have left, or the number of destroyed groups of towers. The
/// fall of a main tower decides every match at once.
/// </summary>
public enum enumGameMode
{
    None = 0,
    LIFE = 1,
    SCORE = 2,
}

public enum enumGameResult
{
    None = 0,
    Draw = 1,
    BlueWin = 2,
    RedWin = 3,
}

/// <summary>Which towers the screen shows at the end, because they decided the match.</summary>
public enum DefeatType
{
    None = 0,
    MainGuardian = 1,
    SubGuardian = 2,
}

public enum enumGameEvent
{
    None = 0,
    EnemySubGuardianDeatroyed = 1,
}

[Flags]
public enum enumGameTimeEvent
{
    None = 1,
    ManaDoubleTime = 2,
    ExtraTime = 4,
    TimeOver = 8,
    ManaDoubleTimeAgo = 16,
    BaseTimeOverAgo = 32,
    ExtraTimeOverAgo = 64,
}
