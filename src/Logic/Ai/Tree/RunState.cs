namespace K.Logic.BT;

/// <summary>The state of a behaviour tree or of one of its nodes.</summary>
public enum RunState
{
    Stopped = 0,
    Running = 1,
    Success = 2,
    Failure = 3,
}
