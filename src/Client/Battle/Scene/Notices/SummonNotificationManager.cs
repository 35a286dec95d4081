/*
 * Puts a countdown from the UI pool at the place of a card whose SUMMON_TIME is above zero.
 * Creation registers the timer template with the pool and remembers the path it got there;
 * OnSummon then filters the cards and passes the seconds and the converted position to
 * ShowSummonTimer, which borrows a timer and starts it. Showing needs a running SceneGame with its
 * UI, and without one the call does nothing.
 */
namespace RuneClash.Battle;

/// <summary>For cards whose units appear only after some time: shows a timer at the place where the card was played.</summary>
public sealed class SummonNotificationManager : Component
{
    private static SummonNotificationManager? instance_;

    public SummonTimer? summonTimer;
    public Color allyColor = Color.White;
    public Color enemyColor = Color.White;

    /// <summary>
    /// Holds this start value only until Preload_SummonTimer replaces it with the path under which
    /// the pool registered the template. Borrowing has to use that same path to find the registered
    /// timers.
    /// </summary>
    private string summonTimerUniqueKey = "summonTimer@";

    /// <summary>null outside a battle.</summary>
    public static SummonNotificationManager? Instance => instance_.OrNone();

    public void Preload() => Preload_SummonTimer();

    public void Preload_SummonTimer()
    {
        if (!summonTimer.IsAlive())
        {
            Debug.LogError("[E] SummonNotificationManager.Preload_SummonTimer summonTimer is null");
            return;
        }
        if (GameObjectPool.Push(PoolType.UI, summonTimer.Obj, false) is not { } pooled)
            return;
        summonTimerUniqueKey = pooled.originPath;
        GameObjectPool.Return(pooled.gameObject);
    }

    public void OnSummon(UnitCardData? data, K.Vector3 summonPos, bool isAlly)
    {
        // A missing card, a card without properties and a SUMMON_TIME of 0 all fail this pattern,
        // so no timer appears.
        if (data?.CardProp is { SUMMON_TIME: > 0 and var seconds })
            ShowSummonTimer(seconds, isAlly, summonPos.ToVector3_Gantry());
    }

    public void ShowSummonTimer(float timeSec, bool isAlly, Vec3 summonWorldPos)
    {
        if (
            !summonTimer.IsAlive()
            || SceneGame.Instance is not { inGameUI: { } screen } scene
            || GameObjectPool.Borrow(PoolType.UI, summonTimerUniqueKey, summonTimer.Obj, false)?.Get<SummonTimer>() is not { } timer
        )
            return;
        timer.SetCameras(scene.mainCamera, scene.mainUICamera);
        timer.Show(timeSec, screen.CachedTM, false, isAlly ? allyColor : enemyColor, summonWorldPos);
    }

    protected override void HookCreated()
    {
        instance_ = this;
        if (summonTimer.IsAlive())
            Preload_SummonTimer();
    }

    protected override void HookDestroyed()
    {
        if (instance_ == this)
            instance_ = null;
    }
}
