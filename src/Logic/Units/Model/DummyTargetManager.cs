using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Creates ground targets: points on the ground at which skills are aimed. They are meant to be used again, but nothing calls
/// <see cref="PushDummy"/> at present, so the pool is always empty.
/// </summary>
public sealed class DummyTargetManager
{
    private readonly Stack<DummyTarget> dummyEntity = new();
    private GameMain match = null!;

    public void Initialize(GameMain gameMain) => match = gameMain;

    public void Reset() => dummyEntity.Clear();

    public void Release() => match = null!;

    /// <summary>Returns a ground target for a skill that is used: one from the pool, or else a new one.</summary>
    public Entity PopDummy(Vector3 pos)
    {
        dummyEntity.TryPop(out DummyTarget? dummy);
        return InitDummyForUse(dummy, pos);
    }

    /// <summary>Like <see cref="PopDummy"/>, but a target from the pool stays in it. For queries whether a skill could be used.</summary>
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
