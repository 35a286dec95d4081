namespace RuneClash.App;

public enum TimerType
{
    Timer,
    ScaledTimer,
    StopWatch,
}
