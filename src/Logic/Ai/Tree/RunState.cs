namespace K.Logic.BT;

/// <summary>The result of a node of a behaviour tree.</summary>
public enum RunState
{
    Stopped = 0,
    Running = 1,
    Success = 2,
    Failure = 3,
}
