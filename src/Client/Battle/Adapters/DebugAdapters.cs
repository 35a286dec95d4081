namespace K.Logic;

/// <summary>Finds the units in the area of an ability. Doesn't override the methods that draw such areas for debugging.</summary>
public sealed class CheckCollisionForGantry : CheckCollision;

public sealed class LogicDebugHelperForGantry : LogicDebugHelper;
