using System;

namespace K.Logic;

/// <summary>What a flight starts from. The signal is shared; the rest belongs to this one shot.</summary>
public readonly struct ProjectileLaunch
{
    public required Unit Owner { get; init; }
    public required SignalProjectile Signal { get; init; }
    public Entity? Target { get; init; }
    public Vector3 Start { get; init; }
    public Vector3 Dest { get; init; }

    /// <summary>How near is near enough to arrive.</summary>
    public float Tolerance { get; init; }
}

/// <summary>
/// Flies one projectile. Works from the time since the launch, not from the last position, so that a flight does not
/// drift; a subclass keeps no state that <see cref="OnInit"/> does not set.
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

    /// <summary>The middle of a map node, counted from the team's own side.</summary>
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

    /// <summary>Takes the angle as radians, although its callers mean degrees: flights are tuned to what comes out.</summary>
    public static float GetDistanceByAngle(Vector3 startPos, Vector3 endPos, float angle) =>
        Vector3.Magnitude(startPos - endPos) * 0.5f / (float)Math.Cos((double)angle);

    /// <summary>Answers the time of the step before.</summary>
    protected float StepTo(int _index, float _setTime)
    {
        float timeBefore = aliveTime;
        index = _index;
        aliveTime = _setTime;
        return timeBefore;
    }

    /// <summary>As far as the flight lasts, for want of a target.</summary>
    protected void AimAhead() => destPosition = startPosition + dir * (speed * maxLifeTime);

    /// <summary>Wherever it is now: at the chest, or at the feet for what bounces on.</summary>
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

    /// <summary>True when the flight's time is up.</summary>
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

    /// <summary>Lets the projectile hit and bounce in flight.</summary>
    protected void CheckHits(float timeBefore)
    {
        bool checkSkill = UtilExtension.isConstantlyCheck(hitType);
        if (checkSkill || isReflect)
            OnCheckConstantry?.Invoke(aliveTime - timeBefore, checkSkill, checkSkill && UtilExtension.isHitArriveCheck(hitType), isReflect);
    }
}
