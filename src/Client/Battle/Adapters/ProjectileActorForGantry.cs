/*
 * Stands between a projectile of the rules and the pooled object that draws it. LoadActor borrows
 * the object, prepares its ProjectileActor and keeps it; later calls from the rules are passed on
 * to that component. While no actor is set, those calls do nothing, so the rules can go on without
 * a picture.
 */
namespace RuneClash.Battle;

/// <summary>Connects a projectile of the rules with the <see cref="ProjectileActor"/> that shows it.</summary>
public sealed class ProjectileActorForGantry : IProjectileActor
{
    private ProjectileActor? actor;

    private ProjectileActor? View => actor.OrNone();

    public IProjectileActor LoadActor(Projectile projectile, SignalProjectile signal)
    {
        // Cleared first, so that an early return below can't leave calls going to the actor of a
        // previous load.
        actor = null;
        try
        {
            if (signal is not SignalProjectileForGantry seen)
                return this;
            if (GameObjectPool.Borrow(PoolType.Projectile, seen.PrefabPath, false) is not { } borrowed)
            {
                Debug.LogErrorFormat("[E] projectile obj is null. path = {0}", seen.PrefabPath);
                return this;
            }
            // A pooled object may already carry the component from earlier use, so one is added
            // only if it is missing.
            actor = borrowed.Get<ProjectileActor>() ?? borrowed.Add<ProjectileActor>();
            borrowed.Transform.SetParent(GameObjectPool.ProjectileRoot, keepPlace: false);
            actor.Init(projectile, seen);
            projectile.ActorTransform.InitTransform(projectile);
            borrowed.SetActive(true);
            UpdateTransformToActor();
        }
        catch (Exception e)
        {
            // The exception ends here, so a broken picture doesn't interrupt the rules that asked
            // for it.
            Debug.LogErrorFormat("[E] projectile LoadActor exception. {0}", e);
        }
        return this;
    }

    public void UnLoadActor(bool returnObjPool, bool levelReset) => View?.UnLoadActor(returnObjPool, false);

    public void InitPosition(K.Vector3 position, K.Quaternion rot) => View?.LeaveFrom(position.ToVector3_Gantry());

    public void FlyStart() => View?.FlyStart();

    public void FlyEnd() => View?.FlyEnd();

    public void HitSound() => View?.HitSound();

    public void HitEffect() => View?.HitEffect();

    public void UpdateTransformToActor() => View?.UpdateTransformToActor();

    public bool IsStopUpdateLogic_ForDebugging() => false;

    public void DestoryProjectile(bool isLevelReset) => View?.DestoryProjectile();
}
