namespace K.Logic;

// Removes units from the match.
public partial class UnitManager
{
    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Release() => gameMain_ = null!;

    /// <summary>
    /// Removes all units, and those that are still to be created. If <paramref name="isDestroyUnit"/> is true, the units are also
    /// destroyed, together with the <see cref="IUnitActor"/>s that show them on the screen.
    /// </summary>
    public void Reset(bool isDestroyUnit)
    {
        structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits = null;
        structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits = null;

        if (isDestroyUnit)
        {
            for (int i = 0, count = unitList.Count; i < count; i++)
                unitList[i].DestoryUnit(true);
            DestroyBodiesOffTheField();
        }

        unitList.Clear();
        deadCount = 0;
        ClearTeamLists();
        delayForUnitCreateList.Clear();
        queueForUnitCreate.Clear();
        destroyUnitList.Clear();
    }

    public void AddToUnitList(Unit unit) => unitList.Add(unit);

    /// <summary>Removes the unit at the end of the frame, unless it stays as a corpse.</summary>
    public void RemoveUnit(Unit unit)
    {
        if (!destroyUnitList.Contains(unit))
            destroyUnitList.Add(unit);
    }

    public void RemoveUnitImmediate(Unit unit)
    {
        if (unit.DestoryUnit(false))
            RemoveToUnitList(unit);
    }

    public void RemoveToUnitList(Unit unit)
    {
        CheckAndRemoveTransformByOtherUnitInfo(unit);
        unitList.Remove(unit);
    }

    public void LateUpdate_DestoryUnitList()
    {
        // The list can grow in this loop: destroying a unit that can transform itself also removes its other form.
        for (int i = 0; i < destroyUnitList.Count; i++)
            RemoveUnitImmediate(destroyUnitList[i]);
        destroyUnitList.Clear();
        gameMain_.RvoSimulator?.LateUpdateProcess();
    }
}
