namespace RuneClash.App;

/// <summary>
/// A countdown in real time, for items that the server refills. It stores its end instead of the time left, so that it stays exact for
/// weeks.
/// </summary>
public sealed class KRealTimer
{
    private double? endTime;
    private Action? completeAct;

    /// <summary><paramref name="now"/> and <paramref name="end"/> are in seconds of the server time.</summary>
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

    /// <summary>
    /// Adds <paramref name="oneCount"/> when the countdown ends, and then every <paramref name="cooltime"/> seconds, until
    /// <paramref name="maxCount"/> is reached.
    /// </summary>
    public void UpdateChargedTimer(ref int count, int oneCount, int maxCount, float cooltime)
    {
        if (endTime is not { } end)
            return;
        if (end <= Clock.Real)
        {
            // calculate all refills at once, because there can be very many after a long time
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

    /// <summary>Whole seconds that are left, rounded up.</summary>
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
