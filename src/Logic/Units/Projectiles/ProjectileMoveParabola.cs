namespace K.Logic;

/// <summary>Flies in an arc to its target. Follows it, unless <see cref="ProjectileMoveBase.isTarget"/> is false.</summary>
public sealed class ProjectileMoveFollowTargetParabola : ProjectileParabolaBase
{
    private Entity? target;

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        target = launch.Target;
        if (target == null)
            AimAhead();
        ClacPath();
    }

    protected override void ClacPath()
    {
        Follow(target);
        base.ClacPath();
    }
}

/// <summary>
/// Flies in an arc from a fixed position of the map to where the owner stood at the start. The arc is calculated only once.
/// </summary>
public sealed class ProjectileMoveToMeParabola : ProjectileParabolaBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        pathList[Launch] = startPosition;
        SolveArc();
    }

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        pathList[Current] = PointAt(_setTime);
        position = pathList[Current];
        LookAhead(timeBefore);
        if (IsNearDest)
            Land();
        if (aliveTime >= maxLifeTime)
            Land();
        CheckHits(timeBefore);
    }

    private void Land()
    {
        position = pathList[Landing];
        OnArrived?.Invoke();
    }
}

public sealed class ProjectileMoveToMapPosParabola : ProjectileParabolaBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        destPosition = ProjectileAim.AtMapNode(launch);
        ClacPath();
    }

    /// <summary>
    /// Unlike the base method, sets the position before it calls OnArrived, so that the skill takes effect at the destination.
    /// </summary>
    protected override void Arrive()
    {
        position = pathList[Landing];
        OnArrived?.Invoke();
    }
}

public sealed class ProjectileMoveTargetAngleParabola : ProjectileParabolaBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        destPosition = ProjectileAim.TurnedAboutTarget(launch);
        ClacPath();
    }
}

public sealed class ProjectileMoveMeAngleParabola : ProjectileParabolaBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        destPosition = ProjectileAim.TurnedAboutOwner(launch);
        ClacPath();
    }
}
