using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>Decides where a unit heads and keeps its way there.</summary>
public class PathFinder
{
    /// <summary>Squares that an earlier way crossed in vain.</summary>
    public class FailedPath
    {
        public Dictionary<int, PathNode> failedNodes = new();

        public void AddNode(NodeContainor nodeContainer, List<Vector3> failedPathList) => throw new NotImplementedException();

        public void ClearNode() => failedNodes.Clear();

        public bool ContainNode(PathNode node) => failedNodes.ContainsKey(node.ID);
    }

    public Vector3 startPosition;
    public Vector3 endPosition;
    public Unit ownerUnit = null!;
    public List<Vector3> path = new(100);
    public WayTransform[] allyWayArray = [];
    public WayTransform[] enemyWayArray = [];
    public int targetWayIndex = -1;
    public int targetWaySortIndex;
    public bool targetReached { get; set; }
    public int currentPathIndex;
    public readonly FailedPath failedPath_ = new();

    public FailedPath failedPath => failedPath_;

    public bool FindingPath => throw new NotImplementedException();

    public GameMain gameMain_ => ownerUnit.GameMain_;

    public void Init(Unit owner) => throw new NotImplementedException();

    public void SearchPath() => throw new NotImplementedException();

    public void RePathFinding(bool clearFailedPath) => throw new NotImplementedException();

    public void Reset() => throw new NotImplementedException();

    public void CancelSearchPath() => throw new NotImplementedException();

    public void PathComplete(List<Vector3> path) => throw new NotImplementedException();

    public bool NextMovePosition(out Vector3 direction) => throw new NotImplementedException();

    public bool GetCurrentPathPosition(out Vector3 pos) => throw new NotImplementedException();

    public void OnTargetReached() => throw new NotImplementedException();
}
