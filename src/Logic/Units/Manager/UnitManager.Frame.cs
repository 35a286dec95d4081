namespace K.Logic;

// Updates all units in each frame of the battle.
public partial class UnitManager
{
    /// <summary>
    /// First part of a frame: creates the units that are due, calculates how the units move around each other, then updates each unit in
    /// list order.
    /// </summary>
    public void OnUpdate_HighFrame(float deltaTime)
    {
        DelayedCreateUnits(deltaTime);
        CreateUnitWithQueue();
        gameMain_.SpawnArea_?.OnUpdate(deltaTime);

        for (int i = 0, count = unitList.Count; i < count; i++)
            unitList[i].ApplyVelocity();
        gameMain_.RvoSimulator?.doStep();
        for (int i = 0, count = unitList.Count; i < count; i++)
            unitList[i].OnUpdate_HighFrame(deltaTime);
    }

    /// <summary>Second part of a frame: moves and transforms units, applies damage and removes units.</summary>
    public void OnLateUpdate(float deltaTime)
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
            unitList[i].OnLateUpdate(deltaTime);
        LateUpdateTransformByOtherUnit(deltaTime);
        LateUpdate_DestoryUnitList();
    }

    /// <summary>Calls <see cref="Unit.RotateStop"/> for all units when the battle is over.</summary>
    public void OnEndUnit()
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
            unitList[i].RotateStop();
    }

    public void DelayedCreateUnits(float deltaTime)
    {
        if (delayForUnitCreateList.Count == 0)
            return;

        for (int i = 0, count = delayForUnitCreateList.Count; i < count; i++)
        {
            UnitDelayCreator creator = delayForUnitCreateList[i];
            creator.DelayTimeSec -= deltaTime;
            if (creator.DelayTimeSec <= 0f)
                CreateUnit_Internal(creator.createParam);
        }

        delayForUnitCreateList.RemoveAll(static creator => creator.DelayTimeSec <= 0f);
    }

    public void CreateUnitWithQueue()
    {
        // Units that are queued meanwhile are created in the next frame.
        for (int left = queueForUnitCreate.Count; left > 0; left--)
            CreateUnit_Internal(queueForUnitCreate.Dequeue());
    }
}
