using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.HomeServer;

/// <summary>Beats fast while battles run, slowly while somebody waits, and hardly at all when nobody is there.</summary>
/// <param name="beat">Does what is due and says in how many milliseconds there is more.</param>
public sealed class Heart(Func<int> beat) : IAsyncDisposable
{
    private const int Recovery = 1000;

    private readonly Lock gate = new();
    private readonly Lock beating = new();
    private Timer? timer;
    private long next = long.MaxValue;

    /// <summary>Something begins that can't wait for the next beat.</summary>
    public void Wake() => Plan(0);

    public ValueTask DisposeAsync()
    {
        lock (gate)
        {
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
        // a wake-up in the middle of a beat waits for its end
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
