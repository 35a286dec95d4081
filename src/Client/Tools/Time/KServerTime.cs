namespace RuneClash.App;

/// <summary>
/// The server time in seconds since 1970. Some replies set it. Between them, <see cref="Clock.Real"/> continues it. The date and time that
/// are set on this computer are never used.
/// </summary>
public static class KServerTime
{
    private static long serverTime;
    private static double startupTime;
    private static long cachedTime;
    private static int lastFrame = -1;

    /// <summary>Seconds of difference that <see cref="IsWrong"/> tolerates.</summary>
    private const int Leeway = 60;

    public static void SetServerTime(long time)
    {
        serverTime = time;
        startupTime = Clock.Real;
    }

    /// <summary>The result stays the same during a frame, even if a reply sets the time.</summary>
    public static long GetTime()
    {
        if (lastFrame != Clock.Frame)
        {
            cachedTime = serverTime + (long)(Clock.Real - startupTime);
            lastFrame = Clock.Frame;
        }
        return cachedTime;
    }

    /// <summary>
    /// Whether a reply shows that <see cref="GetTime"/> is wrong. If it is right, the time in the reply lies between the request and now.
    /// </summary>
    /// <param name="asked">Server time when the request was sent.</param>
    /// <param name="told">Server time in the reply.</param>
    public static bool IsWrong(long asked, long told) => told > 0 && (told < asked - Leeway || told > GetTime() + Leeway);

    public static long GetLeftTimeSec(long time) => time - GetTime();

    public static long GetOverTimeSec(long prevTime) => GetTime() - prevTime;
}
