/*
 * Chooses a benchmark by the first argument and runs it, with defaults for numbers that are left
 * out. Most commands work in a new temporary folder, which is deleted at the end, whether they
 * succeed or fail. The exit code is 0 after success and 1 after a caught exception or an unknown
 * command; `lines` and `season` determine their own.
 */
using System.Globalization;
using System.IO;
using RuneClash.Benchmarks.Server;

// Numbers are printed with a decimal point whatever the computer's language is, also by threads
// that the benchmarks start.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
string folder = Directory.CreateTempSubdirectory("server-benchmark-").FullName;
// A mistyped number arrives below as a `FormatException` from `int.Parse`, and failures in
// parallel work as an `AggregateException`, of which only the innermost cause is printed.
try
{
    switch (args)
    {
        case ["start"]:
            StartTimes.Run(folder);
            break;
        // `sealed` is recognized only as the third word, after the number. With another third word
        // no pattern matches, and the list of commands appears.
        case ["battles"] or ["battles", _] or ["battles", _, "sealed"]:
            BattlesAtOnce.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 200, args.Contains("sealed"));
            break;
        // `battles` starts this command in a second process. It is not in the list below, because nobody types it.
        case ["crowd", string home, string size]:
            // Doesn't return: the crowd sleeps until the process that started it kills it. It uses
            // the folder of that process, `home`, because it needs the settings of the server
            // there.
            BattlesAtOnce.BeCrowd(home, int.Parse(size, CultureInfo.InvariantCulture));
            break;
        // The benchmark `restless` starts this command, which is not in the list below either.
        case ["books", string home, string speed]:
            await Books.Run(home, int.Parse(speed, CultureInfo.InvariantCulture));
            break;
        // `..` matches any number of further words, so the condition sends a call with too many of
        // them to the list of commands instead of ignoring them.
        case ["lines", ..] when args.Length <= 2:
            return await BadLines.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1000);
        case ["players", ..] when args.Length <= 2:
            ManyPlayers.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 100_000);
            break;
        case ["storm", ..] when args.Length <= 2:
            Endurance.Storm(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1_000_000);
            break;
        case ["season"]:
            return await SeasonChange.Run(folder) ? 0 : 1;
        case ["fair", ..] when args.Length <= 2:
            Endurance.Fairness(args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 300);
            break;
        case ["kills", ..] when args.Length <= 3:
            // Doesn't get `folder`, because it creates one of its own that must outlast a failure,
            // whereas this one is deleted in any case.
            Kills.Run(
                args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1000,
                args.Length > 2 ? int.Parse(args[2], CultureInfo.InvariantCulture) : 0
            );
            break;
        case ["year", ..] when args.Length <= 3:
            Year.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 2, args.ElementAtOrDefault(2) ?? "");
            break;
        default:
            // Without arguments only the list is printed. The complaint goes to the error stream,
            // the list to the normal output, and both cases return 1.
            if (args.Length > 0)
                Console.Error.WriteLine($"{string.Join(' ', args)}: unknown command. The commands are:");
            Console.WriteLine(
                """
                start                   how long the server takes to start and to answer a sign-in, and what it uses while nobody plays
                battles [200] [sealed]  how long a command takes while 200 battles run; sealed = with TLS, as between two computers
                lines [1000]            1000 battles over bad connections: both players and the server must see the same
                players [100000]        how long a ranking and a refusal take with 100000 accounts
                storm [1000000]         sends a million forged and damaged packets
                year [2] [10 a]         two teams of three players for each style, or for one, live through a year
                season                  players of all kinds at the end of a season: points, place and prize before and after it
                fair [300]              300 battles of honest players with slow connections: the referee must not accuse them
                kills [1000] [0]        kills servers 1000 times while players use them; the second number selects the random plan
                """
            );
            return 1;
    }
    return 0;
}
catch (Exception e) when (e is InvalidOperationException or AggregateException or FormatException)
{
    // An exception that isn't caught ends the program without calling `Dispose`. The servers that it has started would go on running.
    Console.Error.WriteLine(e.GetBaseException().Message);
    return 1;
}
finally
{
    // Also runs after each `return` above. By then the commands have left their `using` scopes, so
    // the servers they held there are disposed before their files are deleted.
    Directory.Delete(folder, true);
}
