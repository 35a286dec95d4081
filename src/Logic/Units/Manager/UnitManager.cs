using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Owns every unit of a match in one ordered list. The order decides who is updated, told and found first, so
/// it may only change by creation, removal and switching. A host subclass adds views and must not touch what
/// the simulation reads.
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

    /// <summary>Told about each death.</summary>
    public UnitDelegate? onDieUnitDelegate;

    /// <summary>Told when a unit's death animation has ended.</summary>
    public UnitDelegate? onDieAniEndUnitDelegate;

    /// <summary>Nodes were taken, marked or blocked: whoever walks over them looks for another way.</summary>
    public NodesTakenDelegate? structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits;

    /// <summary>Nodes were freed: whoever is near may find a shorter way.</summary>
    public NodesFreedDelegate? structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits;

    /// <summary>Every living unit and every corpse that stays, in creation order.</summary>
    public List<Unit> UnitList => unitList;
}
