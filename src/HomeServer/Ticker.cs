using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.HomeServer;

/// <summary>Calls `beat` again and again, at intervals that `beat` itself decides.</summary>
/// <param name="beat">
/// Does the work that is due and returns the milliseconds until the next call, or <see cref="Timeout.Infinite"/> to wait for <see
/// cref="Wake"/>.
/// </param>
public sealed class Heart(Func<int> beat) : IAsyncDisposable
{
    private const int Recovery = 1000;

    private readonly Lock gate = new();
    private readonly Lock beating = new();
    private Timer? timer;
    private long next = long.MaxValue;

    /// <summary>Calls `beat` as soon as possible, because something has begun that can't wait.</summary>
    public void Wake() => Plan(0);

    public ValueTask DisposeAsync()
    {
        lock (gate)
        {
            // no beat is planned any more, because every time is later than 0
            next = 0;
            return timer?.DisposeAsync() ?? default;
        }
    }

    private void Beat()
    {
        lock (gate)
        {
            if (next == 0)
                return;
            next = long.MaxValue;
        }
        int pause = Recovery;
        // if this call comes while the last one still runs, it waits for its end
        lock (beating)
        {
            try
            {
                pause = beat();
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
            timer ??= new Timer(_ => Beat());
            timer.Change(pause, Timeout.Infinite);
        }
    }
}
