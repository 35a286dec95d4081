using System.Diagnostics;
using System.IO;
using K.HTTP;
using RuneClash.HomeServer;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Players live through a year on a real server, whose calendar advances with them. Everything that they win and pay follows the rules of
/// the game. Their battles are not fought, but have random results.
/// </summary>
internal static class Year
{
    private const int Length = 364;
    private const int Seasons = Length / 28;
    private const int TeamSize = 3;

    /// <summary>Average number of points for one step of the season pass.</summary>
    private const int PassStep = 80;

    /// <summary>Name, battles a day, share of battles that are won, arena runs a week.</summary>
    private static readonly PlayStyle[] Styles =
    [
        new("2 a day", 2, 0.5, 0),
        new("10 a day", 10, 0.5, 1),
        new("30 a day", 30, 0.5, 3),
        new("10, loses 60 %", 10, 0.4, 1),
        new("10, wins 60 %", 10, 0.6, 1),
        new("30, wins 60 %", 30, 0.6, 3),
    ];

    /// <param name="teams">Number of teams of three players for each style.</param>
    /// <param name="only">A part of the style's name; empty = all styles.</param>
    public static void Run(string folder, int teams, string only)
    {
        foreach (PlayStyle style in Styles.Where(style => style.Name.Contains(only, StringComparison.Ordinal)))
        {
            long began = Stopwatch.GetTimestamp();
            List<YearPlayer> players =
            [
                .. Enumerable.Range(0, teams).SelectMany(team => Live(Path.Combine(folder, $"{style.Name} {team}"), style, team)),
            ];
            Tell(style, players);
            Console.WriteLine(
                $"  {players.Count} players, {players.Sum(static player => player.Commands)} commands, "
                    + $"{Stopwatch.GetElapsedTime(began).TotalSeconds:0} s"
            );
        }
    }

    private static YearPlayer[] Live(string folder, PlayStyle style, int seed)
    {
        Directory.CreateDirectory(folder);
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort) = (0, 0);
        long now = new DateTimeOffset(2027, 1, 4, 10, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();
        HomeServer.HomeServer server = new(settings, folder, ContentFolder.FindRepositoryFolder("packed"), null, () => now);
        try
        {
            YearPlayer[] players =
            [
                .. Enumerable.Range(0, TeamSize).Select(number => new YearPlayer(server, style, (seed * TeamSize) + number)),
            ];
            for (int day = 0; day < Length; day++, now += 86400)
            {
                foreach (YearPlayer player in players)
                    player.Live(day, players[0]);
            }
            return players;
        }
        finally
        {
            server.DisposeAsync().AsTask().Wait();
        }
    }

    private static void Tell(PlayStyle style, List<YearPlayer> players)
    {
        double Middle(Func<YearPlayer, double> what) => players.Select(what).Order().ElementAt(players.Count / 2);
        string Day(Func<YearPlayer, double> what) => Middle(what) is < Length and double day ? $"{day:0}" : "next year";
        int[] weeks = [4, 12, 24, 52];
        Console.WriteLine($"{style.Name}");
        Console.WriteLine(
            $"  first day: boxes {Middle(static player => player.Days[0].Boxes)}, cards raised "
                + $"{Middle(static player => player.Days[0].Raised)}"
        );
        foreach (int week in weeks)
        {
            int lastDay = (week * 7) - 1;
            // The pass is read a day earlier, when its season has certainly not ended.
            Console.WriteLine(
                $"  {week} weeks: rank {Middle(player => player.Days[lastDay].Rank)}, deck level "
                    + $"{Middle(player => player.Days[lastDay].Level):0.0}, raised "
                    + $"{Middle(player => player.Days[lastDay].Raised)}, gold "
                    + $"{Middle(player => player.Days[lastDay].Gold):0}, gems "
                    + $"{Middle(player => player.Days[lastDay].Gems):0}, pass step "
                    + $"{Middle(player => player.Days[lastDay - 1].PassPoints / PassStep):0}"
            );
        }
        // Days on which the players reached the last rank; 999 = not within the year. The text shows the median, and in parentheses the
        // 10th and the 90th percentile.
        double[] last = [.. players.Select(static player => player.DayOf(static day => day.Rank == 10)).Order()];
        Console.WriteLine(
            $"  last rank on day {Day(static player => player.DayOf(static day => day.Rank == 10))} ({last[last.Length / 10]}, "
                + $"{last[last.Length * 9 / 10]}); all cards finished on day "
                + $"{Day(static player => player.DayOf(day => day.Raised >= YearPlayer.AllSteps))}"
        );
        Console.WriteLine(
            $"  longest time without a raise {Middle(static player => player.LongestWait)} days; gold a day "
                + $"{Middle(static player => player.GoldWon / Length):0}, gems a season "
                + $"{Middle(static player => player.GemsWon / Seasons):0}; gold lies there for "
                + $"{Middle(static player => player.IdleDays):0.0} days"
        );
        IEnumerable<string> gains = players[0]
            .Gains.OrderByDescending(static gain => gain.Value)
            .Select(static gain => $"{gain.Key} {gain.Value / Seasons}");
        Console.WriteLine($"  gems come from {string.Join(", ", gains)}");
        IEnumerable<string> refused = players
            .SelectMany(static player => player.Refused)
            .GroupBy(static one => one)
            .Select(static same => $"{same.Key} × {same.Count()}");
        Console.WriteLine(
            $"  costumes {Middle(static player => player.Costumes)}, all looks {Middle(static player => player.Looks)}; weeks "
                + $"without anything new {Middle(static player => player.DullWeeks)}; refused commands "
                + $"{string.Join(", ", refused)}"
        );
    }
}

/// <param name="ArenaRuns">Arena runs in a week.</param>
internal sealed record PlayStyle(string Name, int Battles, double WinRate, int ArenaRuns);

/// <summary>A player's state at the end of a day.</summary>
internal readonly record struct DayEnd(int Rank, double Level, int Raised, int Gold, int Gems, int Boxes, int PassPoints, int News);
