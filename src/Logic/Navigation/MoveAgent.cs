namespace K.Logic;

/// <summary>
/// Moves one unit. <see cref="PathFinder"/> gives the direction, and <see cref="RvoAgent"/> avoids collisions with other units.
/// </summary>
public sealed class MoveAgent
{
    private PathFinder? finder;

    [SameEverywhere]
    private RvoAgent? avoider;
    private Unit walker = null!;

    /// <summary>Finds the unit's paths. null if the unit can't move, and after <see cref="Destroy"/>.</summary>
    public PathFinder? pathfinder => finder;

    /// <summary>
    /// The unit's part in the collision avoidance. null for units that don't collide, such as spells, and after <see cref="Destroy"/>.
    /// </summary>
    public RvoAgent? rvoAgent => avoider;

    public void Init(Unit unit)
    {
        walker = unit;
        if (unit.canMoveUnit)
        {
            finder ??= new PathFinder();
            finder.Init(unit);
        }
        if (unit.Radius > 0f && unit.UnitProp.OVERLAP_RADIUS > 0f)
        {
            avoider ??= new RvoAgent();
            avoider.Init(unit);
            avoider.StopMove();
        }
    }

    public void Destroy()
    {
        avoider?.Destroy();
        avoider = null;
        finder?.CancelSearchPath();
        finder = null;
    }

    public void StartMove()
    {
        avoider?.StartMove();
        avoider?.OnStartMove_RVOSettings();
    }

    public void StopMove()
    {
        avoider?.StopMove();
        avoider?.OnStopMove_RVOSettings();
    }

    public void SetEnable(bool enable) => avoider?.SetEnable(enable);

    public void MoveToPos(Vector3 pos, bool checkWalkable) => avoider?.SetPosition(pos, checkWalkable);

    public void OnUpdate(float deltaTime) => avoider?.OnUpdate(deltaTime);

    public float GetRadius() => avoider?.Radius ?? 0f;

    public void OnWalkSpeedChanged() => avoider?.OnWalkSpeedChanged();

    public void SetBlockRVOLayerByTeam(enumTeam blockTeam) => avoider?.SetBlockRVOLayerByTeam(blockTeam);

    public void ApplyVelocity()
    {
        if (walker.canMoveUnit)
            avoider?.ApplyVelocity();
    }

    public void RePathFinding(bool clearFailedPath) => finder?.RePathFinding(clearFailedPath);

    public void ResetPathFinding() => finder?.Reset();

    /// <summary>
    /// Tells the collision avoidance in which direction the unit wants to move: to the next point of its path, or in a random direction
    /// while a CONFUSE ability is active. Without a path the last direction is kept.
    /// </summary>
    public void OnUpdate_Destination()
    {
        if (finder == null || avoider == null)
            return;
        if (!walker.IsMovingState)
        {
            avoider.StopMove();
            return;
        }

        BuffState? confusion = walker.BuffCtrl.GetActiveFirstBuff(enumAbility.CONFUSE);
        if (confusion != null)
            avoider.MoveToDirection(new Vector3(confusion.Value1, 0f, confusion.Value2));
        else if (finder.NextMovePosition(out Vector3 direction))
            avoider.MoveToDirection(direction);
    }
}
