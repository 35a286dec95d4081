using System;

namespace K.Logic;

/// <summary>
/// A lob: it lands when its life time is over, so the distance sets its speed and <c>moveSpeed</c> does not count.
/// The arc is worked out anew at every step, because the place where it lands may move.
/// </summary>
public abstract class ProjectileParabolaBase : ProjectileMoveBase
{
    protected const int Launch = 0;
    protected const int Velocity = 1;
    protected const int Landing = 2;
    protected const int Current = 3;

    protected float clacGravity = Projectile.Gravity;
    protected readonly Vector3[] pathList = new Vector3[4];

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        clacGravity = Projectile.Gravity;
        Array.Clear(pathList);
    }

    protected virtual void ClacPath()
    {
        pathList[Launch] = startPosition;
        if (aliveTime < maxLifeTime)
        {
            SolveArc();
            pathList[Current] = PointAt(aliveTime);
        }
        else
        {
            pathList[Current] = destPosition;
        }
    }

    protected void SolveArc()
    {
        Vector3 from = pathList[Launch];
        float rise = destPosition.y - from.y;
        float halfTime = maxLifeTime * 0.5f;
        float peak = halfTime * halfTime * 4.9f - Math.Abs(rise);
        pathList[Landing] = destPosition;
        if (peak <= 0f && rise > 0f)
        {
            // No throw gets up there in the time: it soars.
            clacGravity = -(rise + rise) / (maxLifeTime * maxLifeTime);
            pathList[Velocity] = new Vector3((destPosition.x - from.x) / maxLifeTime, 0f, (destPosition.z - from.z) / maxLifeTime);
            return;
        }

        float doubleGravity;
        if (peak < 0f)
        {
            // Too far down for a throw: it drops, as fast as the time demands.
            clacGravity = (Math.Abs(rise) + Math.Abs(rise)) / (maxLifeTime * maxLifeTime);
            doubleGravity = clacGravity + clacGravity;
            peak = 0f;
        }
        else
        {
            clacGravity = Projectile.Gravity;
            doubleGravity = 19.6f;
        }

        float upSpeed = MathF.Sqrt(doubleGravity * peak);
        float b = upSpeed * -2f;
        float square = b * b + clacGravity * -4f * (rise + rise);
        if (square < 0f)
        {
            destPosition.y = from.y;
            square = b * b;
        }
        float landTime = (MathF.Sqrt(square) - b) / (clacGravity + clacGravity);
        pathList[Velocity] = new Vector3((destPosition.x - from.x) / landTime, upSpeed, (destPosition.z - from.z) / landTime);
        pathList[Landing] = destPosition;
    }

    protected Vector3 PointAt(float time)
    {
        Vector3 from = pathList[Launch];
        Vector3 velocity = pathList[Velocity];
        return new Vector3(
            from.x + velocity.x * time,
            from.y + velocity.y * time + time * (time * (clacGravity * -0.5f)),
            from.z + velocity.z * time
        );
    }

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        ClacPath();
        position = pathList[Current];
        LookAhead(timeBefore);
        if (IsNearDest)
            Arrive();
        CheckHits(timeBefore);
        if (aliveTime > maxLifeTime)
            OnRemove?.Invoke();
    }

    /// <summary>The next step gives the direction, and its length says how near is near enough.</summary>
    protected void LookAhead(float timeBefore)
    {
        Vector3 step = PointAt(aliveTime - timeBefore + aliveTime) - position;
        moveRangePerOnFrame = Vector3.Magnitude(step);
        dir = Vector3.Normalize(step);
        RotateToDir();
    }

    protected virtual void Arrive()
    {
        OnArrived?.Invoke();
        position = pathList[Landing];
    }
}
