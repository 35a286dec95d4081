namespace K.Logic;

/// <summary>Flies straight ahead in the direction in which the owner looked at the start, until it bounces off.</summary>
public sealed class ProjectileMoveDir : ProjectileMoveBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        AimAhead();
        RotateToDir();
    }

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        if (EndsByLifeTime(_setTime))
            return;

        dir = Vector3.Normalize(destPosition - startPosition);
        MoveStraight();
        if (IsNearDest)
            OnArrived?.Invoke();
        CheckHits(timeBefore);
    }
}

/// <summary>
/// Flies in a straight line from the start to the current position of the target. Without a target it flies straight ahead.
/// </summary>
public sealed class ProjectileMoveFollowTarget : ProjectileMoveBase
{
    private Entity? target;

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        target = launch.Target;
        if (target == null)
            AimAhead();
        RotateToDir();
    }

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        if (EndsByLifeTime(_setTime))
            return;

        Follow(target);
        AimAtDest();
        MoveStraight();
        if (IsNearDest)
            OnArrived?.Invoke();
        CheckHits(timeBefore);
    }
}

/// <summary>
/// Flies in a straight line to where the owner stood at the start. <see cref="Projectile"/> sets this place as the destination.
/// </summary>
public sealed class ProjectileMoveToMeLinear : ProjectileMoveBase
{
    private float arriveTime;

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        AimAtDest();
        arriveTime = Vector3.Magnitude(destPosition - startPosition) / speed;
    }

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        MoveStraight();
        if (aliveTime >= arriveTime)
        {
            position = destPosition;
            OnArrived?.Invoke();
            return;
        }
        CheckHits(timeBefore);
        if (aliveTime > maxLifeTime)
            OnRemove?.Invoke();
    }
}

/// <summary>Flies in a straight line and doesn't stop at its destination.</summary>
public abstract class ProjectileMovePastAim : ProjectileMoveBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        destPosition = Aim(launch);
        AimAtDest();
    }

    protected abstract Vector3 Aim(in ProjectileLaunch launch);

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        if (EndsByLifeTime(_setTime))
            return;
        MoveStraight();
        CheckHits(timeBefore);
    }
}

public sealed class ProjectileMoveToMapPosLinear : ProjectileMovePastAim
{
    protected override Vector3 Aim(in ProjectileLaunch launch) => ProjectileAim.AtMapNode(launch);
}

public sealed class ProjectileMoveTargetAngleLinear : ProjectileMovePastAim
{
    protected override Vector3 Aim(in ProjectileLaunch launch) => ProjectileAim.TurnedAboutTarget(launch);
}

public sealed class ProjectileMoveMeAngleLinear : ProjectileMovePastAim
{
    protected override Vector3 Aim(in ProjectileLaunch launch) => ProjectileAim.TurnedAboutOwner(launch);
}
