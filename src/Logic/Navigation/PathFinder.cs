using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>Chooses the destination of a unit, gets a path to it, and returns the direction for each frame.</summary>
public sealed partial class PathFinder
{
    /// <summary>
    /// Squares of paths on which the unit got stuck. Always empty at present, because nothing calls <see cref="RePathFinding"/> with false.
    /// </summary>
    public sealed class FailedPath
    {
        private readonly Dictionary<int, PathNode> failedNodes = new();

        public void AddNode(NodeContainor nodeContainer, List<Vector3> failedPathList)
        {
            for (int i = 0; i < failedPathList.Count; i++)
            {
                PathNode node = nodeContainer.FindClosestNode(failedPathList[i]);
                failedNodes.TryAdd(node.ID, node);
            }
        }

        public void ClearNode() => failedNodes.Clear();

        public bool ContainNode(PathNode node) => failedNodes.ContainsKey(node.ID);
    }

    /// <summary>A building is in the way only if the gap between it and the unit is smaller than this.</summary>
    private const float LargestGapToBuilding = 1f;

    /// <summary>Half of the width of the strip through a building's middle, for <see cref="StandsBehindMiddleOfBuilding"/>.</summary>
    private const float HalfWidthOfMiddle = 0.1f;

    /// <summary>
    /// Cosine and sine of the angles at which <see cref="LeadsAlongWall"/> looks for walls: 0, 22.5 and 45 degrees to both sides.
    /// </summary>
    private static readonly (float Cos, float Sin)[] AnglesAroundBuilding =
    [
        (1f, 0f),
        (0.924f, 0.383f),
        (0.924f, -0.383f),
        (0.707f, 0.707f),
        (0.707f, -0.707f),
    ];

    private static readonly Vector3[] WallCheckDirections = [new(-1f, 0f, 0f), new(1f, 0f, 0f), new(0f, 0f, -1f), new(0f, 0f, 1f)];

    public Vector3 startPosition;
    public Vector3 endPosition;
    public Unit ownerUnit = null!;
    public List<Vector3> path = new(100);
    public WayTransform[] allyWayArray = [];
    public WayTransform[] enemyWayArray = [];
    public int targetWayIndex = -1;
    public int targetWaySortIndex;
    public int currentPathIndex;
    private readonly FailedPath failed = new();
    private bool findingPath;
    private PathQueue? pathQueue;

    /// <summary>
    /// A second list, for straight paths. The list of <see cref="pathQueue"/> is emptied when the unit requests a new path. In this list,
    /// the old path stays until the new one is found, so that the unit still notices a new building on it.
    /// </summary>
    private List<Vector3>? directPath;

    public bool targetReached { get; set; }

    public FailedPath failedPath => failed;

    /// <summary>
    /// True from a request to <see cref="NodeContainor"/> until the next path is there. It stays true if the request is cancelled.
    /// </summary>
    public bool FindingPath => findingPath;

    public GameMain gameMain_ => ownerUnit.GameMain_;

    private NodeContainor Grid => gameMain_.NodeContainor_;

    private float WalkDistanceEachFrame => GameConfig.Instance.DeltaTimePerOneFrame_HighFrame * ownerUnit.Status.WalkSpeed;

    /// <summary>A point that is nearer than this counts as reached.</summary>
    private float Reach => WalkDistanceEachFrame + (Grid.NodeSizeHalf + ownerUnit.Radius);

    public void Init(Unit owner)
    {
        ownerUnit = owner;
        targetWayIndex = -1;
        targetWaySortIndex = 0;
        allyWayArray = GetWayArray(owner.Team);
        enemyWayArray = GetWayArray(UtilExtension.EnemyTeam(owner.Team));
    }

    private WayTransform[] GetWayArray(enumTeam team)
    {
        GameLevel level = gameMain_.GameLevel_;
        WayTransform[] ways = new WayTransform[level.GetWayTransformCount(team)];
        for (int i = 0; i < ways.Length; i++)
            ways[i] = level.GetWayTransform(team, i);
        return ways;
    }

    public void RePathFinding(bool clearFailedPath)
    {
        if (clearFailedPath)
            failed.ClearNode();
        else
            failed.AddNode(Grid, path);
        targetReached = false;
        SearchPath();
    }

    public void Reset()
    {
        targetReached = false;
        path.Clear();
        ConfigureNewPath();
    }

    public void CancelSearchPath()
    {
        if (pathQueue != null)
            Grid.UnRegisterPathQueue(pathQueue);
    }

    /// <summary>
    /// Searches for a path to the unit's target. Without a target the unit goes to <see cref="Unit.MoveTargetPos"/> if an ability has set
    /// it, and otherwise along the team's route. In the preview of a card it goes to <see cref="Unit.baseWayPoint"/> instead of along a
    /// route.
    /// </summary>
    public void SearchPath()
    {
        bool flies = ownerUnit.UnitProp.MOVETYPE == enumUnitMoveType.FLY;
        targetWaySortIndex = flies ? SetWayLastSortIndex() : SetWaySortIndex();
        targetWayIndex = OpponentWayIndex();

        startPosition = ownerUnit.Position;
        endPosition = startPosition;
        if (ownerUnit.HasTarget())
        {
            Vector3 target = ownerUnit.targetCtrl.Position_;
            if (IfDirectMovePathThenPathComplete(target))
                return;
            endPosition = PlaceNearTarget(target, flies);
        }
        else if (!ownerUnit.MoveTargetPos.isZero)
        {
            if (IfDirectMovePathThenPathComplete(ownerUnit.MoveTargetPos))
                return;
            endPosition = ownerUnit.MoveTargetPos;
        }
        else if (gameMain_.IsCharPreview)
        {
            endPosition = ownerUnit.baseWayPoint;
            if ((endPosition - startPosition).magnitude <= WalkDistanceEachFrame + ownerUnit.OverlapRadius)
            {
                Reset();
                targetReached = true;
                ownerUnit.StopMove();
                ownerUnit.Fsm.TransitionState(enumUnitState.None, false);
                return;
            }
        }
        else
        {
            WayTransform[] route = Route;
            if (targetWayIndex >= 0 && targetWayIndex < route.Length)
                endPosition = route[targetWayIndex].Position_;
        }
        RequestPath();
    }

    private Vector3 PlaceNearTarget(Vector3 target, bool flies)
    {
        bool otherMoveType = ownerUnit.targetCtrl.UnitProp is { } targetProp && targetProp.MOVETYPE != ownerUnit.UnitProp.MOVETYPE;
        if (flies || otherMoveType || !((target - startPosition).sqrMagnitude > Grid.NodeSize_Sqrt))
            return target;
        return Grid.FindClosestNode_Around(target, ownerUnit)?.position ?? target;
    }

    /// <summary>If no obstacle is in the way, sets a straight path at once and returns true. No request is needed then.</summary>
    private bool IfDirectMovePathThenPathComplete(Vector3 targetPosition)
    {
        if (
            !ownerUnit.QueryVisibilityFromMyPosition(targetPosition, out _)
            || StandsBehindMiddleOfBuilding(targetPosition)
            || LeadsThroughNarrowGap(targetPosition)
        )
            return false;
        if (pathQueue != null && ReferenceEquals(path, pathQueue.path))
            path = directPath ??= new List<Vector3>(2);
        path.Clear();
        path.Add(startPosition);
        path.Add(targetPosition);
        PathComplete(path);
        return true;
    }

    /// <summary>
    /// Units pass a building on the side that is nearer to them. A unit that runs straight at its middle has no nearer side and would be
    /// stuck there for seconds, so it needs a path around the building.
    /// </summary>
    private bool StandsBehindMiddleOfBuilding(Vector3 targetPosition)
    {
        if (!ownerUnit.IsGroundMoveType())
            return false;
        Vector3 way = targetPosition - startPosition;
        Vector3 ahead = way.Normalized;
        List<Unit> units = gameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit building = units[i];
            if (!IsObstacle(building))
                continue;
            Vector3 towards = building.Position - startPosition;
            float distance = Vector3.Dot(towards, ahead);
            if (
                distance > 0f
                && distance < building.OverlapRadius + ownerUnit.OverlapRadius + LargestGapToBuilding
                && distance < way.magnitude
                && (towards - ahead * distance).magnitude < HalfWidthOfMiddle
            )
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether the straight way leads between two buildings that are closer together than the unit is wide, or between a building and a
    /// wall of the map. The unit would be stuck there.
    /// </summary>
    private bool LeadsThroughNarrowGap(Vector3 targetPosition)
    {
        if (!ownerUnit.IsGroundMoveType())
            return false;
        List<Unit> units = gameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit left = units[i];
            if (!IsObstacle(left))
                continue;
            if (LeadsAlongWall(left, targetPosition))
                return true;
            if (SideOf(left.Position, startPosition, targetPosition) <= 0f)
                continue;
            for (int k = 0; k < units.Count; k++)
            {
                Unit right = units[k];
                if (!IsObstacle(right) || SideOf(right.Position, startPosition, targetPosition) > 0f)
                    continue;
                float gap = (right.Position - left.Position).magnitude - left.OverlapRadius - right.OverlapRadius;
                bool isBetween =
                    SideOf(startPosition, left.Position, right.Position) * SideOf(targetPosition, left.Position, right.Position) < 0f;
                if (isBetween && gap < 2f * ownerUnit.OverlapRadius)
                    return true;
            }
        }
        return false;
    }

    /// <summary>
    /// Whether the unit would touch the building on its straight way and can't pass it on that side, because a closed square or the edge of
    /// the board is too near to the building.
    /// </summary>
    private bool LeadsAlongWall(Unit building, Vector3 targetPosition)
    {
        Vector3 place = building.Position;
        float share = ClosestPointOnLineFactor(startPosition, targetPosition, place);
        Vector3 aside = startPosition + (targetPosition - startPosition) * share - place;
        if (!(share > 0f && share < 1f) || aside.magnitude >= building.OverlapRadius + ownerUnit.OverlapRadius)
            return false;
        aside = aside.Normalized * (building.OverlapRadius + 2f * ownerUnit.OverlapRadius);
        for (int i = 0; i < AnglesAroundBuilding.Length; i++)
        {
            (float cos, float sin) = AnglesAroundBuilding[i];
            Vector3 outerEdge = new(aside.x * cos - aside.z * sin, 0f, aside.x * sin + aside.z * cos);
            if (Grid.IsRvoObstacle_OR_InvalidPos(place + outerEdge))
                return true;
        }
        return false;
    }

    private bool IsObstacle(Unit unit) => !unit.canMoveUnit && unit.IsTakingPathNode && unit != ownerUnit.targetCtrl.TargetUnit_;

    /// <summary>Positive if the point is on the left of the line, and negative if it is on the right.</summary>
    private static float SideOf(Vector3 point, Vector3 from, Vector3 to) =>
        ((to.x - from.x) * (point.z - from.z)) - ((to.z - from.z) * (point.x - from.x));

    private void RequestPath()
    {
        if (pathQueue == null)
            pathQueue = new PathQueue
            {
                path = path,
                requestUnit = ownerUnit,
                pathClacComplete = PathComplete,
            };
        else
            pathQueue.path.Clear();
        pathQueue.StartPos = startPosition;
        pathQueue.EndPos = endPosition;
        findingPath = true;
        Grid.RegisterPathQueue(pathQueue);
    }

    public void PathComplete(List<Vector3> path)
    {
        findingPath = false;
        this.path = path;
        ConfigureNewPath();
    }

    /// <summary>
    /// Prepares a new path. Moves its points away from walls if the unit is wider than a square, and starts with the section of the path
    /// that is nearest to the unit.
    /// </summary>
    private void ConfigureNewPath()
    {
        if (Grid.NodeSizeHalf < ownerUnit.MovingOverlapRadius)
        {
            for (int i = 2; i < path.Count - 1; i++)
                path[i] = ApplyUnitOverlapRadius_Of_ObstacleAdjacency((path[i] - path[i - 1]).Normalized, path[i]);
        }

        currentPathIndex = 1;
        Vector3 pos = ownerUnit.Position;
        float nearestDistSq = float.MaxValue;
        for (int i = 0; i < path.Count - 1; i++)
        {
            Vector3 onSegment =
                path[i] + (path[i + 1] - path[i]) * K.Utils.Math.Clamp01(ClosestPointOnLineFactor(path[i], path[i + 1], pos));
            float distSq = (onSegment - pos).sqrMagnitude;
            if (distSq < nearestDistSq)
            {
                nearestDistSq = distSq;
                currentPathIndex = i + 1;
            }
        }
    }

    private Vector3 ApplyUnitOverlapRadius_Of_ObstacleAdjacency(Vector3 pathDir, Vector3 pathNodePos)
    {
        if (pathDir.isZero)
            return pathNodePos;
        float radius = ownerUnit.MovingOverlapRadius;
        for (int i = 0; i < WallCheckDirections.Length; i++)
        {
            // Walls behind the unit don't matter.
            if (
                Vector3.Dot(pathDir, WallCheckDirections[i]) >= 0f
                && !ownerUnit.QueryVisibility(pathNodePos, pathNodePos + WallCheckDirections[i] * radius, radius, out Vector3 contact)
            )
                pathNodePos = new Vector3(contact.x, 0f, contact.z);
        }
        return pathNodePos;
    }

    private static float ClosestPointOnLineFactor(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        Vector3 line = lineEnd - lineStart;
        float lengthSq = line.sqrMagnitude;
        return (double)lengthSq <= 1e-6 ? 0f : Vector3.Dot(point - lineStart, line) / lengthSq;
    }

    /// <summary>
    /// Calculates the direction for this frame. Returns false while a path is being searched, if there is none, and at its end.
    /// </summary>
    public bool NextMovePosition(out Vector3 direction)
    {
        direction = Vector3.zero;
        if (findingPath || path.Count < 2)
            return false;

        currentPathIndex = Math.Clamp(currentPathIndex, 1, path.Count - 1);
        float reach = Reach;
        Vector3 toPoint = WayTo(path[currentPathIndex]);
        while (toPoint.magnitude <= reach && currentPathIndex < path.Count - 1)
        {
            currentPathIndex++;
            toPoint = WayTo(path[currentPathIndex]);
        }
        if (toPoint.magnitude > reach)
        {
            direction = toPoint.Normalized;
            return true;
        }
        OnTargetReached();
        return false;
    }

    /// <summary>
    /// The way to a point of the path, without its height. A path can end at a target that was in the air when the path was requested, and
    /// the unit would never reach that height.
    /// </summary>
    private Vector3 WayTo(Vector3 point)
    {
        Vector3 way = point - ownerUnit.Position;
        return new Vector3(way.x, 0f, way.z);
    }

    public bool GetCurrentPathPosition(out Vector3 pos)
    {
        bool hasPoint = !findingPath && currentPathIndex >= 0 && currentPathIndex < path.Count;
        pos = hasPoint ? path[currentPathIndex] : Vector3.zero;
        return hasPoint;
    }

    private void OnTargetReached()
    {
        failed.ClearNode();
        targetReached = true;
    }
}
