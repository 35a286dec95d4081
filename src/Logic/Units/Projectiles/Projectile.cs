using System;
using System.Globalization;

namespace K.Logic;

/// <summary>
/// Carries a skill to a target, to a position or to the units on its way. <see cref="ProjectileManager"/> uses the objects again, so don't
/// keep references to projectiles that have ended.
/// </summary>
public class Projectile : Entity
{
    public const float Gravity = 9.8f;

    protected Entity? target_;
    protected enumTeam allyTeam;
    protected SignalProjectile signal = null!;
    protected SkillProperty? unitSkill;

    private readonly Action onMoverRemove;
    private readonly Action onMoverArrived;
    private readonly ProjectileMoveBase.CheckConstantly onMoverCheck;
    private readonly Action removeSilently;

    private IProjectileActor? actor;
    private IProjectileActor? view;
    private Unit owner = null!;
    private Vector3 startPosition;
    private Vector3 targetPos;
    private Vector3 dir;
    private SkillProperty? destorySkillProp;

    [SameEverywhere]
    private float alivedTime;
    private float moveRangePerOneFrame;
    private ProjectileMoveBase? projMove;
    private float checkSkill_IntervalTime;
    private float checkINtervalTime;

    public Projectile()
    {
        onMoverRemove = EndFlight;
        onMoverArrived = OnArrived;
        onMoverCheck = CheckInFlight;
        removeSilently = Remove;
    }

    public Vector3 StartPos => startPosition;
    public float Speed => signal.moveSpeed;
    public bool HasActor => actor != null;
    public IProjectileActor? Actor => actor;
    internal IProjectileActor? View => view;
    public int OwnerEntityId => owner.EntityId;
    public float LifeTime => signal.maxLifeTime;
    public Vector3 Dir => dir;
    public Unit Owner => owner;
    public Entity? Target => target_;
    public Vector3 TargetPos => targetPos;
    public ProjectileMoveBase? Mover => projMove;

    public void SetTarget(Entity? target) => target_ = target;

    public void SetTargetPos(Vector3 position) => targetPos = position;

    public virtual void Init(GameMain gameMain, Unit owner, int projectileEntityId, SignalProjectile signal, SkillProperty? unitSkill)
    {
        SetGameMain(gameMain);
        actor = null;
        view = null;
        dir = Vector3.zero;
        alivedTime = 0f;
        checkSkill_IntervalTime = 0f;
        checkINtervalTime = 0f;

        this.owner = owner;
        allyTeam = owner.SkillCtrl.AllyTeamWhenUseSkill;
        EntityId = projectileEntityId;
        this.signal = signal;
        this.unitSkill = unitSkill;
        destorySkillProp = signal.destroySkillID >= 1 ? DB.Instance.FindSkillProperty(signal.destroySkillID) : null;
        moveRangePerOneFrame = signal.moveSpeed * GameConfig.Instance.DeltaTimePerOneFrame_HighFrame;
    }

    /// <summary>Creates the view: the object that shows the projectile on the screen.</summary>
    public void LoadActor<T>()
        where T : IProjectileActor, new()
    {
        if (!GameConfig.Instance.LoadActors)
            return;
        actor = new T();
        view = new WatchedProjectileActor(actor);
        view.LoadActor(this, signal);
    }

    public void InitPosition(Vector3 position, Quaternion rot)
    {
        startPosition = position;
        ActorTransform.Position_ = position;
        ActorTransform.LocalRotation_ = dir == Vector3.zero ? rot : Quaternion.LookRotation(dir, Vector3.up);
        view?.InitPosition(position, rot);
    }

    /// <summary>Starts the flight that the signal asks for.</summary>
    public void InitProjMove()
    {
        FlyStart();
        projMove = GameMain_.ProjectileManager_.TakeMover(signal.projectileType);
        if (projMove == null)
            return;

        if (signal.projectileType is enumProjectileType.ToMeLinear or enumProjectileType.ToMeParabola)
            StartAwayFromOwner();
        projMove.OnInit(
            new ProjectileLaunch
            {
                Owner = owner,
                Signal = signal,
                Target = target_,
                Start = signal.projectileType == enumProjectileType.Stay ? owner.Position : startPosition,
                Dest = targetPos,
                Tolerance = moveRangePerOneFrame,
            }
        );

        bool hitsAtOnce = signal.projectileType == enumProjectileType.TargetHitDirectly;
        projMove.OnRemove = hitsAtOnce ? removeSilently : onMoverRemove;
        projMove.OnArrived = onMoverArrived;
        projMove.OnCheckConstantry = hitsAtOnce ? null : onMoverCheck;
    }

    /// <summary>Projectiles that fly to their owner start at a fixed position of the map. For the Blue team it is mirrored.</summary>
    private void StartAwayFromOwner()
    {
        target_ = owner;
        targetPos = owner.Position;
        Vector3 from = DB.Instance.ConfigData.GetFireOffest(signal.fireNodeName);
        if (owner.Team == enumTeam.Blue)
            from = new Vector3(-from.x, from.y, -from.z);
        dir = Vector3.Normalize(from - owner.Position);
        InitPosition(from, Quaternion.LookRotation(dir));
    }

    public void FlyStart() => view?.FlyStart();

    public void FlyEnd() => view?.FlyEnd();

    public void OnHitEffect()
    {
        view?.HitSound();
        view?.HitEffect();
    }

    public override void UpdateTransformToActor() => view?.UpdateTransformToActor();

    public void OnUpdate(int index, float deltaTime)
    {
        if (projMove == null || view?.IsStopUpdateLogic_ForDebugging() == true)
            return;
        projMove.OnMove(index, alivedTime);
        SetTransformImmediatly();
        alivedTime += deltaTime;
    }

    public void SetTransformImmediatly()
    {
        if (projMove == null)
            return;
        ActorTransform.Position_ = projMove.position;
        ActorTransform.LocalRotation_ = projMove.localRotation;
        dir = projMove.dir;
    }

    private void EndFlight()
    {
        OnHitEffect();
        FlyEnd();
        Remove();
    }

    private void CheckInFlight(float deltaTime, bool checkSkill, bool hitArrive, bool reflect)
    {
        if (checkSkill && CheckSkill(deltaTime) && hitArrive)
            OnArrived();
        if (reflect && CheckTargetRange(deltaTime, target_ as Unit))
            OnReflect();
    }

    /// <summary>Applies the skill to units in reach, but only once per interval. Returns true if it affected a unit.</summary>
    public bool CheckSkill(float deltaTime)
    {
        checkSkill_IntervalTime -= deltaTime;
        if (checkSkill_IntervalTime > 0f)
            return false;
        checkSkill_IntervalTime = signal.hitIntervalTime > 0f ? signal.hitIntervalTime : SkillRadius / signal.moveSpeed;
        return unitSkill != null && UseSkill(unitSkill, this, OnceOnlyGuard) > 0;
    }

    /// <summary>
    /// Whether the projectile is near enough to its target to bounce off. Checks this only once per interval, and returns false in between.
    /// </summary>
    public bool CheckTargetRange(float deltaTime, Unit? target)
    {
        checkINtervalTime -= deltaTime;
        if (checkINtervalTime > 0f)
            return false;

        float reach = signal.reflectRadius > 0f ? signal.reflectRadius : SkillRadius;
        checkINtervalTime = signal.hitIntervalTime > 0f ? signal.hitIntervalTime : reach / signal.moveSpeed;
        if (target != null)
            reach += target.Radius;
        float distance = Vector3.Magnitude((target?.Position ?? targetPos) - Position);
        // Compares the distance with the square of the reach. Don't correct it, because that would change the battles.
        if (distance > reach * reach)
            return false;
        checkINtervalTime = reach / signal.moveSpeed;
        return true;
    }

    private float SkillRadius => unitSkill?.MinRadius() ?? 0f;

    /// <summary>
    /// Lets the projectile bounce off: mirrors the z coordinates of its start and its destination at the current position.
    /// </summary>
    public void OnReflect()
    {
        if (projMove == null)
            return;
        projMove.isTarget = false;

        Vector3 here = Position;
        Vector3 start = projMove.startPosition;
        Vector3 flown = new(here.x - start.x, 0f - start.y, here.z - start.z);
        Vector3 back = Vector3.Reflect(Vector3.Normalize(flown), Vector3.right);
        float length = Vector3.Magnitude(flown);
        projMove.startPosition = new Vector3(here.x + length * back.x, start.y, here.z + length * back.z);

        Vector3 dest = projMove.destPosition;
        Vector3 ahead = new(dest.x - here.x, dest.y, dest.z - here.z);
        Vector3 away = Vector3.Reflect(Vector3.Normalize(ahead), Vector3.forward);
        length = Vector3.Magnitude(ahead);
        projMove.destPosition = new Vector3(here.x + length * away.x, dest.y, here.z + length * away.z);
    }

    public void OnArrived()
    {
        SetTransformImmediatly();
        FlyEnd();
        OnHitToTarget();
        OnHitEffect();
        Remove();
    }

    /// <summary>Applies the skill to the target, except for projectiles that can hit units on their way.</summary>
    public virtual void OnHitToTarget()
    {
        if (unitSkill != null && !UtilExtension.isConstantlyCheck(signal.hitType))
            UseSkill(unitSkill, target_, null);
    }

    /// <summary>Ends the projectile. Its last skill (destroySkillID) is used only once, even if this is called again.</summary>
    public void Remove()
    {
        if (destorySkillProp is { } lastSkill)
        {
            destorySkillProp = null;
            UseSkill(lastSkill, this, OnceOnlyGuard);
        }
        GameMain_?.ProjectileManager_.Remove(this);
    }

    private Entity? OnceOnlyGuard => UtilExtension.isDuplicateCheck(signal.hitType) ? this : null;

    private int UseSkill(SkillProperty skill, Entity? target, Entity? checkDuplicateEntity) =>
        owner.SkillCtrl.UseSkill_Internal(skill, target, dir, allyTeam, ActorTransform, -1, true, checkDuplicateEntity);

    /// <summary>Takes the movement object out of the projectile, so that another projectile can use it.</summary>
    internal ProjectileMoveBase? DetachMover()
    {
        ProjectileMoveBase? mover = projMove;
        projMove = null;
        return mover;
    }

    public string GetDebugString() =>
        string.Format(
            CultureInfo.InvariantCulture,
            "OwnerEid={0}, skillId={1}, moveRangePerOneFrame={2}, Pos={3}, rot={4}, Speed={5}, targetEid={6}, signalOffset={7}",
            OwnerEntityId,
            unitSkill?.SKILL_ID ?? -1,
            moveRangePerOneFrame,
            ActorTransform.Position_,
            ActorTransform.LocalRotation_,
            Speed,
            target_?.EntityId ?? -1,
            signal.offset
        );
}
