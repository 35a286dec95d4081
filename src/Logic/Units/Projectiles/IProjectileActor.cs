namespace K.Logic;

/// <summary>The view of a projectile, which shows it on the screen.</summary>
public interface IProjectileActor
{
    IProjectileActor LoadActor(Projectile projectile, SignalProjectile signal);
    void UnLoadActor(bool returnObjPool, bool levelReset);
    void InitPosition(Vector3 position, Quaternion rot);
    void FlyStart();
    void FlyEnd();
    void HitSound();
    void HitEffect();
    void UpdateTransformToActor();

    /// <summary>Returns true to stop the projectile while debugging.</summary>
    bool IsStopUpdateLogic_ForDebugging();
}

/// <summary>A line from the start of a shot to the projectile's current position.</summary>
public interface IProjectileLineRenderer
{
    void OnUpdate(float deltaTime);
}
