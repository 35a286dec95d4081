using System;

namespace K.Logic;

/// <summary>Decides who wins when the time is up. The fall of a main tower ends the match before that in both modes.</summary>
public enum enumGameMode
{
    None = 0,

    /// <summary>The player whose towers have the larger share of their hit points left.</summary>
    LIFE = 1,

    /// <summary>The player who has lost fewer towers.</summary>
    SCORE = 2,
}

public enum enumGameResult
{
    None = 0,
    Draw = 1,
    BlueWin = 2,
    RedWin = 3,
}

/// <summary>
/// Tells the view how the match has ended. <see cref="MainGuardian"/>: a main tower has fallen. <see cref="SubGuardian"/>: a player has won
/// in another way. <see cref="None"/>: a draw in which no main tower has fallen.
/// </summary>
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
