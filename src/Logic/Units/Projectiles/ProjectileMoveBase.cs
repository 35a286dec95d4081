using System;

namespace K.Logic;

/// <summary>The start values for the movement of one projectile.</summary>
public readonly struct ProjectileLaunch
{
    public required Unit Owner { get; init; }
    public required SignalProjectile Signal { get; init; }
    public Entity? Target { get; init; }
    public Vector3 Start { get; init; }
    public Vector3 Dest { get; init; }

    /// <summary>
    /// Distance from the destination at which a projectile has arrived. Not all projectiles use it, and
    /// <see cref="ProjectileParabolaBase"/> calculates another value in each step.
    /// </summary>
    public float Tolerance { get; init; }
}

/// <summary>
/// Moves one projectile. Most subclasses calculate its position from the time since the start and not from the last position, so that
/// rounding errors don't add up. Objects are reused, so a subclass with own fields must override <see cref="OnInit"/> and set all of them
/// there.
/// </summary>
public abstract class ProjectileMoveBase
{
    public delegate void CheckConstantly(float deltaTime, bool checkSkill, bool hitArrive, bool reflect);

    public int index;
    public enumProjectileType projectileType = enumProjectileType.Stay;
    public Vector3 startPosition;
    public Vector3 destPosition;
    public Vector3 dir;
    public Vector3 position;
    public Quaternion localRotation = Quaternion.identity;
    public float speed;
    public float maxLifeTime;
    public float moveRangePerOnFrame;
    public float aliveTime;
    public Action? OnRemove;
    public Action? OnArrived;
    public CheckConstantly? OnCheckConstantry;
    public bool isRotate;
    public bool isTarget = true;
    public bool isReflect;
    public enumProjectileHitType hitType;

    public virtual void OnInit(in ProjectileLaunch launch)
    {
        SignalProjectile signal = launch.Signal;
        index = 0;
        projectileType = signal.projectileType;
        startPosition = launch.Start;
        destPosition = launch.Dest;
        dir = launch.Owner.ActorTransform.Forward;
        position = startPosition;
        localRotation = Quaternion.identity;
        speed = signal.moveSpeed;
        maxLifeTime = signal.maxLifeTime;
        moveRangePerOnFrame = launch.Tolerance;
        aliveTime = 0f;
        isRotate = signal.isRotate;
        isTarget = signal.isTarget;
        isReflect = signal.isReflect;
        hitType = signal.hitType;
    }

    public virtual void OnMove(int _index, float _setTime) { }

    /// <summary>
    /// The centre of a square of the map. Despite their names, <paramref name="mapDepth"/> is its column (x) and
    /// <paramref name="mapWidth"/> its row (z). For the Red team, both are mirrored.
    /// </summary>
    public static Vector3 GetPositionByMapIndex(GameMain match, enumTeam team, int mapDepth, int mapWidth)
    {
        NodeContainor nodes = match.NodeContainor_;
        if (team == enumTeam.Red)
        {
            mapDepth = nodes.width - 1 - mapDepth;
            mapWidth = nodes.depth - 1 - mapWidth;
        }
        nodes.ConvertToPosition(mapDepth, mapWidth, out float x, out float z);
        return new Vector3(x, GameConfig.Instance.GroundY, z);
    }

    /// <summary>
    /// Length of the equal sides of an isosceles triangle over the line from start to end. The angle is used as radians, although callers
    /// pass degrees. Don't correct it, because that would change the flights of existing projectiles.
    /// </summary>
    public static float GetDistanceByAngle(Vector3 startPos, Vector3 endPos, float angle) =>
        Vector3.Magnitude(startPos - endPos) * 0.5f / (float)Math.Cos((double)angle);

    /// <summary>Sets the time of this step and returns the time of the previous one.</summary>
    protected float StepTo(int _index, float _setTime)
    {
        float timeBefore = aliveTime;
        index = _index;
        aliveTime = _setTime;
        return timeBefore;
    }

    /// <summary>Sets the destination straight ahead, as far as the projectile flies in its life time.</summary>
    protected void AimAhead() => destPosition = startPosition + dir * (speed * maxLifeTime);

    /// <summary>
    /// Sets the destination to the current position of the target: its chest, or its feet for projectiles that bounce off. Does nothing if
    /// the projectile doesn't follow a target.
    /// </summary>
    protected void Follow(Entity? target)
    {
        if (isTarget && target != null)
            destPosition = isReflect ? target.OnField.Position : target.OnField.PositionChest;
    }

    protected void RotateToDir()
    {
        if (isRotate && !dir.isZero)
            localRotation = Quaternion.LookRotation(dir);
    }

    protected void AimAtDest()
    {
        dir = Vector3.Normalize(destPosition - startPosition);
        RotateToDir();
    }

    /// <summary>Ends the flight and returns true if the life time is over.</summary>
    protected bool EndsByLifeTime(float time)
    {
        if (time <= maxLifeTime)
            return false;
        OnRemove?.Invoke();
        return true;
    }

    protected void MoveStraight()
    {
        if (!dir.isZero)
            position = startPosition + dir * speed * aliveTime;
    }

    protected bool IsNearDest => (destPosition - position).sqrMagnitude <= moveRangePerOnFrame * moveRangePerOnFrame;

    /// <summary>Lets the projectile hit units or bounce off while it flies, if it can do that.</summary>
    protected void CheckHits(float timeBefore)
    {
        bool checkSkill = UtilExtension.isConstantlyCheck(hitType);
        if (checkSkill || isReflect)
            OnCheckConstantry?.Invoke(aliveTime - timeBefore, checkSkill, checkSkill && UtilExtension.isHitArriveCheck(hitType), isReflect);
    }
}
