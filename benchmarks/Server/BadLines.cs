using System.Collections.Concurrent;
using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.HomeServer;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Battles of two players over slow and unsteady connections that are sometimes interrupted, with clocks that differ. Both players must see
/// the same state in each frame, and they and the server must find the same result.
/// </summary>
internal static class BadLines
{
    /// <summary>Milliseconds that data needs in each direction.</summary>
    private const int Delay = 200;

    /// <summary>Milliseconds by which this delay varies.</summary>
    private const int Jitter = 50;

    /// <summary>Percentage of players whose connection is interrupted for some seconds.</summary>
    private const int Cut = 30;

    /// <summary>Percentage of players who leave the battle and come back.</summary>
    private const int Left = 30;

    /// <summary>Number of battles at the same time.</summary>
    private const int AtOnce = 60;

    private static readonly ConcurrentDictionary<long, ScriptedClient> first = new();
    private static int begun;
    private static int compared;
    private static int wrong;
    private static int cuts;
    private static int returns;
    private static long frames;

    public static async Task<int> Run(string folder, int battles)
    {
        string packed = ContentFolder.FindRepositoryFolder("packed");
        HomeSettings settings = HomeSettings.Load(folder);
        settings.opponentWait = float.MaxValue;
        HurriedClock clock = new();
        await using HomeServer.HomeServer server = new(settings, folder, packed, () => clock.Now);
        await server.Start();
        long start = Stopwatch.GetTimestamp();
        Task[] players = [.. Enumerable.Range(0, Math.Min(AtOnce, battles) * 2).Select(number => Task.Run(() => PlayOn(number)))];
        Task all = Task.WhenAll(players);
        while (await Task.WhenAny(all, Task.Delay(30_000)) != all)
            Tell();
        await all;
        Tell();
        return wrong + (compared == battles ? 0 : 1);

        void Tell() =>
            Console.WriteLine(
                $"{Stopwatch.GetElapsedTime(start).TotalSeconds, 5:0} s: {compared} battles, {frames} frames, {cuts} cuts, "
                    + $"{returns} returns; {wrong} differ"
            );

        async Task PlayOn(int number)
        {
            System.Random chance = new(number);
            for (int round = 0; Interlocked.Increment(ref begun) <= battles * 2; round++)
            {
                using BadLine line = new(server.RealTimePort, Delay, Jitter, () => clock.Now);
                ScriptedClient player = new(ServerDoor.To(server) with { RealTimePort = line.Port }, $"player-{number}")
                {
                    Lead = chance.Next(450),
                };
                try
                {
                    player.SignIn();
                    int leaveAt = chance.Next(100) < Left ? chance.Next(5_000, 170_000) : int.MaxValue;
                    using CancellationTokenSource over = new();
                    if (chance.Next(100) < Cut)
                        _ = CutOnce(line, chance.Next(10_000, 170_000), chance.Next(1_000, 10_000), over.Token);
                    await player.Fight(leaveAt);
                    player.Dispose();
                    await over.CancelAsync();
                    Interlocked.Add(ref returns, player.HasReturned ? 1 : 0);
                    if (!first.TryAdd(player.GameId, player) && first.TryRemove(player.GameId, out ScriptedClient? other))
                        Compare(player, other);
                }
                catch (Exception e)
                {
                    Interlocked.Increment(ref wrong);
                    Console.WriteLine($"battle {player.GameId} of {number}: {e.Message}");
                }
            }
        }

        async Task CutOnce(BadLine line, int at, int milliseconds, CancellationToken over)
        {
            for (long due = clock.Now + at; clock.Now < due; await Task.Delay(20, CancellationToken.None))
            {
                if (over.IsCancellationRequested)
                    return;
            }
            line.Cut(milliseconds);
            Interlocked.Increment(ref cuts);
        }
    }

    private static void Compare(ScriptedClient one, ScriptedClient other)
    {
        int different = one.Hashes.Zip(other.Hashes).TakeWhile(static pair => pair.First == pair.Second).Count();
        bool isSame =
            different == one.Hashes.Count
            && different == other.Hashes.Count
            && one.Seen == other.Seen
            && one.End!.result == (int)one.Seen
            && other.End!.result == (int)one.Seen;
        Interlocked.Add(ref frames, one.Hashes.Count);
        Interlocked.Increment(ref compared);
        if (isSame)
            return;
        Interlocked.Increment(ref wrong);
        Console.WriteLine(
            $"battle {one.GameId}: alike up to frame {different} of {one.Hashes.Count} and {other.Hashes.Count}; seen "
                + $"{one.Seen} and {other.Seen}, told {one.End!.result} and {other.End!.result}; returns {one.HasReturned} "
                + $"{other.HasReturned}"
        );
    }

    /// <summary>A fast clock that slows down when the players can't follow.</summary>
    private sealed class HurriedClock
    {
        /// <summary>Milliseconds by which this clock advances in one millisecond of real time.</summary>
        private const int Haste = 30;

        /// <summary>
        /// Milliseconds by which the clock advances at most in one step. If a step were longer than the time between two pings, the server
        /// would leave out pings.
        /// </summary>
        private const int LongestStep = 75;

        private long now = 1;

        public HurriedClock() => _ = Run();

        public long Now => Interlocked.Read(ref now);

        private async Task Run()
        {
            for (long last = Stopwatch.GetTimestamp(); ; )
            {
                await Task.Delay(1);
                // give the thread pool time for the work that the players have queued
                await Task.Run(static () => { });
                long time = Stopwatch.GetTimestamp();
                Interlocked.Add(
                    ref now,
                    Math.Clamp((long)(Stopwatch.GetElapsedTime(last, time).TotalMilliseconds * Haste), 1, LongestStep)
                );
                last = time;
            }
        }
    }
}
