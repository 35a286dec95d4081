using System.Globalization;
using System.IO;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Connections;

namespace RuneClash.HomeServer;

/// <summary>Starts the home server, and ends it when it is no longer needed.</summary>
internal static partial class Program
{
    private const string Option = "--";
    private const string WithClients = "--with-clients";
    private const string Speed = "--speed=";
    private const string Clock = "--clock=";

    /// <summary>
    /// Time for which a server with `--with-clients` stays after its last client has left, so that a restarted game still finds it. When
    /// such a server starts, it waits at most this long for the ports of one that is about to end.
    /// </summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Time between two looks at the clients. It is shorter than the start of a game, so that no game finds a server with old content.
    /// </summary>
    private static readonly TimeSpan Look = TimeSpan.FromSeconds(0.1);

    /// <param name="args">
    /// The folder with the settings; without it, the usual one is used. `--with-clients` ends the server with its last client. For tests,
    /// `--speed=40` lets battles run 40 times as fast, and `--clock=-3600` sets the calendar back by an hour.
    /// </param>
    private static async Task<int> Main(string[] args)
    {
        if (SystemParts.Miss() is { } missing)
        {
            Console.Error.WriteLine(missing);
            return 1;
        }
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        LossyConsole.Begin();
        WorkingFolder.Repair();
        if (Array.Find(args, static arg => !IsKnown(arg)) is { } unknown)
        {
            Console.Error.WriteLine(
                $"{unknown}: unknown option, or its value is not a number. The options are {WithClients}, {Speed}40 and {Clock}-3600."
            );
            return 2;
        }
        string folder = args.FirstOrDefault(static arg => !arg.StartsWith(Option, StringComparison.Ordinal)) ?? HomeSettings.UsualFolder;
        int speed = NumberOf(args, Speed, 1);
        int clockError = NumberOf(args, Clock, 0);
        HomeSettings settings;
        try
        {
            settings = HomeSettings.Load(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Console.Error.WriteLine($"The server can't use its settings: {e.Message}");
            return 1;
        }
        bool endsWithClients = args.Contains(WithClients);
        if (endsWithClients)
        {
            // Ctrl+C and closing the terminal would end this server, too. Others may still play on it, so it leaves the terminal.
            if (!OperatingSystem.IsWindows())
                _ = LeaveTerminal();
            await settings.WaitForPorts(folder, Patience);
        }
        try
        {
            await Serve(folder, settings, endsWithClients, speed, clockError);
            return 0;
        }
        catch (AccountsUnusable e)
        {
            Console.Error.WriteLine(e.Message);
            return (int)e.Trouble;
        }
        catch (Exception e) when (e is SocketException or IOException or ArgumentOutOfRangeException)
        {
            Console.Error.WriteLine(
                $"The home server can't listen on {settings.host}, ports {settings.httpPort} and {settings.tcpPort}: "
                    + $"{e.Message.TrimEnd('.')}. Other ports can be set in {Path.Combine(folder, HomeSettings.FileName)}."
            );
            // If another home server used these accounts, `AccountsUnusable` would have been thrown. So something else uses the port. A
            // server that a game has started chooses other ports for its next start.
            bool isPortUsed =
                e is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse } || e.InnerException is AddressInUseException;
            if (endsWithClients && isPortUsed)
                settings.GoElsewhere(folder);
            return 1;
        }
    }

    private static bool IsKnown(string arg) =>
        !arg.StartsWith(Option, StringComparison.Ordinal)
        || arg == WithClients
        || Array.Exists(
            [Speed, Clock],
            name => arg.StartsWith(name, StringComparison.Ordinal) && int.TryParse(arg.AsSpan(name.Length), out _)
        );

    private static int NumberOf(string[] args, string name, int usual)
    {
        string? arg = Array.Find(args, arg => arg.StartsWith(name, StringComparison.Ordinal));
        return arg != null && int.TryParse(arg.AsSpan(name.Length), out int number) ? number : usual;
    }

    [LibraryImport("libc", EntryPoint = "setsid")]
    private static partial int LeaveTerminal();

    private static async Task Serve(string folder, HomeSettings settings, bool endsWithClients, int speed, int clockError)
    {
        WakingClock clock = new(static () => Environment.TickCount64);
        string content = Repository.Find("packed") ?? Path.Combine(AppContext.BaseDirectory, "packed");
        DateTime made = LastChange(content);
        await using HomeServer server = new(
            settings,
            folder,
            content,
            () => clock.Now * speed,
            () => DateTimeOffset.UtcNow.ToUnixTimeSeconds() + clockError
        );
        await server.Start();
        Console.WriteLine(
            $"The server of Rune Clash listens on {settings.host}, ports {settings.httpPort} and {settings.tcpPort}. Its "
                + $"settings are in {Path.Combine(folder, HomeSettings.FileName)}."
        );
        await (endsWithClients ? Task.WhenAny(server.Asked, BeAlone(server, () => LastChange(content) != made)) : server.Asked);
    }

    /// <summary>
    /// Ends when for <see cref="Patience"/> there was no client and no running battle. Adds up its own pauses instead of reading a clock,
    /// because time in which the computer slept must not count: the clients are still there afterwards.
    /// </summary>
    /// <param name="isOutdated">Whether the server has old content or an old program. It then ends with its last client.</param>
    private static async Task BeAlone(HomeServer server, Func<bool> isOutdated)
    {
        TimeSpan alone = default;
        while (alone < Patience && (alone == default || !isOutdated()))
        {
            await Task.Delay(Look);
            bool isUsed = server.Lines > 0 || server.RunningBattles > 0;
            alone = isUsed ? default : alone + Look;
        }
    }

    /// <summary>When the content was packed or the program was built for the last time.</summary>
    private static DateTime LastChange(string content) =>
        Directory
            .EnumerateFiles(AppContext.BaseDirectory, "RuneClash.*.dll")
            .Append(Path.Combine(content, ContentShelf.Ledger))
            .Max(File.GetLastWriteTimeUtc);
}
