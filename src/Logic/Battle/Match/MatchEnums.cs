namespace K.Logic;

/// <summary>
/// How a match is played, for example against another player (Multi), as a replay, or as the preview of a card (PreviewSimulator).
/// </summary>
public enum enumPlayMode
{
    Test = 0,
    MultiWithAI = 1,
    Multi = 2,
    Replay = 3,
    Tutorial = 4,
    PreviewSimulator = 5,
    EditorReplay = 7,
    Training = 8,
    EditorTutorial = 9,
    Simulation = 10,
    CardTraining = 11,
    EditorCardTraining = 12,
    ArenaDraft = 13,
    ArenaSealed = 14,
    ArenaStandard = 15,
    ArenaSealedTrial = 16,
    Observe = 17,
    EditorReplayObserve = 18,
    LumenTV = 19,

    /// <summary>No match is set up.</summary>
    Max = 20,
}

public enum enumARMode
{
    NONE = 0,
    AOS = 1,
    IOS = 2,
}

/// <summary>Outcome of one goal of a card training.</summary>
public enum enumGoal
{
    None = 0,
    Fail = 1,
    Success = 2,
}

/// <summary>For experimental variants of the rules. There are none.</summary>
public enum enumPrototypeMode
{
    None = 0,
}
