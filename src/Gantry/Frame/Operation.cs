namespace Gantry;

/// <summary>Work that ends in a later frame; a routine may yield it.</summary>
public class Operation
{
    private Action? whenDone;

    internal Operation() { }

    /// <summary>0 to 1.</summary>
    public float Progress { get; internal set; }

    public bool IsDone { get; private set; }

    /// <summary>Runs once at the end, whether the work succeeded or not; at once when it has ended already.</summary>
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
