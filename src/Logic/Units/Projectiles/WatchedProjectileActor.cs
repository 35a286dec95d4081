namespace K.Logic;

/// <summary>
/// Passes calls on to the view, the object that shows a projectile on the screen. Exceptions of the view are logged, so that they don't
/// disturb the battle.
/// </summary>
internal sealed class WatchedProjectileActor(IProjectileActor view) : IProjectileActor
{
    public IProjectileActor LoadActor(Projectile projectile, SignalProjectile signal)
    {
        Watchers.Tell(() => view.LoadActor(projectile, signal));
        return this;
    }

    public bool IsStopUpdateLogic_ForDebugging() => view.IsStopUpdateLogic_ForDebugging();

    public void UnLoadActor(bool returnObjPool, bool levelReset) =>
        Watchers.Tell(
            static (actor, returnObjPool, levelReset) => actor.UnLoadActor(returnObjPool, levelReset),
            view,
            returnObjPool,
            levelReset
        );

    public void InitPosition(Vector3 position, Quaternion rot) =>
        Watchers.Tell(static (actor, position, rot) => actor.InitPosition(position, rot), view, position, rot);

    public void FlyStart() => Watchers.Tell(static actor => actor.FlyStart(), view);

    public void FlyEnd() => Watchers.Tell(static actor => actor.FlyEnd(), view);

    public void HitSound() => Watchers.Tell(static actor => actor.HitSound(), view);

    public void HitEffect() => Watchers.Tell(static actor => actor.HitEffect(), view);

    public void UpdateTransformToActor() => Watchers.Tell(static actor => actor.UpdateTransformToActor(), view);
}
