namespace RuneClash.App;

/// <summary>The server's clock in whole seconds since 1970, carried on by real time. The machine's own clock never counts.</summary>
public static class KServerTime
{
    private static long serverTime;
    private static double startupTime;
    private static long cachedTime;
    private static int lastFrame = -1;

    /// <summary>Seconds by which nobody is misled.</summary>
    private const int Leeway = 60;

    public static void SetServerTime(long time)
    {
        serverTime = time;
        startupTime = Clock.Real;
    }

    /// <summary>The same all through a frame, whatever arrives in it.</summary>
    public static long GetTime()
    {
        if (lastFrame != Clock.Frame)
        {
            cachedTime = serverTime + (long)(Clock.Real - startupTime);
            lastFrame = Clock.Frame;
        }
        return cachedTime;
    }

    /// <summary>The server answers between the question and this moment. When it says otherwise, its clock was set meanwhile.</summary>
    public static bool IsWrong(long asked, long told) => told > 0 && (told < asked - Leeway || told > GetTime() + Leeway);

    public static long GetLeftTimeSec(long time) => time - GetTime();

    public static long GetOverTimeSec(long prevTime) => GetTime() - prevTime;
}
