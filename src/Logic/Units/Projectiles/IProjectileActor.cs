namespace K.Logic;

/// <summary>What the player sees of a projectile.</summary>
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

    /// <summary>True holds the projectile still; only for looking at it while debugging.</summary>
    bool IsStopUpdateLogic_ForDebugging();
}

/// <summary>A line drawn between a projectile and its target.</summary>
public interface IProjectileLineRenderer
{
    void OnUpdate(float deltaTime);
}
