using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Creates, updates, finds and removes the units of a match. The order of their list decides which unit is updated, notified and found
/// first, so only creation, removal and <see cref="SwitchUnit"/> may change it. The client derives a class that adds views. That class must
/// not change anything that the simulation reads.
/// </summary>
public partial class UnitManager
{
    public delegate void UnitDelegate(Unit unit);

    public delegate void CallbackUnit(Unit unit);

    public delegate bool EqualUnitCompare(Unit unit);

    public delegate void NodesTakenDelegate(List<PathNode> _structureUseNodes, List<PathNode>? narrowNodesToCheck);

    public delegate void NodesFreedDelegate(List<PathNode> _structureUseNodes);

    protected GameMain gameMain_ = null!;

    [SameEverywhere]
    protected readonly List<Unit> unitList = new(250);
    private readonly List<Unit> destroyUnitList = new(50);
    private readonly List<UnitDelayCreator> delayForUnitCreateList = new(30);
    private readonly Queue<UnitCreateParam> queueForUnitCreate = new(30);

    [SameEverywhere]
    private int deadCount;

    public UnitDelegate? onDieUnitDelegate;

    public UnitDelegate? onDieAniEndUnitDelegate;

    /// <summary>
    /// Raised when units or abilities have taken squares of the walking grid (<see cref="PathNode"/>). Walking units whose path is blocked
    /// now search a new one.
    /// </summary>
    public NodesTakenDelegate? structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits;

    /// <summary>
    /// Raised when squares of the walking grid are about to become free because a unit has died or an ability has ended. Walking units near
    /// them search a new path, which may be shorter.
    /// </summary>
    public NodesFreedDelegate? structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits;

    /// <summary>
    /// The units on the field, in the order of creation. Dead units stay in the list until they are removed. A transformed unit has the
    /// place of its original.
    /// </summary>
    public List<Unit> UnitList => unitList;
}
