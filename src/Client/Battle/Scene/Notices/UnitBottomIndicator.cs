/*
 * Attaches a pooled ground effect to an actor and stops it again, with one template and one key
 * for allies and another for enemies. The key ties the steps together: it selects the pool entry,
 * names the borrowed effect and is what the actor's effect controller is asked about. Attach and
 * detach must therefore get the same isAlly value for an actor.
 */
namespace RuneClash.Battle;

/// <summary>Marks Heralds with an effect on the ground.</summary>
public sealed class UnitBottomIndicator : Component
{
    private const string AllyKey = "hr_ally_bottom_fx@";
    private const string EnemyKey = "hr_enemy_bottom_fx@";

    private static UnitBottomIndicator? instance;

    public SceneObject? hr_ally_bottom_fx;
    public SceneObject? hr_enemy_bottom_fx;
    public bool isEnable = true;

    /// <summary>null outside a battle.</summary>
    public static UnitBottomIndicator? Instance => instance.OrNone();

    public bool IsEnabled => isEnable;

    /// <summary>Does nothing if the actor has the effect already.</summary>
    public void Attach_HrFx(UnitActor actor, bool isAlly)
    {
        SceneObject? template = isAlly ? hr_ally_bottom_fx : hr_enemy_bottom_fx;
        if (
            !isEnable
            || actor.EffectCtrl.Plays(KeyOf(isAlly))
            || !template.IsAlive()
            || GameObjectPool.Borrow(PoolType.Fx, KeyOf(isAlly), template, false)?.Get<FX>() is not { } fx
        )
            return;
        // The effect takes its key as name, the same text that Plays and Stop are given to
        // recognise it on the actor.
        fx.Name = KeyOf(isAlly);
        actor.EffectCtrl.AttachEffect(fx, actor, K.Vector3.zero);
    }

    public void Detach_HrFx(UnitActor actor, bool isAlly) => actor.EffectCtrl.Stop(KeyOf(isAlly));

    protected override void HookCreated()
    {
        instance = this;
        // Skips only the preloading. If isEnable is turned on later, Attach_HrFx can still borrow,
        // since it passes the template itself.
        if (!isEnable)
            return;
        Preload(hr_ally_bottom_fx, AllyKey);
        Preload(hr_enemy_bottom_fx, EnemyKey);
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static string KeyOf(bool isAlly) => isAlly ? AllyKey : EnemyKey;

    private static void Preload(SceneObject? template, string key)
    {
        if (template.IsAlive())
            GameObjectPool.Return(GameObjectPool.Borrow(PoolType.Fx, key, template, false));
    }
}
