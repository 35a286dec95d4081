using System.Diagnostics;
using System.Threading;
using K.HTTP;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Measures the start of the server. It must be ready in under a second, answer a complete sign-in in under 300 ms, and use no processor
/// time while nobody plays.
/// </summary>
internal static class StartTimes
{
    /// <summary>Milliseconds from the moment when the server is ready to the sign-in. A player sees the title in this time.</summary>
    private const int Title = 1000;

    private const int Starts = 9;

    /// <summary>Milliseconds for which the idle server is measured.</summary>
    private const int Idle = 20_000;

    public static void Run(string folder)
    {
        using ServerProcess server = new(folder);
        double[] ready = new double[Starts];
        double[] work = new double[Starts];
        double[] first = new double[Starts];
        double[] second = new double[Starts];
        for (int i = 0; i < Starts; i++)
        {
            long start = Stopwatch.GetTimestamp();
            server.Start();
            ready[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            work[i] = server.ProcessorTime.TotalMilliseconds;
            Thread.Sleep(Title);
            first[i] = SignIn(server.Door, $"new-{i}");
            second[i] = SignIn(server.Door, $"new-{i}");
            if (i < Starts - 1)
                server.Kill();
        }
        Thread.Sleep(2000);
        TimeSpan before = server.ProcessorTime;
        Thread.Sleep(Idle);
        Console.WriteLine($"ready after {Median(ready):0} ms (best {ready.Min():0}), of which it worked {Median(work):0} ms");
        Console.WriteLine($"sign-in, 5 requests: {Median(first):0} ms as the first one of a new player, {Median(second):0} ms again");
        Console.WriteLine(
            $"idle: {server.Megabytes:0} MB, {(server.ProcessorTime - before).TotalMilliseconds * 1000 / Idle:0.0} ms of "
                + "processor time a second"
        );
    }

    private static double SignIn(ServerDoor door, string pid)
    {
        using ScriptedClient client = new(door, pid);
        long start = Stopwatch.GetTimestamp();
        client.Ask<ChannelAccountInfoResponse>(new ChannelAccountInfoRequest(pid));
        client.Ask<LoginPreResponse>(new LoginPreRequest());
        client.SignIn();
        client.Ask<ModeListResponse>(new ModeListRequest());
        client.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static double Median(double[] values) => values.Order().ElementAt(values.Length / 2);
}
