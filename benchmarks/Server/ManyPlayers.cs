using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Threading;
using K.HTTP;
using Microsoft.Data.Sqlite;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Measures a server with many accounts. However many there are, it must answer a request for the ranking within 50 ms and refuse an
/// invalid request within 1 ms, and no battle may wait for such requests.
/// </summary>
internal static class ManyPlayers
{
    /// <summary>User id of the first copied account.</summary>
    private const int FirstCopy = 200_001;

    /// <summary>How often each request is measured.</summary>
    private const int Times = 200;
    private const int Battles = 5;

    /// <summary>Time in which the battles begin and run while nobody asks for the ranking.</summary>
    private static readonly TimeSpan Warming = TimeSpan.FromSeconds(10);

    public static void Run(string folder, int players)
    {
        using ServerProcess server = new(folder);
        server.Start();
        using (ScriptedClient first = new(server.Door, "first"))
            first.SignIn();
        server.Kill();
        Copy(Path.Combine(folder, "accounts.db"), players);

        long begun = Stopwatch.GetTimestamp();
        server.Start();
        Console.WriteLine(
            $"{players} accounts; the server is there after {Stopwatch.GetElapsedTime(begun).TotalMilliseconds:0} ms and uses "
                + $"{server.Megabytes:0} MB"
        );
        // one of the copied accounts
        using ScriptedClient player = new(server.Door, $"copy-{FirstCopy + (players / 2)}") { Device = "first" };
        player.SignIn();
        Measure(server, "a request that asks for nothing", () => player.Ask<RefreshResponse>(new RefreshRequest()));
        Measure(server, "a refused one", () => player.Ask<NickChangeResponse>(new NickChangeRequest { nick = "" }));
        Measure(server, "one's own place", () => player.Ask<RankerRankResponse>(new RankerRankRequest()));
        Measure(server, "the ranking", () => player.Ask<RankerListResponse>(new RankerListRequest()));

        ConcurrentQueue<double> silences = new();
        BattlesAtOnce.Play(server.Door, "fighter", Battles, wait: time => silences.Enqueue(time.TotalMilliseconds));
        Thread.Sleep(Warming);
        double alone = silences.Max();
        silences.Clear();
        for (int i = 0; i < Times * 5; i++)
            player.Ask<RankerListResponse>(new RankerListRequest());
        Console.WriteLine(
            $"{Battles} battles meanwhile: what the server says every {BattlesAtOnce.Beat} ms was late by at most "
                + $"{silences.Max() - BattlesAtOnce.Beat:0} ms, without rankings by {alone - BattlesAtOnce.Beat:0} ms"
        );
    }

    private static void Measure(ServerProcess server, string what, Action ask)
    {
        long first = Stopwatch.GetTimestamp();
        ask();
        double cold = Stopwatch.GetElapsedTime(first).TotalMilliseconds;
        double[] times = new double[Times];
        TimeSpan before = server.ProcessorTime;
        for (int i = 0; i < Times; i++)
        {
            long start = Stopwatch.GetTimestamp();
            ask();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        double work = (server.ProcessorTime - before).TotalMilliseconds / Times;
        Array.Sort(times);
        Console.WriteLine(
            $"{what}: first {cold:0.0} ms, then half within {times[Times / 2]:0.00} ms, 99 % within "
                + $"{times[Times * 99 / 100]:0.00} ms; {work:0.00} ms of the processor for each"
        );
    }

    /// <summary>Adds copies of the first account, with 0 to 2999 points in the ranking of this season.</summary>
    private static void Copy(string path, int players)
    {
        using SqliteConnection file = new($"Data Source={path};Pooling=False");
        file.Open();
        using SqliteCommand command = file.CreateCommand();
        command.CommandTimeout = 0;
        int last = FirstCopy + players - 1;
        // Columns: `player` has id and state, `player_sign` has id, pid, team and points, `standing` has id, place, board and points. The
        // place is not a rank: 0 marks a player's points in the current season. The board is the season's key.
        command.CommandText = $"""
            BEGIN;
            CREATE TEMP TABLE more AS WITH RECURSIVE one(id) AS 
                (SELECT {FirstCopy} UNION ALL SELECT id + 1 FROM one WHERE id < {last}) SELECT id FROM one;
            INSERT INTO player
                SELECT more.id, json_set(state, '$.pid', 'copy-' || more.id, '$.user.uid', more.id,
                    '$.pvp.seasonPoint', more.id % 3000, '$.pvp.seasonPlayCount', 20)
                FROM more, (SELECT state FROM player LIMIT 1);
            INSERT INTO player_sign SELECT id, 'copy-' || id, 0, id % 3000 FROM more;
            INSERT INTO standing SELECT more.id, 0, (SELECT state ->> '$.pvp.seasonKey' FROM player LIMIT 1), more.id % 3000 FROM more;
            COMMIT;
            """;
        command.ExecuteNonQuery();
    }
}
