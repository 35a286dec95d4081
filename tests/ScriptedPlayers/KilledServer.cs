using System.Diagnostics;
using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.HomeServer.Scripted;

/// <summary>
/// A server that is killed at random moments and sometimes has a wrong clock, while players use it. Each time from its start to its end is
/// called a life. A life in which players fight battles is called an evening.
/// </summary>
internal sealed class KilledServer(string folder, int seed) : IDisposable
{
    private const int Players = 4;

    /// <summary>One of this many players also fights a battle in an evening, after the requests of his <see cref="PlayerDay"/>.</summary>
    private const int Fighters = 6;

    /// <summary>Battles run this many times as fast.</summary>
    private const int Speed = 60;

    /// <summary>Largest number of players who fight in one evening.</summary>
    private const int Tables = 2;

    /// <summary>Percentage of lives with a wrong clock.</summary>
    private const int WrongClocksInHundred = 33;

    /// <summary>Percentage of lives that are evenings. If no player waits for a battle, an ordinary life takes place instead.</summary>
    private const int EveningsInHundred = 8;

    /// <summary>In a third of the evenings, the server is killed within this many milliseconds after it is ready.</summary>
    private const int LongestBattle = 6000;

    /// <summary>
    /// In the other evenings, the server is killed within this many milliseconds after the end of a battle, about when the result is
    /// stored.
    /// </summary>
    private const int LongestEnd = 150;

    /// <summary>In some lives, the server is killed within this many milliseconds after its start, perhaps before it is ready.</summary>
    private const int LongestStart = 1000;

    /// <summary>Ordinary lives end before this number of requests.</summary>
    private const int MostRequests = 100;

    /// <summary>Milliseconds within which the server is killed after a client begins to send the last request.</summary>
    private const int LongestRequest = 4;

    /// <summary>A life with a wrong clock can end early. It then has fewer requests than this.</summary>
    private const int LastLook = 12;

    /// <summary>Hours by which a wrong clock is ahead or behind.</summary>
    private static readonly int[] WrongHours = [1, 24, 7 * 24, 31 * 24, 365 * 24];

    private readonly System.Random chance = new(seed);
    private readonly ServerProcess server = new(folder, Speed);
    private readonly List<PlayerDay> days = [];
    private readonly List<PlayerDay> fighters = [];
    private readonly Queue<string> lives = new();
    private int left = int.MaxValue;

    public int Kills { get; private set; }

    public int WrongClocks { get; private set; }

    public int Evenings { get; private set; }

    public IReadOnlyList<PlayerDay> Days => days;

    /// <summary>
    /// Starts and kills the server <paramref name="kills"/> times while players use it. Throws when an account is not as its player left
    /// it, or when a request was carried out in part or twice.
    /// </summary>
    /// <param name="over">Ends the test earlier.</param>
    public void Live(int kills, CancellationToken over = default)
    {
        try
        {
            PlayerDay[] today = [.. Enumerable.Range(0, Players).Select(_ => NewDay())];
            for (; Kills < kills && !over.IsCancellationRequested; Kills++)
            {
                int kind = chance.Next(100);
                if (kind < WrongClocksInHundred)
                    LookIn(today, WrongHours[chance.Next(WrongHours.Length)] * 3600 * (chance.Next(2) == 0 ? 1 : -1));
                else if (kind < WrongClocksInHundred + EveningsInHundred && fighters.Count > 0)
                    Fight();
                else
                    Live(today);
            }
            Begin("the last life", int.MaxValue);
            Array.ForEach(today, static day => day.GoOn());
            days.ForEach(static day => day.LookBack());
        }
        catch (Exception e)
        {
            throw new InvalidOperationException(
                $"{e.GetBaseException().Message}\nServer {seed}, whose accounts lie in {folder}, had "
                    + $"{string.Join("; ", lives)}.\n{e.GetBaseException().StackTrace}",
                e
            );
        }
    }

    public void Dispose()
    {
        days.ForEach(static day => day.Dispose());
        server.Dispose();
    }

    /// <param name="requests">The server is killed at the request with this number, if it gets so many.</param>
    private void Begin(string life, int requests, int wrong = 0, Action<Process>? begun = null)
    {
        lives.Enqueue(life);
        if (lives.Count > 5)
            lives.Dequeue();
        left = requests;
        server.Start(begun, wrong);
    }

    private void Live(PlayerDay[] today)
    {
        Task killing = Task.CompletedTask;
        int requests = chance.Next(1, MostRequests);
        int start = chance.Next(8) == 0 ? chance.Next(LongestStart) : -1;
        Begin(
            start < 0 ? $"a life of {requests} requests" : $"a life of {start} ms",
            requests,
            begun: process => killing = start < 0 ? killing : KillLater(process, start)
        );
        Parallel.For(0, Players, player => today[player] = PlayUntilItIsGone(today[player]));
        End(killing);
    }

    /// <summary>The players sign in while the clock is wrong, and some of them send their next request.</summary>
    private void LookIn(PlayerDay[] today, int wrong)
    {
        int requests = chance.Next(2) == 0 ? int.MaxValue : chance.Next(1, LastLook);
        Begin(
            $"a life with a clock that is wrong by {wrong / 3600} hours" + (requests < int.MaxValue ? $", of {requests} requests" : ""),
            requests,
            wrong
        );
        Parallel.ForEach(today, static day => TryTo(day.LookIn));
        End(Task.CompletedTask);
        WrongClocks++;
    }

    private void Fight()
    {
        bool isCut = chance.Next(3) == 0;
        int when = chance.Next(isCut ? LongestBattle : LongestEnd);
        Task killing = Task.CompletedTask;
        Begin($"an evening that ends {when} ms after a battle's {(isCut ? "begin" : "end")}", int.MaxValue);
        Process process = server.Process!;
        if (isCut)
            killing = KillLater(process, when);
        PlayerDay[] tonight = [.. fighters.Take(Tables)];
        Parallel.ForEach(
            tonight,
            day =>
                TryTo(() =>
                {
                    day.Fight(isCut ? static () => { } : () => killing = KillLater(process, when));
                    lock (days)
                        fighters.Remove(day);
                })
        );
        End(killing);
        Evenings++;
    }

    private void End(Task killing)
    {
        server.Kill();
        killing.Wait();
    }

    private static async Task KillLater(Process process, int milliseconds)
    {
        await Task.Delay(milliseconds);
        process.Kill();
        await process.WaitForExitAsync();
    }

    /// <returns>false when the server went away meanwhile.</returns>
    private static bool TryTo(Action act)
    {
        try
        {
            act();
            return true;
        }
        catch (HttpRequestException)
        {
            return false;
        }
    }

    private PlayerDay PlayUntilItIsGone(PlayerDay day)
    {
        // if the server was killed, the player's day goes on in a later life
        while (TryTo(day.GoOn))
        {
            lock (days)
            {
                if (day.IsFighter)
                    fighters.Add(day);
            }
            day = NewDay();
        }
        return day;
    }

    private byte[] Ask(byte[] frame)
    {
        if (Interlocked.Decrement(ref left) == 0)
        {
            // uses a thread of its own, because the thread pool is busy with the players
            Process process = server.Process!;
            long end = Stopwatch.GetTimestamp() + chance.Next((int)(Stopwatch.Frequency / 1000 * LongestRequest));
            new Thread(() =>
            {
                SpinWait.SpinUntil(() => Stopwatch.GetTimestamp() > end);
                try
                {
                    process.Kill();
                }
                catch (InvalidOperationException)
                {
                    // on a busy computer, this life of the server may already be over
                }
            }).Start();
        }
        return server.Door.Ask(frame);
    }

    private PlayerDay NewDay()
    {
        lock (days)
        {
            days.Add(
                new PlayerDay(new ServerDoor(Ask, server.Settings.tcpPort), $"{seed}-{days.Count}")
                {
                    IsFighter = days.Count % Fighters == Fighters - 1,
                }
            );
            return days[^1];
        }
    }
}
