using System.Diagnostics;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Kills servers at random moments and gives them wrong clocks. At the end, their databases must contain exactly what the players' requests
/// add up to.
/// </summary>
internal static class Kills
{
    private const int Servers = 4;

    /// <summary>Milliseconds between two lines that tell the progress.</summary>
    private const int Tell = 20_000;

    /// <summary>
    /// What is counted: its name in the output, the beginning of its keys in <see cref="Belongings"/>, and the query that adds it up in the
    /// database.
    /// </summary>
    private static readonly (string Name, string Belongings, string Sql)[] Goods =
    [
        (
            "gems",
            $"item {Prize.Gems}",
            $"SELECT SUM(value ->> 'count') FROM player, json_each(state, '$.items') WHERE value ->> 'itemId' = {Prize.Gems}"
        ),
        (
            "gold",
            $"item {Prize.Gold}",
            $"SELECT SUM(value ->> 'count') FROM player, json_each(state, '$.items') WHERE value ->> 'itemId' = {Prize.Gold}"
        ),
        ("copies", "copies of ", "SELECT SUM(value ->> 'count') FROM player, json_each(state, '$.cards')"),
        ("levels", "level of ", "SELECT SUM((value ->> 'level') - 1) FROM player, json_each(state, '$.cards')"),
    ];

    /// <param name="seed">Selects the random plans of the servers; 0 is the usual value.</param>
    public static void Run(int kills, int seed)
    {
        long start = Stopwatch.GetTimestamp();
        // this folder is kept when something is wrong
        string folder = Directory.CreateTempSubdirectory("killed-servers-").FullName;
        PlainHost.Start(ContentFolder.FindRepositoryFolder("packed"));
        // This server is never started. The others use the encryption key in its settings, because this process can use only one such key.
        using ServerProcess keys = new(Path.Combine(folder, "keys"));
        KilledServer[] servers =
        [
            .. Enumerable
                .Range(seed, Servers)
                .Select(i =>
                {
                    string home = Path.Combine(folder, $"{i}");
                    ServerProcess.Share(keys.Settings, home);
                    return new KilledServer(home, i);
                }),
        ];
        using CancellationTokenSource over = new();
        using Timer teller = new(
            _ =>
                Console.WriteLine(
                    $"{Stopwatch.GetElapsedTime(start).TotalSeconds, 5:0} s: {servers.Sum(static server => server.Kills)} kills"
                ),
            null,
            Tell,
            Tell
        );
        try
        {
            // `(kills + i) / Servers` divides the kills evenly. The sum is `kills`, also if there is a remainder.
            Task.WaitAll([
                .. servers.Select(
                    (server, i) => Task.Factory.StartNew(() => Live(server, (kills + i) / Servers, over), TaskCreationOptions.LongRunning)
                ),
            ]);
        }
        finally
        {
            Array.ForEach(servers, static server => server.Dispose());
        }
        PlayerDay[] days = [.. servers.SelectMany(static server => server.Days)];
        Console.WriteLine(
            $"{servers.Sum(static server => server.Kills)} kills in {Stopwatch.GetElapsedTime(start).TotalSeconds:0} s, "
                + $"{servers.Sum(static server => server.WrongClocks)} with a wrong clock and "
                + $"{servers.Sum(static server => server.Evenings)} around battles; {days.Length} players, "
                + $"{days.Sum(static day => day.Battles)} battles rewarded"
        );
        Console.WriteLine(
            $"deeds cut in the middle: {days.Sum(static day => day.Kept)} were done once, {days.Sum(static day => day.Undone)} not at all"
        );
        Balance(days, [.. servers.Select((_, i) => Path.Combine(folder, $"{seed + i}", "accounts.db"))]);
        Directory.Delete(folder, true);
    }

    private static void Live(KilledServer server, int kills, CancellationTokenSource over)
    {
        try
        {
            server.Live(kills, over.Token);
        }
        catch
        {
            over.Cancel();
            throw;
        }
    }

    private static void Balance(PlayerDay[] days, string[] files)
    {
        Write("", [.. Goods.Select(static one => one.Name)]);
        long[] sum = Count(days.Select(static day => day.First!));
        Write("all players at first", [.. sum.Select(static count => $"{count:N0}")]);
        foreach (
            IGrouping<string, Dictionary<string, long>> kind in days.SelectMany(static day => day.Done)
                .GroupBy(static done => done.Deed, static done => done.Changes)
                .OrderBy(static kind => kind.Key, StringComparer.Ordinal)
        )
        {
            long[] changes = Count(kind);
            sum = [.. sum.Zip(changes, static (before, more) => before + more)];
            Write($"{kind.Count()} × {kind.Key}", [.. changes.Select(static count => $"{count:+#,0;-#,0;0}")]);
        }
        Write("makes", [.. sum.Select(static count => $"{count:N0}")]);
        long[] found = [.. Goods.Select(one => files.Sum(file => Ask(file, one.Sql)))];
        Write("in the files", [.. found.Select(static count => $"{count:N0}")]);
        if (!found.SequenceEqual(sum))
            throw new InvalidOperationException($"The books don't balance: see {Path.GetDirectoryName(files[0])} and its neighbours.");

        static void Write(string name, string[] columns) =>
            Console.WriteLine($"{name, -36}{string.Concat(columns.Select(static column => $"{column, 12}"))}");

        static long[] Count(IEnumerable<Dictionary<string, long>> all) =>
            [
                .. Goods.Select(one =>
                    all.Sum(has =>
                        has.Where(own => own.Key.StartsWith(one.Belongings, StringComparison.Ordinal)).Sum(static own => own.Value)
                    )
                ),
            ];
    }

    private static long Ask(string path, string sql)
    {
        using SqliteConnection file = new($"Data Source={path};Pooling=False");
        file.Open();
        using SqliteCommand command = file.CreateCommand();
        command.CommandText = sql;
        return (long)command.ExecuteScalar()!;
    }
}
