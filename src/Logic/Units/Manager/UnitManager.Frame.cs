namespace K.Logic;

public partial class UnitManager
{
    /// <summary>One step of the match: who arrives, then the crowd, then every unit in list order.</summary>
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

    /// <summary>The end of the step: damage, ends of transformations, removals.</summary>
    public void OnLateUpdate(float deltaTime)
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
            unitList[i].OnLateUpdate(deltaTime);
        LateUpdateTransformByOtherUnit(deltaTime);
        LateUpdate_DestoryUnitList();
    }

    /// <summary>The battle is over.</summary>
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
        // What a new unit summons at once waits for the next step.
        for (int left = queueForUnitCreate.Count; left > 0; left--)
            CreateUnit_Internal(queueForUnitCreate.Dequeue());
    }
}
