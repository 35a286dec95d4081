/*
 * Runs two long trials and prints their results, without judging them itself. `Storm` lets several
 * forgers attack a server in another process, while an account that takes no part shows whether
 * they changed anything that isn't theirs. `Fairness` starts no server process; it plays many
 * honest battles and adds up what the referee held against the players.
 */
using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>Longer versions of some tests, which themselves run only for seconds.</summary>
internal static class Endurance
{
    private const int Forgers = 6;

    /// <summary>Sends forged and damaged packets: three quarters of them to the HTTP API, the others to the real-time port.</summary>
    public static void Storm(string folder, int packets)
    {
        using ServerProcess server = new(folder);
        server.Start();
        using ScriptedClient honest = new(server.Door, "honest");
        honest.SignIn();
        // Taken before the first forged packet. This client sends nothing during the storm, so a
        // later difference points to something the others did.
        Belongings before = new(honest.Login!);
        long start = Stopwatch.GetTimestamp();
        int accepted = 0;
        Parallel.For(
            0,
            Forgers,
            forger =>
            {
                using ScriptedClient player = new(server.Door, $"forger-{forger}");
                player.SignIn();
                Storm storm = new(server.Door, player, forger);
                // Works in rounds of 1000, and a started round is finished. Of 1,000,000 packets
                // each forger's share is 166,666, which makes 167 rounds.
                for (int left = packets / Forgers; left > 0; left -= 1000)
                {
                    storm.Ask(750);
                    // Waits here because `Parallel.For` doesn't await its body: an async one would
                    // count as finished at its first `await`, and the results would be printed too
                    // early.
                    storm.Talk(250).GetAwaiter().GetResult();
                }
                Interlocked.Add(ref accepted, storm.Accepted);
            }
        );
        // Signs in again to get the account's present state, which is compared with `before`
        // below.
        honest.SignIn();
        Console.WriteLine(
            $"{packets} packets in {Stopwatch.GetElapsedTime(start).TotalSeconds:0} s, {accepted} of them carried out; the "
                + $"server {(server.IsAlive ? "lives" : "is dead")} and has {server.Megabytes:0} MB"
        );
        Console.WriteLine(
            $"an honest player's account has changed in {new Belongings(honest.Login!).Since(before).Count} places; "
                + $"{server.Traces} exceptions went unhandled by their command"
        );
    }

    /// <summary>
    /// Players keep the rules, but have slow connections. The server's <see cref="HomeServer.Referee"/>, which checks their commands, must
    /// not accuse them.
    /// </summary>
    public static void Fairness(int count)
    {
        PlainHost.Start(ContentFolder.FindRepositoryFolder("packed"));
        HonestBattle[] battles = new HonestBattle[count];
        // Each battle writes only its own element, so the array needs no lock.
        Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = 3 }, i => battles[i] = new HonestBattle(i));
        Console.WriteLine(
            $"{count} battles, {battles.Sum(static battle => battle.Commands)} commands, "
                + $"{battles.Sum(static battle => battle.OddCards)} of them for copied and changed cards"
        );
        Console.WriteLine(
            $"the referee saw {battles.Sum(static battle => battle.Fouls.Sum())} fouls, at most "
                + $"{battles.Max(static battle => battle.Fouls.Max())} of one player, and another winner in "
                + $"{battles.Count(static battle => !battle.IsSame)} battles"
        );
    }
}
