namespace RuneClash.App;

/// <summary>Kinds of <see cref="KTimer"/>. Only ScaledTimer depends on the speed of the game.</summary>
public enum TimerType
{
    Timer,
    ScaledTimer,
    StopWatch,
}
