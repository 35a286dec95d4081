using System;

namespace K.Logic;

/// <summary>
/// Flies in an arc and lands at the latest when its life time is over. The speed follows from the distance to the destination. The arc is
/// calculated again at each step, because the destination may move. Only <see cref="ProjectileMoveToMeParabola"/> calculates it once.
/// </summary>
public abstract class ProjectileParabolaBase : ProjectileMoveBase
{
    // Indices of pathList.
    protected const int Launch = 0;
    protected const int Velocity = 1;
    protected const int Landing = 2;
    protected const int Current = 3;

    private const float HalfGravity = 4.9f;
    private const float DoubleGravity = 19.6f;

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
        float peak = halfTime * halfTime * HalfGravity - Math.Abs(rise);
        pathList[Landing] = destPosition;
        if (peak <= 0f && rise > 0f)
        {
            // The destination is too high for an arc of this duration. The projectile accelerates upwards instead.
            clacGravity = -(rise + rise) / (maxLifeTime * maxLifeTime);
            pathList[Velocity] = new Vector3((destPosition.x - from.x) / maxLifeTime, 0f, (destPosition.z - from.z) / maxLifeTime);
            return;
        }

        float doubleGravity;
        if (peak < 0f)
        {
            // The start is too high for an arc of this duration. The projectile only falls, with the gravity that makes it land in time.
            clacGravity = (Math.Abs(rise) + Math.Abs(rise)) / (maxLifeTime * maxLifeTime);
            doubleGravity = clacGravity + clacGravity;
            peak = 0f;
        }
        else
        {
            clacGravity = Projectile.Gravity;
            doubleGravity = DoubleGravity;
        }

        float upSpeed = MathF.Sqrt(doubleGravity * peak);
        // The landing time is the larger solution of: clacGravity * t * t + linear * t + 2 * rise = 0.
        float linear = upSpeed * -2f;
        float discriminant = linear * linear + clacGravity * -4f * (rise + rise);
        if (discriminant < 0f)
        {
            // The arc doesn't reach the height of the destination, so it ends at the height of the start.
            destPosition.y = from.y;
            discriminant = linear * linear;
        }
        float landTime = (MathF.Sqrt(discriminant) - linear) / (clacGravity + clacGravity);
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

    /// <summary>
    /// Sets `dir` and `moveRangePerOnFrame` to the direction and length of the next step. So <see cref="ProjectileMoveBase.IsNearDest"/> is
    /// true when the projectile can reach its destination in that step.
    /// </summary>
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
