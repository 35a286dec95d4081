using System.Globalization;
using System.IO;
using RuneClash.Benchmarks.Server;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
string folder = Directory.CreateTempSubdirectory("server-benchmark-").FullName;
try
{
    switch (args)
    {
        case ["start"]:
            StartTimes.Run(folder);
            break;
        case ["battles"] or ["battles", _] or ["battles", _, "sealed"]:
            BattlesAtOnce.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 200, args.Contains("sealed"));
            break;
        case ["crowd", string home, string size]:
            BattlesAtOnce.BeCrowd(home, int.Parse(size, CultureInfo.InvariantCulture));
            break;
        case ["books", string home, string speed]:
            await Books.Run(home, int.Parse(speed, CultureInfo.InvariantCulture));
            break;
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
            Kills.Run(
                args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1000,
                args.Length > 2 ? int.Parse(args[2], CultureInfo.InvariantCulture) : 0
            );
            break;
        case ["year", ..] when args.Length <= 3:
            Year.Run(folder, args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 2, args.ElementAtOrDefault(2) ?? "");
            break;
        default:
            if (args.Length > 0)
                Console.Error.WriteLine($"{string.Join(' ', args)}: unknown. There are");
            Console.WriteLine(
                """
                start           how soon the server serves, how long a sign-in takes, what it uses when nobody is there
                battles [200] [sealed] so many battles at once: how long a command is on its way, on this machine or as between two
                lines [1000]    so many battles over bad lines: each frame and the end must be the same for both players and the server
                players [100000] so many accounts: how long a ranking and a refusal take
                storm [1000000] so many forged and damaged packets
                year [2] [10 a] so many teams of three players live a year on a real server, of all styles or of one
                season          players of all kinds through a season's change: points, place and prize before and after
                fair [300]      so many honest battles over slow lines: the referee may see no foul
                kills [1000] [0] servers killed so often during their players' days, with wrong clocks among them, by the plan of that number: the books must balance
                """
            );
            return 1;
    }
    return 0;
}
catch (Exception e) when (e is InvalidOperationException or AggregateException or FormatException)
{
    // caught here, so that everything that was started has been disposed before
    Console.Error.WriteLine(e.GetBaseException().Message);
    return 1;
}
finally
{
    Directory.Delete(folder, true);
}
