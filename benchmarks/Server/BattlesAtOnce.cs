using System.Collections.Concurrent;
using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;
using RuneClash.HomeServer;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Measures some of many battles that are played at the same time. Of 100 commands, 99 should come back to their sender in under 5 ms, and
/// no battle should wait 100 ms for a ping that is due.
/// </summary>
internal static class BattlesAtOnce
{
    private static readonly TimeSpan Warming = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan Measuring = TimeSpan.FromSeconds(60);

    /// <summary>
    /// Number of battles whose players are measured. The others are played in another process, so that they delay the measured ones less.
    /// </summary>
    private const int Measured = 25;

    /// <summary>Bytes that can be used without a garbage collection, so that none distorts the measured times.</summary>
    private const long Memory = 200_000_000;

    /// <summary>Milliseconds between two pings of the server in each battle.</summary>
    public const int Beat = 150;

    /// <param name="isSealed">Uses TLS, as between two computers.</param>
    public static void Run(string folder, int battles, bool isSealed)
    {
        using ServerProcess server = new(folder, host: isSealed ? OwnPorts.Address : null);
        server.Start();
        using Process crowd = Process.Start("dotnet", [Environment.GetCommandLineArgs()[0], "crowd", folder, $"{battles - Measured}"]);
        ConcurrentQueue<double> times = new();
        ConcurrentQueue<double> silences = new();
        Play(
            server.Door,
            "measured",
            Measured,
            time => times.Enqueue(time.TotalMilliseconds),
            time => silences.Enqueue(time.TotalMilliseconds)
        );

        Thread.Sleep(Warming);
        times.Clear();
        silences.Clear();
        GC.TryStartNoGCRegion(Memory);
        using Echo machine = new();
        TimeSpan before = server.ProcessorTime;
        TimeSpan players = PlayersTime();
        long start = Stopwatch.GetTimestamp();
        Thread.Sleep(Measuring);
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        double[] sorted = [.. times.Order()];
        double[] bare = machine.Times;
        Console.WriteLine(
            $"{battles} battles{(server.Settings.IsSealed ? " on sealed lines" : "")}; of {sorted.Length} commands half were "
                + $"back within {At(sorted, 0.5):0.00} ms, 99 % within {At(sorted, 0.99):0.00} ms, all within {At(sorted, 1):0.0} ms"
        );
        Console.WriteLine($"what the server says every {Beat} ms was late by at most {silences.Max() - Beat:0} ms");
        Console.WriteLine($"a bare echo on this machine meanwhile: {At(bare, 0.5):0.00}, {At(bare, 0.99):0.00} and {At(bare, 1):0.0} ms");
        Console.WriteLine(
            $"the server uses {(server.ProcessorTime - before).TotalSeconds / seconds:0.00} processors and "
                + $"{server.Megabytes:0} MB, the players {(PlayersTime() - players).TotalSeconds / seconds:0.00} processors"
        );
        crowd.Kill();
        crowd.WaitForExit();

        static double At(double[] sorted, double share) => sorted[(int)((sorted.Length - 1) * share)];

        TimeSpan PlayersTime()
        {
            crowd.Refresh();
            return crowd.TotalProcessorTime + Environment.CpuUsage.TotalTime;
        }
    }

    /// <summary>Plays battles, each with two players of its own, and then waits until it is killed.</summary>
    public static void BeCrowd(string folder, int battles)
    {
        HomeSettings settings = HomeSettings.Load(folder);
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        Play(ServerDoor.To(settings), "crowd", battles);
        Thread.Sleep(Timeout.Infinite);
    }

    public static void Play(ServerDoor door, string name, int battles, Action<TimeSpan>? measure = null, Action<TimeSpan>? wait = null)
    {
        PlainHost.Start(ContentFolder.FindRepositoryFolder("packed"));
        for (int i = 0; i < battles * 2; i++)
        {
            ScriptedClient player = new(door, $"{name}-{i}") { IsHasty = true };
            player.CommandCameBack += measure;
            player.Waited += wait;
            player.SignIn();
            _ = Task.Run(() => player.Fight());
        }
    }
}
