using System.Collections.Generic;

namespace K.Logic;

public delegate void PathClacComplete(List<Vector3> path);

/// <summary>A unit's request for a path. The same object is used for all of its requests.</summary>
public sealed class PathQueue
{
    public Unit requestUnit = null!;
    public Vector3 StartPos;
    public Vector3 EndPos;
    public List<Vector3> path = null!;
    public PathClacComplete? pathClacComplete;

    /// <summary>
    /// True while the request waits in the queue of <see cref="NodeContainor"/>. If the unit makes another request meanwhile, the
    /// destination changes, but not the place in the queue.
    /// </summary>
    internal bool isWaiting;
}
