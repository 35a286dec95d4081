/*
 * Places a pooled ground effect at a summon position and keeps it there for the delay plus a short
 * rest. When created, the component borrows and returns spares for each template and records their
 * pool keys in one list, allies first and enemies after them. ShowTimer picks a template by the
 * length of the delay and finds its key by position in that list, so the arrays must keep their
 * lengths after creation.
 */
namespace RuneClash.Battle;

/// <summary>
/// Shows an effect on the ground where units are about to appear. Each side can have its own templates for short, medium and long delays.
/// </summary>
public sealed class UnitSummonTimerManager : Component
{
    private const int Spares = 3;
    private const float Height = 0.1f;

    /// <summary>Seconds for which the effect stays after the units have appeared.</summary>
    private const float Rest = 1;

    private static UnitSummonTimerManager? instance;

    public SceneObject?[] summonfx_ally = [];
    public SceneObject?[] summonfx_enemy = [];
    public bool enable_summonfx = true;

    private readonly List<string> poolObjectKeys = [];

    /// <summary>null outside a battle.</summary>
    public static UnitSummonTimerManager? Instance => instance.OrNone();

    public void ShowTimer(bool isBottomUser, float summonDelay, float x, float z, float scale)
    {
        if (!enable_summonfx || MainSystem.GameMain.Simulator_.DoingSkipAhead)
            return;
        // Both limits belong to the shorter class: a delay of 1 gives 0, 1.5 gives 1 and 1.6 gives
        // 2.
        int index =
            summonDelay <= 1 ? 0
            : summonDelay <= 1.5f ? 1
            : 2;
        SceneObject?[] templates = isBottomUser ? summonfx_ally : summonfx_enemy;
        // Enemy keys follow all the ally keys. With three ally templates, an enemy delay of 1.2
        // has index 1 and so key 3 + 1 = 4.
        int key = isBottomUser ? index : summonfx_ally.Length + index;
        if (
            index >= templates.Length
            || key >= poolObjectKeys.Count
            || GameObjectPool.Borrow(PoolType.Fx, poolObjectKeys[key], templates[index], false) is not { } shown
        )
            return;
        if (shown.Get<FX>() is { } fx)
        {
            fx.Init(1, scale, 1, scale, null);
            fx.isUsedPool = true;
            // A delay of 1.5 keeps the effect for 2.5 seconds. Objects without FX get the same
            // time from the pool's timer below.
            fx.lifeTime = summonDelay + Rest;
        }
        else
        {
            GameObjectPool.RegistAutoReturn(summonDelay + Rest, shown);
        }
        shown.Transform.Position = new Vec3(x, Height, z);
        shown.SetActive(true);
    }

    protected override void HookCreated()
    {
        instance = this;
        poolObjectKeys.Clear();
        if (!enable_summonfx)
            return;
        Preload(summonfx_ally, "summonfx_ally@_");
        Preload(summonfx_enemy, "summonfx_enemy@_");
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private void Preload(SceneObject?[] templates, string keyStart)
    {
        for (int i = 0; i < templates.Length; i++)
        {
            string key = keyStart + i;
            // Added even when the template is missing, because ShowTimer counts positions. Leaving
            // one out would shift all later keys to the wrong template.
            poolObjectKeys.Add(key);
            if (!templates[i].IsAlive())
                continue;
            SceneObject?[] spares = new SceneObject?[Spares];
            for (int j = 0; j < Spares; j++)
                spares[j] = GameObjectPool.Borrow(PoolType.Fx, key, templates[i], false);
            foreach (SceneObject? spare in spares)
                GameObjectPool.Return(spare);
        }
    }
}
