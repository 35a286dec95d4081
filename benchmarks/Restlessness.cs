using System.Diagnostics;
using System.Globalization;
using System.IO;
using Gantry;
using RuneClash.Tests.Live;

namespace RuneClash.Benchmarks;

/// <summary>
/// Four games play on one server for hours of game time, at ten times the normal speed. Random input controls them, their connections are
/// cut, and their processes are killed at random moments.
/// </summary>
internal static class Restlessness
{
    private const int Players = 4;
    private const int Speed = 10;

    /// <summary>Seconds of real time after which a game is killed at the latest.</summary>
    private const int LongestLife = 900;

    /// <summary>Number of measurements of the server's memory that are needed to judge whether it grows.</summary>
    private const int Samples = 40;

    /// <summary>
    /// The server's memory counts as growing if the average of the last quarter of its measurements is more than this many times that of
    /// the second quarter.
    /// </summary>
    private const double Growth = 1.3;

    private static readonly Dictionary<string, int> faults = [];
    private static readonly List<long> memoryUses = [];

    public static int Run(double hours)
    {
        string folder = Directory.CreateTempSubdirectory("restless-").FullName;
        HomeSettings settings = HomeSettings.Load(folder);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        string root = Path.GetDirectoryName(ContentFolder.FindRepositoryFolder("packed"))!;
        // "books" starts a home server that also checks the players' gold and gems
        using Process server = Start(
            Path.Combine(root, "benchmarks/Server/bin/Release/net10.0/RuneClash.ServerBenchmarks.dll"),
            "books",
            folder,
            $"{Speed}"
        );
        server.OutputDataReceived += static (_, line) => Report("server", line.Data);
        server.BeginOutputReadLine();
        Stopwatch watch = Stopwatch.StartNew();
        double seconds = hours * 3600 / Speed;
        System.Threading.Tasks.Parallel.For(
            0,
            Players,
            new() { MaxDegreeOfParallelism = Players },
            number =>
            {
                Random random = new(number);
                for (int life = 1; watch.Elapsed.TotalSeconds < seconds; life++)
                {
                    int left = (int)(seconds - watch.Elapsed.TotalSeconds) + 1;
                    int span = Math.Min(left, random.Next(LongestLife / 10, LongestLife));
                    int seed = number * 1000 + life;
                    // runs `Play` in a process of its own
                    using Process game = Start(
                        typeof(Restlessness).Assembly.Location,
                        "restless",
                        folder,
                        $"restless-{number}",
                        seed.ToString(CultureInfo.InvariantCulture),
                        left.ToString(CultureInfo.InvariantCulture)
                    );
                    game.OutputDataReceived += (_, line) => Report($"{number}.{life}", line.Data);
                    game.BeginOutputReadLine();
                    if (!game.WaitForExit(TimeSpan.FromSeconds(span)))
                        game.Kill();
                    game.WaitForExit();
                    long memory = MemoryOf(server);
                    lock (memoryUses)
                        memoryUses.Add(memory);
                    Console.WriteLine(
                        $"{number}.{life} killed after {watch.Elapsed.TotalMinutes * Speed / 60:0.0} hours; the server uses {memory} MB"
                    );
                }
            }
        );
        // Ignores the first quarter, because the memory of a new server grows at first.
        int quarter = memoryUses.Count / 4;
        if (
            memoryUses.Count >= Samples
            && memoryUses[^quarter..].Average() > Growth * memoryUses[quarter..(memoryUses.Count / 2)].Average()
        )
            Report("server", "uses more and more memory");
        Console.WriteLine(server.HasExited ? $"The server ended with {server.ExitCode}." : $"The server uses {MemoryOf(server)} MB.");
        if (!server.HasExited)
            server.Kill();
        Console.WriteLine($"{hours} hours in {watch.Elapsed.TotalMinutes:0} minutes; {faults.Count} kinds of faults");
        return faults.Count;
    }

    public static int Play(string folder, string player, int seed, int seconds)
    {
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        // In the game, the window sees to this, but there is no window here. Without this call the C library would keep freed memory.
        Gantry.Device.WarmMemory.KeepLittle();
        PictureMemory pictures = new();
        using SceneRenderer renderer = new(pictures);
        Engine.Renderer = renderer;
        RestlessGame.Run(
            player,
            ContentFolder.FindRepositoryFolder("packed"),
            seed,
            Speed,
            seconds,
            line => Console.WriteLine(IsSummary(line) ? $"{line}, {pictures.Holdings}" : line)
        );
        return 0;
    }

    /// <returns>Megabytes; 0 if the process has ended.</returns>
    private static long MemoryOf(Process process)
    {
        process.Refresh();
        return process.HasExited ? 0 : process.WorkingSet64 >> 20;
    }

    private static Process Start(string program, params string[] arguments) =>
        Process.Start(
            new ProcessStartInfo("dotnet", [program, .. arguments])
            {
                RedirectStandardOutput = true,
                // the same kind of garbage collector as in the programs for players
                Environment = { ["DOTNET_gcServer"] = arguments[0] == "books" ? "1" : "0" },
            }
        )!;

    /// <summary>Whether a line sums up what happened. All other lines count as faults.</summary>
    private static bool IsSummary(string line) => line[0] == '#';

    private static void Report(string source, string? line)
    {
        if (line is not { Length: > 0 })
            return;
        lock (faults)
        {
            // Messages that differ only in their numbers count as the same fault.
            string kind = new([.. line.Where(static letter => !char.IsDigit(letter))]);
            if (!IsSummary(line))
                faults[kind] = faults.GetValueOrDefault(kind) + 1;
            if (faults.GetValueOrDefault(kind) < 2)
                Console.WriteLine($"{source} {line}");
        }
    }
}
