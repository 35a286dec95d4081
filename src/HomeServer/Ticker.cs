using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.HomeServer;

/// <summary>Calls `tick` whenever it has something to do.</summary>
/// <param name="tick">
/// Does the work that is due. Returns the milliseconds until more is due, or <see cref="Timeout.Infinite"/> to wait for <see cref="Wake"/>.
/// </param>
public sealed class Ticker(Func<int> tick) : IAsyncDisposable
{
    private const int PauseAfterError = 1000;

    private readonly Lock gate = new();
    private readonly Lock ticking = new();
    private Timer? timer;
    private long next = long.MaxValue;

    /// <summary>Calls `tick` as soon as possible.</summary>
    public void Wake() => Plan(0);

    public ValueTask DisposeAsync()
    {
        lock (gate)
        {
            // from now on `Plan` does nothing, because every time is later than 0
            next = 0;
            return timer?.DisposeAsync() ?? default;
        }
    }

    private void Tick()
    {
        lock (gate)
        {
            if (next == 0)
                return;
            next = long.MaxValue;
        }
        int pause = PauseAfterError;
        // if this call comes while the last one still runs, it waits for its end
        lock (ticking)
        {
            try
            {
                pause = tick();
            }
            catch (Exception e)
            {
                Console.Error.WriteLine(e);
            }
        }
        if (pause != Timeout.Infinite)
            Plan(pause);
    }

    private void Plan(int pause)
    {
        lock (gate)
        {
            long time = Environment.TickCount64 + pause;
            if (time >= next)
                return;
            next = time;
            timer ??= new Timer(_ => Tick());
            timer.Change(pause, Timeout.Infinite);
        }
    }
}
