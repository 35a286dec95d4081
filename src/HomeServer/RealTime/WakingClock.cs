using System.Threading;

namespace RuneClash.HomeServer;

/// <summary>Milliseconds by which battles run. They wait for a machine that slept, although its own clock may have counted on.</summary>
/// <param name="machine">A steady clock.</param>
public sealed class WakingClock(Func<long> machine)
{
    /// <summary>While there is anything to measure somebody looks many times a second.</summary>
    private const int LongestPause = 5000;

    private readonly Lock gate = new();
    private long last = machine();
    private long slept;

    public long Now
    {
        get
        {
            lock (gate)
            {
                long now = machine();
                if (now - last > LongestPause)
                    slept += now - last;
                last = now;
                return now - slept;
            }
        }
    }
}
