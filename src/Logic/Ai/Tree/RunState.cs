namespace K.Logic.BT;

/// <summary>What a node answers, in either pass.</summary>
public enum RunState
{
    Stopped = 0,
    Running = 1,
    Success = 2,
    Failure = 3,
}
