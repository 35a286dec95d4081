using System.Globalization;
using System.IO;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using K.HTTP;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace RuneClash.HomeServer;

/// <summary>All servers that the game talks to, in one process.</summary>
public sealed class HomeServer : IAsyncDisposable
{
    /// <summary>Largest request in bytes. An unmodified client never sends as much.</summary>
    private const int LongestRequest = 64 * 1024;

    /// <summary>Number of HTTP connections that one computer may have. A game needs only a few.</summary>
    private const int MostFromOne = 200;

    /// <summary>Milliseconds between two updates of the running battles.</summary>
    private const int BattleInterval = 10;

    /// <summary>Milliseconds between two updates of the players who wait for a battle.</summary>
    private const int MatchInterval = 100;

    private readonly AccountStore accounts;
    private readonly Battles battles;
    private readonly ChatHall chat;
    private readonly Gate gate;
    private readonly Ticker battleTicker;
    private readonly Ticker hallTicker;
    private readonly WebApplication site;
    private readonly HomeSettings settings;
    private readonly ConnectionLimit callers = new(MostFromOne);

    /// <summary>
    /// Limits the threads that wait for the accounts, because only one at a time can use them, and battles need threads, too.
    /// </summary>
    private readonly SemaphoreSlim waiting = new(Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>
    /// Limits how many card trainings the server checks at the same time. It replays the whole training for that, which takes long. There
    /// are at least two places, so that a second request of the same player can reach <see cref="Sessions.Session.Judge"/> while the first
    /// one runs, and is refused there.
    /// </summary>
    private readonly SemaphoreSlim trainings = new(Math.Max(2, Environment.ProcessorCount / 2));

    /// <summary>
    /// The TLS certificate. Loading it can create a new one and change the fingerprint in the settings. On a computer that only has a copy
    /// of the settings, the fingerprint must stay that of the real server. If `host` is an IP address, a server that is started there can't
    /// open its port for battles. So this port is opened first, and the certificate is loaded only after that.
    /// </summary>
    private readonly Lazy<SslServerAuthenticationOptions> seal;

    private Task lastNews = Task.CompletedTask;
    private bool isBusy;

    /// <param name="folder">
    /// Folder with the settings. It also contains the accounts, unless the settings name another folder for them.
    /// </param>
    /// <param name="content">Folder with the packed content.</param>
    /// <param name="clock">Milliseconds of a steady clock, for battles and the search for opponents. Tests let it run faster.</param>
    /// <param name="calendar">Seconds since 1970. Tests set it to other days.</param>
    public HomeServer(HomeSettings settings, string folder, string content, Func<long>? clock = null, Func<long>? calendar = null)
    {
        this.settings = settings;
        seal = new(() => HouseCertificate.Load(settings, folder));
        // `Build` and `LoadRules` don't depend on each other. They run at the same time, to shorten the start.
        Task<WebApplication> building = Task.Run(() => Build(settings, folder, content));
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        LoadRules(content);

        Func<long> now = calendar ?? (static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        clock ??= static () => Environment.TickCount64;
        Sessions sessions = new();
        accounts = OpenAccounts(settings, folder);
        MatchMaker maker = new(accounts, now);
        battles = new Battles(clock) { EmoticonsOf = maker.EmoticonsOf, Calendar = now };
        chat = new ChatHall(accounts, now);
        MatchHall matches = new(battles, maker, sessions, chat, settings.opponentWait, clock);
        matches.OfferEnded += chat.WithdrawOffer;
        // `matches` and `chat` may have to wait for the accounts. The battles have a timer of their own, so that this doesn't delay them.
        battleTicker = new Ticker(() =>
        {
            battles.Tick();
            Rest();
            return battles.Count > 0 ? BattleInterval : Timeout.Infinite;
        });
        hallTicker = new Ticker(() =>
        {
            matches.Tick();
            int next = chat.Tick();
            if (battles.Count > 0)
                battleTicker.Wake();
            return matches.Count > 0 ? MatchInterval
                : chat.Count > 0 ? next
                : Timeout.Infinite;
        });
        gate = new Gate(settings.Own, settings.tcpPort, settings.IsSealed ? seal : null, sessions, matches, battles, chat);
        gate.Spoken += battleTicker.Wake;
        gate.Spoken += hallTicker.Wake;
        gate.Open();
        if (settings.IsSealed)
            _ = seal.Value;
        Api = new GameApi(
            accounts,
            sessions,
            battles,
            chat,
            new TcpServer
            {
                serverId = Gate.ServerId,
                host = settings.host,
                port = gate.Port,
                name = "home",
                region = "home",
            },
            now
        )
        {
            Teaches = settings.lessons,
        };
        battles.Began += room => TellPresence(room, now());
        battles.Ended += room => End(room, sessions, now());
        site = building.GetAwaiter().GetResult();
    }

    public GameApi Api { get; }

    /// <summary>
    /// Called for each request, so that a benchmark can read it and its reply. When it returns null, the request is answered as usual.
    /// </summary>
    public Func<HttpContext, RequestDelegate, Task?>? Disturb { get; set; }

    /// <summary>The address on which the server listens. It contains the real port when the settings leave that open.</summary>
    public string Address => site.Urls.First();

    public int RealTimePort => gate.Port;

    /// <summary>Number of real-time connections.</summary>
    public int Lines => gate.Lines;

    /// <summary>
    /// Number of battles that are not closed yet. Battles that all players have left are included, because the players can return, and the
    /// result counts.
    /// </summary>
    public int RunningBattles => battles.Count;

    public async Task Start()
    {
        await site.StartAsync();
        _ = Task.Run(Rehearse);
    }

    /// <summary>Ends when the operating system or Ctrl+C asks the process to stop.</summary>
    public Task Asked => site.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await hallTicker.DisposeAsync();
        await battleTicker.DisposeAsync();
        gate.Close();
        battles.Dispose();
        await site.DisposeAsync();
        accounts.Dispose();
    }

    /// <summary>
    /// Signs in a temporary account and sends a request to itself, so that the runtime has compiled the code before the first player needs
    /// it.
    /// </summary>
    private async Task Rehearse()
    {
        Api.Rehearse();
        Uri address = new(Address);
        using TcpClient self = new();
        await self.ConnectAsync(address.Host, address.Port);
        await using Stream line = settings.Open(self);
        await line.WriteAsync("POST /api HTTP/1.1\r\nHost: home\r\nContent-Length: 0\r\n\r\n"u8.ToArray());
        await line.ReadExactlyAsync(new byte[1]);
    }

    internal static AccountStore OpenAccounts(HomeSettings settings, string folder)
    {
        string file = settings.AccountsFile(folder);
        if (settings is { isNew: false, accounts.Length: > 0 } && !Directory.Exists(settings.accounts))
            throw new AccountsUnusable(AccountsTrouble.Missing, file);
        // an empty file is left by a failed copy or a power cut; starting without accounts would hide the loss
        if (!settings.isNew && new FileInfo(file) is { Exists: true, Length: 0 })
            throw new AccountsUnusable(AccountsTrouble.Damaged, file, new InvalidDataException("The file is empty."));
        AccountStore opened = new(file);
        try
        {
            settings.Learn(folder, static known => known.isNew = false);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // the settings may belong to another user, and this server may only read them
            Console.Error.WriteLine(e.Message);
        }
        return opened;
    }

    private static void LoadRules(string content)
    {
        PlainHost host = PlainHost.Start(content);
        ServerTables.Load();
        // print errors of the battle logic, and don't collect them
        host.Log.SetLogLevel(LogicLogLevel.ERROR);
        host.Log.Clear();
        host.Log.Written += line =>
        {
            Console.Error.WriteLine(line.Text);
            host.Log.Clear();
        };
    }

    private WebApplication Build(HomeSettings settings, string folder, string content)
    {
        // the default builder would read settings files of its own, and watch all folders below the current one for changes
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new());
        builder.Logging.AddConsole().SetMinimumLevel(LogLevel.Warning);
        builder.Services.AddRoutingCore();
        builder
            .WebHost.UseKestrelCore()
            .ConfigureKestrel(server =>
            {
                server.Limits.MaxRequestBodySize = LongestRequest;
                server.Listen(
                    settings.Own,
                    settings.httpPort,
                    listen =>
                    {
                        listen.Protocols = HttpProtocols.Http1;
                        listen.Use(next =>
                            async line =>
                            {
                                if (callers.Admit(line.RemoteEndPoint) is not { } leave)
                                {
                                    line.Abort();
                                    return;
                                }
                                try
                                {
                                    await next(line);
                                }
                                finally
                                {
                                    leave();
                                }
                            }
                        );
                        if (settings.IsSealed)
                            listen.UseHttps(new TlsHandshakeCallbackOptions { OnConnection = _ => ValueTask.FromResult(seal.Value) });
                    }
                );
            });
        WebApplication made = builder.Build();
        made.Use((context, next) => Disturb?.Invoke(context, next) ?? next(context));
        made.MapPost("/api", Answer);
        made.MapGet(settings.Mark, static () => Results.Ok());
        new ContentPages(new ContentShelf(content, Path.Combine(folder, "content")), settings).Map(made);
        return made;
    }

    /// <summary>Frees memory after the last battle.</summary>
    private void Rest()
    {
        if (isBusy && battles.Count == 0)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        isBusy = battles.Count > 0;
    }

    private void End(BattleRoom room, Sessions sessions, long now)
    {
        // a cancelled battle has no result, and must not make other battles wait for the accounts
        if (room.Winner != null)
        {
            Api.Do(() =>
            {
                BattleResults.Apply(accounts, room, now);
                ReplayKeeper.Keep(accounts, room, uid => sessions.Find(uid)?.Build?.Data ?? "", now);
                if (room.IsFriendly && room.Seats.FirstOrDefault(static seat => seat.LastWords.Length > 0) is { } teller)
                    chat.Say(accounts.Find(teller.Player.uid)!, teller.LastWords);
            });
        }
        TellPresence(room, now);
    }

    /// <summary>
    /// Tells the friends and the team of each player that his battle has begun or ended. Runs in the background, because it needs the
    /// accounts, and no battle may wait for those. The calls run one after the other, so that the news keep their order.
    /// </summary>
    private void TellPresence(BattleRoom room, long now)
    {
        string cmd = room.IsOver ? "unsetIngame" : "setIngame";
        lock (battles)
        {
            lastNews = lastNews.ContinueWith(
                _ =>
                {
                    // leaves out players who never joined this battle, and those who have joined another one since then (`HasLeft`)
                    foreach (Seat seat in room.Seats.Where(static seat => seat is { HasJoined: true, HasLeft: false }))
                    {
                        chat.Play(
                            seat.Player.uid,
                            new K.ChatPackets.UserIngameStatus
                            {
                                cmd = cmd,
                                uid = seat.Player.uid,
                                fuid = room.Seats.FirstOrDefault(other => other != seat)?.Player.uid ?? room.Setup.Ai?.uid ?? 0,
                                gameId = room.GameId,
                                modeId = (int)room.Mode,
                                serverId = Gate.ServerId,
                                friendly = room.IsFriendly ? 1 : 0,
                                timestamp = now,
                            }
                        );
                    }
                },
                TaskScheduler.Default
            );
        }
    }

    private async Task<IResult> Answer(HttpRequest request)
    {
        using MemoryStream frame = new();
        await request.Body.CopyToAsync(frame);
        ConnectionInfo line = request.HttpContext.Connection;
        bool isNeighbour = line.RemoteIpAddress is { } from && !IPAddress.IsLoopback(from) && !from.Equals(line.LocalIpAddress);
        byte[] asked = frame.ToArray();
        SemaphoreSlim turn = Api.TakesLong(asked) ? trainings : waiting;
        await turn.WaitAsync(request.HttpContext.RequestAborted);
        try
        {
            return Results.Bytes(Api.Answer(asked, request.Host.Host.Trim('[', ']'), isNeighbour ? line.RemoteIpAddress : null));
        }
        finally
        {
            turn.Release();
        }
    }
}
