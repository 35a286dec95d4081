namespace RuneClash.App;

/// <summary>A countdown or stopwatch. The owner of a countdown has to call <see cref="Update"/> in each frame.</summary>
public sealed class KTimer
{
    private TimerType type;
    private bool isStart;
    private bool isFinish;
    private double startTime;
    private double duration;
    private Action? completeAct;

    private double Now => type == TimerType.ScaledTimer ? Clock.Now : Clock.UnscaledNow;

    /// <summary>Uses unscaled time, so it continues while the game is paused.</summary>
    public void Start(float seconds, Action? callback) => Begin(TimerType.Timer, seconds, callback);

    public void StartByScaleTime(float seconds, Action? callback) => Begin(TimerType.ScaledTimer, seconds, callback);

    public void StartStopWatch() => Begin(TimerType.StopWatch, 0, null);

    public void Stop()
    {
        isStart = isFinish = false;
        startTime = duration = 0;
        completeAct = null;
    }

    public void Update()
    {
        if (!IsRunning() || type == TimerType.StopWatch || Now < startTime + duration)
            return;
        isFinish = true;
        completeAct?.Invoke();
    }

    public bool GetCurType(TimerType kind) => type == kind;

    /// <summary>Whether the timer was started and not stopped. Also true after the end of the countdown.</summary>
    public bool IsStart() => isStart;

    public bool IsRunning() => isStart && !isFinish;

    public bool IsFinish() => isStart && isFinish;

    /// <summary>Seconds left, negative after the end. For a stopwatch, the seconds since its start.</summary>
    public float GetRemainTime() => (float)(type == TimerType.StopWatch ? Now - startTime : startTime + duration - Now);

    private void Begin(TimerType kind, float seconds, Action? callback)
    {
        type = kind;
        startTime = Now;
        duration = seconds;
        isStart = true;
        isFinish = false;
        completeAct = callback;
    }
}
