namespace K.Logic;

/// <summary>The kinds of signals. A signal is something that happens at one frame of a unit's action.</summary>
public enum enumAnimationSignal
{
    None = 0,
    Skill = 1,
    Effect = 2,
    Sound = 3,
    Camera = 4,
    Projectile = 5,
    Material = 6,
    Custom = 7,
    LineRenderer = 9,
    ActionTimeControl = 10,
    Max = 11,
}

/// <summary>What a <see cref="SignalCustom"/> does.</summary>
public enum enumSignalCustomType
{
    None = 0,
    MaterialColor = 1,
    MaterialCutout = 4,
    CharacterHide = 5,
    ShadowHide = 6,
    MoveToTarget = 7,
    MoveToForward = 8,
    TerrainFootEffect_Left = 9,
    TerrainFootEffect_Right = 10,
    TerrainFootEffect_Center = 11,
    AdditiveSignalTrack = 12,
    JumpToTarget = 13,
    JumpToForward = 14,
    CharacterVisible = 15,
    ShadowVisible = 16,
}

/// <summary>
/// Tells which <see cref="SignalController"/> of a unit fired a signal: the one of its action (Unit), of a track that any unit can play
/// (Common), of the track that shows the state of its charged skill (ChargeSkill), or of another track that runs at the same time as the
/// action (Additive).
/// </summary>
public enum enumSignalControllerType
{
    Unit = 1,
    Common = 2,
    ChargeSkill = 3,
    Additive = 4,
}
