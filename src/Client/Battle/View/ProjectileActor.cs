/*
 * Gives a projectile's view its calls from Init through flight and hit to unloading, all with
 * empty bodies, so calling them in any order or twice changes nothing.
 */
using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Shows one projectile of the battle.</summary>
public sealed class ProjectileActor : Component
{
    public SoundController soundCtrl { get; private set; } = null!;

    /// <summary>
    /// Reads the component's Transform on each access; no copy is stored.
    /// </summary>
    public Transform cachedTM => Transform;

    public void Init(Projectile projectile, SignalProjectile signal)
    {
    }

    public void FlyStart()
    {
    }

    public void FlyEnd()
    {
    }

    public void HitSound()
    {
    }

    public void HitEffect()
    {
    }

    public void UpdateTransformToActor()
    {
    }

    /// <summary>May come twice for one projectile.</summary>
    public void UnLoadActor(bool returnObjPool, bool levelReset)
    {
    }

    public void DestoryProjectile()
    {
    }
}
