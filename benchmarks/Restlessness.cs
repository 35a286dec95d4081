using System.Diagnostics;
using System.Globalization;
using System.IO;
using RuneClash.ContentTool.Host;
using RuneClash.HomeServer;
using RuneClash.Tests.Live;

namespace RuneClash.Benchmarks;

/// <summary>Four games against one server for hours, ten times as fast as people: touched, fought in, cut off and killed by chance.</summary>
internal static class Restlessness
{
    private const int Players = 4, Haste = 10;

    /// <summary>Seconds after which a game is killed, at most.</summary>
    private const int LongestLife = 900;

    private static readonly Dictionary<string, int> faults = [];

    public static int Run(double hours)
    {
        string folder = Directory.CreateTempSubdirectory("restless-").FullName;
        HomeSettings settings = HomeSettings.Load(folder);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        string root = Path.GetDirectoryName(ContentFolder.FindRepositoryFolder("packed"))!;
        using Process server = Start(Path.Combine(root, "src/HomeServer/bin/Release/net10.0/RuneClash.HomeServer.dll"), folder, $"--speed={Haste}");
        Stopwatch watch = Stopwatch.StartNew();
        double seconds = hours * 3600 / Haste;
        System.Threading.Tasks.Parallel.For(0, Players, new() { MaxDegreeOfParallelism = Players }, number =>
        {
            Random whims = new(number);
            for (int life = 1; watch.Elapsed.TotalSeconds < seconds; life++)
            {
                int left = (int)(seconds - watch.Elapsed.TotalSeconds) + 1, span = Math.Min(left, whims.Next(LongestLife / 10, LongestLife));
                using Process game = Start(Environment.ProcessPath!.EndsWith("dotnet", StringComparison.Ordinal) ? typeof(Restlessness).Assembly.Location : Environment.ProcessPath, "restless", folder, $"restless-{number}", (number * 1000 + life).ToString(CultureInfo.InvariantCulture), left.ToString(CultureInfo.InvariantCulture));
                game.OutputDataReceived += (_, line) => Hear(number, life, line.Data);
                game.BeginOutputReadLine();
                if (!game.WaitForExit(TimeSpan.FromSeconds(span)))
                    game.Kill();
                game.WaitForExit();
                Console.WriteLine($"{number}.{life} killed after {watch.Elapsed.TotalMinutes * Haste / 60:0.0} hours; the server uses {MemoryOf(server)} MB");
            }
        });
        Console.WriteLine(server.HasExited ? $"The server ended with {server.ExitCode}." : $"The server uses {MemoryOf(server)} MB.");
        if (!server.HasExited)
            server.Kill();
        Console.WriteLine($"{hours} hours in {watch.Elapsed.TotalMinutes:0} minutes; {faults.Count} kinds of faults");
        return faults.Count;
    }

    public static int Play(string folder, string player, int seed, int seconds)
    {
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        RestlessGame.Run(player, ContentFolder.FindRepositoryFolder("packed"), seed, Haste, seconds, Console.WriteLine);
        return 0;
    }

    private static long MemoryOf(Process own)
    {
        own.Refresh();
        return own.HasExited ? 0 : own.WorkingSet64 >> 20;
    }

    private static Process Start(string program, params string[] words) =>
        Process.Start(new ProcessStartInfo("dotnet", [program, .. words]) { RedirectStandardOutput = words[0] == "restless" })!;

    private static void Hear(int player, int life, string? line)
    {
        if (line is not { Length: > 0 })
            return;
        lock (faults)
        {
            // the same one again and again is one
            string kind = new([.. line.Where(static letter => !char.IsDigit(letter))]);
            if (line[0] != '#')
                faults[kind] = faults.GetValueOrDefault(kind) + 1;
            if (faults.GetValueOrDefault(kind) < 2)
                Console.WriteLine($"{player}.{life} {line}");
        }
    }
}
