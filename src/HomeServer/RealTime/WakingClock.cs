using System.Threading;

namespace RuneClash.HomeServer;

/// <summary>
/// The clock for battles and the search for opponents, in milliseconds. It doesn't count the time in which the computer slept, even if the
/// system's clock does.
/// </summary>
/// <param name="machine">A clock in milliseconds that nobody can set. It may count the time in which the computer slept.</param>
public sealed class WakingClock(Func<long> machine)
{
    /// <summary>
    /// A longer pause between two readings, in milliseconds, counts as sleep. While a battle or a search runs, the clock is read several
    /// times a second. At other times it may stand still.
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
