/*
 * Moves projectiles in three special ways: along the way points of a path, not at all, or straight
 * onto a target. The objects are reused, so OnInit must set up each flight before OnMove gets the
 * time since its start. The first two end through OnRemove, and only the direct hit calls
 * OnArrived.
 */
namespace K.Logic;

/// <summary>Follows the way points of the owner's path.</summary>
public sealed class ProjectileMoveFolllowPath : ProjectileMoveBase
{
    private Vector3[]? pathList;
    private int pathIdx;
    private float fullTime;
    private float prevIdxMoveTime;

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        // Must come after base.OnInit, which copies the signal's value.
        isReflect = false;
        pathIdx = 0;
        fullTime = 0f;
        prevIdxMoveTime = 0f;

        Unit owner = launch.Owner;
        GameLevel level = owner.GameMain_.GameLevel_;
        pathList = level.GetPathVector3Array((int)owner.Team, level.pathGroupConnector.GetPathGroupId(owner.EntityId));
        // Without way points there is nothing to fly along, and the first OnMove removes the
        // projectile.
        if (pathList is not { Length: > 0 })
            return;

        dir = Vector3.Normalize(pathList[0] - startPosition);
        RotateToDir();
        for (int i = 0; i < pathList.Length; i++)
            fullTime += SegmentTime(pathList, i);
    }

    private Vector3 SegmentStart(Vector3[] path, int i) => i < 1 ? startPosition : path[i - 1];

    private float SegmentTime(Vector3[] path, int i) => Vector3.Magnitude(path[i] - SegmentStart(path, i)) / speed;

    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        if (_setTime > maxLifeTime || pathList is not { } path)
        {
            OnRemove?.Invoke();
            return;
        }

        FindSegment(path);
        if (aliveTime >= fullTime || pathIdx >= path.Length)
        {
            OnRemove?.Invoke();
            return;
        }

        Vector3 segmentStart = SegmentStart(path, pathIdx);
        destPosition = new Vector3(path[pathIdx].x, startPosition.y, path[pathIdx].z);
        dir = Vector3.Normalize(destPosition - segmentStart);
        // If the segment start and the destination coincide, there is no direction and the
        // position stays as it was.
        if (!dir.isZero)
        {
            RotateToDir();
            position = segmentStart + dir * speed * (aliveTime - prevIdxMoveTime);
        }
        CheckHits(timeBefore);
    }

    /// <summary>
    /// Searches from the first segment at each step, so no error is carried over. With speed 5 and
    /// segments of 10 and 5 units, the segments end at 2 s and 3 s. At 2.5 s, pathIdx is 1 and
    /// prevIdxMoveTime is 2, so OnMove places the projectile 2.5 units past the first way point.
    /// </summary>
    private void FindSegment(Vector3[] path)
    {
        prevIdxMoveTime = 0f;
        for (int i = 0; path.Length >= 2 && i < path.Length; i++)
        {
            float end = prevIdxMoveTime + SegmentTime(path, i);
            if (aliveTime <= end)
            {
                pathIdx = i;
                return;
            }
            prevIdxMoveTime = end;
        }
    }
}

/// <summary>Stays where the owner stood at the start.</summary>
public sealed class ProjectileMoveStay : ProjectileMoveBase
{
    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        isReflect = false;
    }

    /// <summary>
    /// Doesn't write the position, which stays at the start set by base.OnInit.
    /// </summary>
    public override void OnMove(int _index, float _setTime)
    {
        float timeBefore = StepTo(_index, _setTime);
        if (!EndsByLifeTime(_setTime))
            CheckHits(timeBefore);
    }
}

/// <summary>Hits its target in the first update.</summary>
public sealed class ProjectileMoveTargetHitDirectly : ProjectileMoveBase
{
    private Entity? target;

    public override void OnInit(in ProjectileLaunch launch)
    {
        base.OnInit(launch);
        target = launch.Target;
    }

    public override void OnMove(int _index, float _setTime)
    {
        aliveTime = _setTime;
        if (target == null)
        {
            OnRemove?.Invoke();
            return;
        }
        // Set before OnArrived, which passes no arguments, so that its handler can read the place
        // of the hit.
        position = target.OnField.Position;
        OnArrived?.Invoke();
    }
}
