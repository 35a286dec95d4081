namespace K.Logic;

/// <summary>Players see no shapes of collisions.</summary>
public sealed class CheckCollisionForGantry : CheckCollision;

public sealed class LogicDebugHelperForGantry : LogicDebugHelper;
