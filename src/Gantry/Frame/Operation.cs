namespace Gantry;

/// <summary>Work that doesn't end at once. A routine can yield it to wait for the end.</summary>
public class Operation
{
    private Action? whenDone;

    internal Operation() { }

    /// <summary>0 until the end, then 1.</summary>
    public float Progress { get; internal set; }

    public bool IsDone { get; private set; }

    /// <summary>
    /// Runs an action once at the end, whether the work succeeded or not. If the work has already ended, the action runs at once.
    /// </summary>
    public void WhenDone(Action action)
    {
        if (IsDone)
            action();
        else
            whenDone += action;
    }

    internal void Finish()
    {
        Progress = 1;
        IsDone = true;
        Action? actions = whenDone;
        whenDone = null;
        foreach (Action action in Delegate.EnumerateInvocationList(actions))
            Guard.Run(action, "end of an operation");
    }
}
