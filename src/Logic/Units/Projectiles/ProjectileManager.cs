using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// All projectiles of a match in the order in which they were fired. Projectiles are removed only at the end of an update, so they can
/// start others and end while they move. The client derives a class that adds views. That class must not change anything that the
/// simulation reads.
/// </summary>
public class ProjectileManager
{
    /// <summary>Sets the start position of a new projectile, if it is not the usual one.</summary>
    public delegate void SetProjectileTargetPosDelegate(Projectile projectile);

    /// <summary>
    /// Number of ended projectiles that are kept before the oldest one is reused. The client may still show the range of a skill at the
    /// place of an ended projectile, so this place must not change at once.
    /// </summary>
    private const int RestingCount = 256;

    protected GameMain? gameMain_;

    [SameEverywhere]
    protected readonly List<Projectile> listProjectile = new(250);
    protected readonly List<Projectile> destroyProjectile = new(50);

    private readonly Queue<Projectile> restingProjectiles = new();
    private readonly Queue<ChainProjectile> restingChainProjectiles = new();
    private readonly Stack<ProjectileMoveBase>[] restingMovers = new Stack<ProjectileMoveBase>[(int)enumProjectileType.Max];

    /// <summary>The projectiles that are flying.</summary>
    public List<Projectile> ListProjectile => listProjectile;

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Release() => gameMain_ = null;

    public void Clear()
    {
        listProjectile.Clear();
        destroyProjectile.Clear();
    }

    public void Reset(bool levelReset)
    {
        for (int i = 0; levelReset && i < listProjectile.Count; i++)
            listProjectile[i].View?.UnLoadActor(true, true);
        listProjectile.Clear();
    }

    public virtual void AddProjectileLineRenderer(IProjectileLineRenderer lineRenderer) { }

    public virtual void RemoveProjectileLineRenderer(IProjectileLineRenderer lineRenderer) { }

    public virtual void OnUpdate(float deltaTime)
    {
        // Projectiles that are fired during this loop start to move in the next update.
        int count = listProjectile.Count;
        for (int i = 0; i < count; i++)
        {
            Projectile projectile = listProjectile[i];
            projectile.OnUpdate(i, deltaTime);
            projectile.UpdateTransformToActor();
        }

        count = destroyProjectile.Count;
        for (int i = 0; i < count; i++)
            RemoveImmediate(destroyProjectile[i]);
        destroyProjectile.Clear();
    }

    /// <summary>
    /// Creates the missing views after <see cref="GameSimulator.Play"/> has run the past frames of a battle without views. The client
    /// overrides it.
    /// </summary>
    public virtual void LoadAliveActors() { }

    public virtual void LoadProjectileActor(Projectile projectile) { }

    public void Add(Projectile projectile) => listProjectile.Add(projectile);

    /// <summary>Ends a projectile. It is removed at the end of the update.</summary>
    public void Remove(Projectile projectile)
    {
        if (destroyProjectile.Contains(projectile))
            return;
        projectile.View?.UnLoadActor(false, false);
        destroyProjectile.Add(projectile);
    }

    public void RemoveImmediate(Projectile projectile)
    {
        bool wasFlying = listProjectile.Remove(projectile);
        projectile.View?.UnLoadActor(true, false);
        if (wasFlying)
            Rest(projectile);
    }

    public T CreateProjectile<T>(
        Unit owner,
        Entity? target,
        Vector3 targetPos,
        SignalProjectile signal,
        SkillProperty? unitSkill,
        SetProjectileTargetPosDelegate? setTargetPos
    )
        where T : Projectile, new()
    {
        GameMain match = owner.GameMain_;
        T projectile = Take<T>();
        int entityId = match.NextEntityId;
        projectile.SetTarget(target);
        projectile.SetTargetPos(targetPos);
        projectile.Init(match, owner, entityId, signal, unitSkill);
        LoadProjectileActor(projectile);
        if (setTargetPos != null)
            setTargetPos(projectile);
        else
            SetProjectileTargetPos(owner, signal, projectile);
        projectile.InitProjMove();
        Add(projectile);
        return projectile;
    }

    public void SetProjectileTargetPos(Unit owner, SignalProjectile signal, Projectile projectile) =>
        projectile.InitPosition(signal.GetCreatePos(owner), GetLaunchRotation(owner));

    internal static Quaternion GetLaunchRotation(Unit owner) =>
        owner.UnitProp.IsRotateMuzzle() ? owner.MuzzleRotation : owner.LocalRotation;

    private T Take<T>()
        where T : Projectile, new()
    {
        if (typeof(T) == typeof(ChainProjectile) && restingChainProjectiles.Count > RestingCount)
            return (T)(Projectile)restingChainProjectiles.Dequeue();
        if (typeof(T) == typeof(Projectile) && restingProjectiles.Count > RestingCount)
            return (T)restingProjectiles.Dequeue();
        return new T();
    }

    private void Rest(Projectile projectile)
    {
        if (projectile.DetachMover() is { } mover)
            (restingMovers[(int)mover.projectileType] ??= new Stack<ProjectileMoveBase>()).Push(mover);
        if (projectile is ChainProjectile chain)
            restingChainProjectiles.Enqueue(chain);
        else if (projectile.GetType() == typeof(Projectile))
            restingProjectiles.Enqueue(projectile);
    }

    /// <summary>Returns an object that moves projectiles of that type, or null if the type has no movement.</summary>
    internal ProjectileMoveBase? TakeMover(enumProjectileType type)
    {
        if ((uint)type < (uint)restingMovers.Length && restingMovers[(int)type] is { Count: > 0 } resting)
            return resting.Pop();
        return type switch
        {
            enumProjectileType.FollowTarget => new ProjectileMoveFollowTarget(),
            enumProjectileType.FolllowPath => new ProjectileMoveFolllowPath(),
            enumProjectileType.Stay => new ProjectileMoveStay(),
            enumProjectileType.FollowTargetParabola => new ProjectileMoveFollowTargetParabola(),
            enumProjectileType.ToMeLinear => new ProjectileMoveToMeLinear(),
            enumProjectileType.ToMeParabola => new ProjectileMoveToMeParabola(),
            enumProjectileType.Dir => new ProjectileMoveDir(),
            enumProjectileType.ToMapPosLinear => new ProjectileMoveToMapPosLinear(),
            enumProjectileType.ToMapPosParabola => new ProjectileMoveToMapPosParabola(),
            enumProjectileType.TargetAngleLinear => new ProjectileMoveTargetAngleLinear(),
            enumProjectileType.TargetAngleParabola => new ProjectileMoveTargetAngleParabola(),
            enumProjectileType.MeAngleLinear => new ProjectileMoveMeAngleLinear(),
            enumProjectileType.MeAngleParabola => new ProjectileMoveMeAngleParabola(),
            enumProjectileType.TargetHitDirectly => new ProjectileMoveTargetHitDirectly(),
            _ => null,
        };
    }
}
