using System;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Net;
using System.Threading;
using System.Threading.Tasks;
using K.HTTP;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using RuneClash.ContentTool.Host;

namespace RuneClash.HomeServer;

/// <summary>All servers that the game talks to, in one process.</summary>
public sealed class HomeServer : IAsyncDisposable
{
    /// <summary>More than any honest request has.</summary>
    private const int LongestRequest = 64 * 1024;

    private const int TickEvery = 10;

    private readonly AccountStore accounts;
    private readonly WebApplication site;
    private readonly Gate gate;
    private readonly Timer ticks;

    /// <param name="folder">Where accounts are kept when the settings say nothing else.</param>
    /// <param name="content">The packed content, or its sources.</param>
    /// <param name="clock">Milliseconds of a steady clock by which battles run; tests let it run fast.</param>
    /// <param name="calendar">Seconds since 1970.</param>
    public HomeServer(HomeSettings settings, string folder, string content, Func<long>? clock = null, Func<long>? calendar = null)
    {
        Func<long> now = calendar ?? (static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        _ = PlainHost.Start(content);
        ServerTables.Load();
        accounts = new AccountStore(Path.Combine(settings.accounts.Length > 0 ? settings.accounts : folder, "accounts.db"));
        clock ??= static () => Environment.TickCount64;
        Sessions sessions = new();
        Battles battles = new(clock);
        MatchHall matches = new(battles, new MatchMaker(accounts, now), sessions, settings.opponentWait, clock);
        ChatHall chat = new(accounts, now);
        gate = new Gate(IPAddress.Parse(settings.host), settings.tcpPort, sessions, matches, battles, chat);
        gate.Open();
        TcpServer realTime = new() { serverId = Gate.ServerId, host = settings.host, port = gate.Port, name = "home", region = "home" };
        Api = new GameApi(accounts, sessions, battles, chat, realTime, now);
        battles.Began += room => TellPresence(chat, room, now());
        battles.Ended += room =>
        {
            Api.Do(() =>
            {
                BattleResults.Apply(accounts, room, now());
                ReplayKeeper.Keep(accounts, room, uid => sessions.Find(uid)?.Data ?? "", now());
                foreach (Seat seat in room.Seats.Where(seat => room.IsFriendly && seat.LastWords.Length > 0))
                    chat.Say(accounts.Find(seat.Player.uid)!, seat.LastWords);
            });
            TellPresence(chat, room, now());
        };
        ticks = new Timer(_ => Tick(matches, battles, chat), null, TickEvery, TickEvery);

        WebApplicationBuilder builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning);
        builder.WebHost.UseUrls(string.Create(CultureInfo.InvariantCulture, $"http://{settings.host}:{settings.httpPort}"));
        builder.WebHost.ConfigureKestrel(server => server.Limits.MaxRequestBodySize = LongestRequest);
        site = builder.Build();
        site.Use((context, next) => Disturb?.Invoke(context, next) ?? next(context));
        site.MapPost("/api", Answer);
        new ContentPages(new ContentShelf(content, Path.Combine(folder, "content")), settings).Map(site);
    }

    public GameApi Api { get; }

    /// <summary>Lets tests stall, cut or falsify what goes out.</summary>
    public Func<HttpContext, RequestDelegate, Task?>? Disturb { get; set; }

    /// <summary>Where the server was really found, when its settings left the port open.</summary>
    public string Address => site.Urls.First();

    public int RealTimePort => gate.Port;

    /// <summary>How many clients hold a line.</summary>
    public int Lines => gate.Lines;

    public Task Start() => site.StartAsync();

    /// <summary>Ends when the system or the keyboard asks the process to.</summary>
    public Task Asked => site.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await ticks.DisposeAsync();
        gate.Close();
        await site.DisposeAsync();
        accounts.Dispose();
    }

    private static void TellPresence(ChatHall chat, BattleRoom room, long now)
    {
        foreach (Seat seat in room.Seats)
        {
            chat.Play(seat.Player.uid, new K.ChatPackets.UserIngameStatus
            {
                cmd = room.IsOver ? "unsetIngame" : "setIngame",
                uid = seat.Player.uid,
                fuid = room.Seats.FirstOrDefault(other => other != seat)?.Player.uid ?? room.Setup.Ai?.uid ?? 0,
                gameId = room.GameId,
                modeId = (int)room.Mode,
                serverId = Gate.ServerId,
                friendly = room.IsFriendly ? 1 : 0,
                timestamp = now,
            });
        }
    }

    private static void Tick(MatchHall matches, Battles battles, ChatHall chat)
    {
        // a slow moment is made up for by the next tick, not by two at once
        if (!Monitor.TryEnter(battles))
            return;
        try
        {
            matches.Tick();
            battles.Tick();
            chat.Tick();
        }
        catch (Exception e)
        {
            Console.Error.WriteLine(e);
        }
        finally
        {
            Monitor.Exit(battles);
        }
    }

    private async Task<IResult> Answer(HttpRequest request)
    {
        using MemoryStream frame = new();
        await request.Body.CopyToAsync(frame);
        return Results.Bytes(Api.Answer(frame.ToArray()));
    }
}
