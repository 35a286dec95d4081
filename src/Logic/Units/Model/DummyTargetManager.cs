using System.Collections.Generic;

namespace K.Logic;

/// <summary>The match's supply of ground targets.</summary>
public sealed class DummyTargetManager
{
    private readonly Stack<DummyTarget> dummyEntity = new();
    private GameMain match = null!;

    public void Initialize(GameMain gameMain) => match = gameMain;

    public void Reset() => dummyEntity.Clear();

    public void Release() => match = null!;

    /// <summary>Takes a dummy for a skill that is really used.</summary>
    public Entity PopDummy(Vector3 pos)
    {
        dummyEntity.TryPop(out DummyTarget? dummy);
        return InitDummyForUse(dummy, pos);
    }

    /// <summary>Borrows a dummy for a mere question; it stays in the supply.</summary>
    public Entity PeekDummy(Vector3 pos)
    {
        dummyEntity.TryPeek(out DummyTarget? dummy);
        return InitDummyForUse(dummy, pos);
    }

    public Entity InitDummyForUse(DummyTarget? dummy, Vector3 pos)
    {
        if (dummy == null)
        {
            dummy = new DummyTarget();
            dummy.Init(match.NextDummyId);
            dummy.SetGameMain(match);
        }

        dummy.SetPosition(pos);
        return dummy;
    }

    public void PushDummy(DummyTarget dummy) => dummyEntity.Push(dummy);
}
