namespace RuneClash.App;

/// <summary>A countdown on real time, for seasons and shops. It keeps its end, not what is left: a week is exact to the last second.</summary>
public sealed class KRealTimer
{
    private double? endTime;
    private Action? completeAct;

    /// <summary>Both in seconds of the server's clock.</summary>
    public void Start(long now, long end, Action? callback) => Begin(now < 1 || end < now ? 0 : end - now, callback);

    public void Start(int remainTime, Action? callback) => Begin(remainTime, callback);

    public void Reset()
    {
        endTime = null;
        completeAct = null;
    }

    public void Update()
    {
        if (endTime is not { } end || end >= Clock.Real)
            return;
        endTime = null;
        completeAct?.Invoke();
    }

    /// <summary>Adds what the passed time has earned: so much each <paramref name="cooltime"/> seconds, until the most is reached.</summary>
    public void UpdateChargedTimer(ref int count, int oneCount, int maxCount, float cooltime)
    {
        if (endTime is not { } end)
            return;
        if (end <= Clock.Real)
        {
            // a week away at one charge a second must not count each of them
            double over = Clock.Real - end;
            long more = cooltime > 0 ? (long)(over / cooltime) : 0;
            count = (int)Math.Min(count + (more + 1) * oneCount, Math.Max(count, maxCount));
            endTime = Clock.Real + cooltime - (over - more * cooltime);
            completeAct?.Invoke();
        }
        if (count >= maxCount)
            endTime = null;
    }

    public bool IsFinish() => endTime is not { } end || end <= Clock.Real;

    /// <summary>Whole seconds, rounded up.</summary>
    public int GetRemainTime()
    {
        Update();
        return Left;
    }

    public int GetRemainTime(ref int count, int oneCount, int maxCount, float cooltime)
    {
        UpdateChargedTimer(ref count, oneCount, maxCount, cooltime);
        return Left;
    }

    private int Left => endTime is { } end ? (int)Math.Ceiling(Math.Max(0, end - Clock.Real)) : 0;

    private void Begin(double seconds, Action? callback)
    {
        endTime = seconds > 0 ? Clock.Real + seconds : null;
        completeAct = callback;
    }
}
