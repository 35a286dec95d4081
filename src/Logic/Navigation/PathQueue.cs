using System.Collections.Generic;

namespace K.Logic;

public delegate void PathClacComplete(List<Vector3> path);

/// <summary>One unit's standing request for a way across the grid.</summary>
public sealed class PathQueue
{
    public Unit requestUnit = null!;
    public Vector3 StartPos;
    public Vector3 EndPos;
    public List<Vector3> path = null!;
    public PathClacComplete? pathClacComplete;

    /// <summary>Waits in the grid's queue. Asking once more meanwhile changes where to, not when.</summary>
    internal bool isWaiting;
}
