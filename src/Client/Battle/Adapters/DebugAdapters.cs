namespace K.Logic;

/// <summary>
/// Finds the units in the area of an ability. The base class does all of it. Its gizmo methods can be overridden here to draw the areas for
/// debugging.
/// </summary>
public sealed class CheckCollisionForGantry : CheckCollision;

public sealed class LogicDebugHelperForGantry : LogicDebugHelper;
