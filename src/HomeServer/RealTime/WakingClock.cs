using System.Threading;

namespace RuneClash.HomeServer;

/// <summary>
/// The clock for battles and the search for opponents, in milliseconds. It doesn't count the time in which the computer slept, even if the
/// system's clock does.
/// </summary>
/// <param name="machine">A steady clock.</param>
public sealed class WakingClock(Func<long> machine)
{
    /// <summary>
    /// Milliseconds between two readings above which the computer must have slept. While a battle runs, the clock is read many times a
    /// second.
    /// </summary>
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
