namespace K.Logic;

/// <summary>Adds nothing, because the client doesn't draw the tested areas.</summary>
public sealed class CheckCollisionForGantry : CheckCollision;

public sealed class LogicDebugHelperForGantry : LogicDebugHelper;
