using System.IO;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Threading;
using System.Threading.Tasks;
using K.Network;
using K.NetworkPackets;
using MatchCmdNo = K.MatchPackets.MatchCmdNo;

namespace RuneClash.HomeServer;

/// <summary>
/// Accepts the connections for matches (the search for opponents), battles and chat, which share one port. The first message that is not a
/// ping decides what a connection is for.
/// </summary>
/// <param name="seal">TLS options; null = connections don't use TLS, because only this computer can connect.</param>
public sealed class Gate(
    IPAddress address,
    int port,
    Lazy<SslServerAuthenticationOptions>? seal,
    Sessions sessions,
    MatchHall matches,
    Battles battles,
    ChatHall chat
)
{
    /// <summary>Clients expect an id for each server. Here all of them are the same process.</summary>
    public const int ServerId = 1;

    /// <summary>Highest number of open connections.</summary>
    private const int MostLines = 2000;

    /// <summary>
    /// For each IPv4 address or IPv6 network, the highest number of connections whose player the server doesn't know yet. Each running game
    /// keeps one such connection open, so that the server doesn't end.
    /// </summary>
    private const int MostStrangers = 200;

    /// <summary>Time limit for the TLS handshake.</summary>
    private static readonly TimeSpan GreetWithin = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Highest number of connections of one player. A game has four at most, but the server may not have noticed yet that earlier ones have
    /// ended.
    /// </summary>
    private const int MostOfOne = 10;

    /// <summary>
    /// Seconds of silence after which TCP checks whether the other computer is still there. After a power cut nothing closes the
    /// connection.
    /// </summary>
    private const int AskAfter = 60;

    /// <summary>Seconds after which an unanswered check is repeated.</summary>
    private const int AskEvery = 10;

    private readonly ConnectionLimit strangers = new(MostStrangers);
    private readonly Dictionary<long, List<Line>> proven = [];
    private readonly TcpListener listener = new(address, port);
    private int lines;

    /// <summary>Number of open connections.</summary>
    public int Lines => lines;

    /// <summary>Raised when the <see cref="Line.Role"/> of a connection was set.</summary>
    public event Action? Spoken;

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Open()
    {
        listener.Start();
        sessions.Ending += PartFrom;
        _ = Listen();
    }

    public void Close() => listener.Stop();

    private async Task Listen()
    {
        while (true)
        {
            try
            {
                TcpClient client = await listener.AcceptTcpClientAsync();
                _ = Serve(client);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException)
            {
                if (listener.Server is not { IsBound: true })
                    return;
            }
        }
    }

    private async Task Serve(TcpClient client)
    {
        using TcpClient own = client;
        Action? known = null;
        int all = Interlocked.Increment(ref lines);
        try
        {
            known = strangers.Admit(client.Client.RemoteEndPoint);
            if (all > MostLines || known == null || await Greet(client) is not { } stream)
                return;
            Line line = new(client, stream, sessions);
            line.Proven += known;
            line.Proven += () => Keep(line);
            await line.Run(Direct);
            Forget(line);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // the client has already disconnected
        }
        finally
        {
            Interlocked.Decrement(ref lines);
            known?.Invoke();
        }
    }

    /// <summary>
    /// Remembers a connection of a player, and closes his oldest one if there are too many. So a player whose connection breaks again and
    /// again can still come back.
    /// </summary>
    private void Keep(Line line)
    {
        Line? oldest = null;
        lock (proven)
        {
            if (!proven.TryGetValue(line.Uid, out List<Line>? own))
            {
                own = [];
                proven.Add(line.Uid, own);
            }
            own.Add(line);
            if (own.Count > MostOfOne)
            {
                oldest = own[0];
                own.RemoveAt(0);
            }
        }
        oldest?.Close();
    }

    /// <summary>
    /// Closes the match and battle connections of a player who signs in again. Otherwise his older client would wait for a match or a
    /// battle that can't go on. The chat closes his older connection itself when the new one arrives.
    /// </summary>
    private void PartFrom(long uid)
    {
        Line[] older;
        lock (proven)
            older = proven.TryGetValue(uid, out List<Line>? own) ? [.. own] : [];
        foreach (Line line in older.Where(line => line.Role != null && line.Role != chat))
            SendAway(
                line,
                line.Role == matches
                    ? new K.MatchPackets.MatchError { _retcode = (int)TcpResult.MATCHERR_NO_SESSION }
                    : new Error { _retcode = (int)TcpResult.PVPERR_NO_SESSION }
            );
    }

    /// <param name="reason">
    /// An error that says that there is no session. By it the client knows that its account is now used elsewhere.
    /// </param>
    private static void SendAway(Line line, Command reason)
    {
        line.Send(reason);
        line.Close();
    }

    private void Forget(Line line)
    {
        lock (proven)
        {
            if (proven.TryGetValue(line.Uid, out List<Line>? own) && own.Remove(line) && own.Count == 0)
                proven.Remove(line.Uid);
        }
    }

    /// <returns>null when the TLS handshake has failed.</returns>
    private async Task<Stream?> Greet(TcpClient client)
    {
        client.NoDelay = true;
        client.Client.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        client.Client.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, AskAfter);
        client.Client.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, AskEvery);
        if (seal == null)
            return client.GetStream();
        SslStream stream = new(client.GetStream());
        try
        {
            using CancellationTokenSource patience = new(GreetWithin);
            await stream.AuthenticateAsServerAsync(seal.Value, patience.Token);
            return stream;
        }
        catch (Exception e) when (e is IOException or AuthenticationException or OperationCanceledException or ObjectDisposedException)
        {
            await stream.DisposeAsync();
            return null;
        }
    }

    /// <summary>Handles the messages of a connection until its <see cref="Line.Role"/> is set.</summary>
    /// <param name="json">
    /// null = the message was encrypted with the key of a session that has ended, because the player has signed in again.
    /// </param>
    private void Direct(Line line, int command, string? json)
    {
        if (json == null)
            SendAway(
                line,
                command switch
                {
                    (int)MatchCmdNo.Request or (int)MatchCmdNo.LumenTvRequest => new K.MatchPackets.MatchError
                    {
                        _retcode = (int)TcpResult.MATCHERR_NO_SESSION,
                    },
                    (int)K.ChatPackets.CmdNo.LOGIN => new Command
                    {
                        _cmdno = (int)K.ChatPackets.CmdNo.ERROR,
                        _retcode = (int)TcpResult.CHATERR_NO_SESSION,
                    },
                    _ => new Error { _retcode = (int)TcpResult.PVPERR_NO_SESSION },
                }
            );
        else
            Welcome(line, command, json);
        if (line.Role != null)
            Spoken?.Invoke();
    }

    private void Welcome(Line line, int command, string json)
    {
        switch (command)
        {
            case (int)CmdNo.pingCheck:
                line.Send(new Command { _cmdno = (int)CmdNo.pingCheck });
                break;
            case (int)MatchCmdNo.Request or (int)MatchCmdNo.LumenTvRequest:
                line.Role = matches;
                matches.Hear(line, command, json);
                break;
            case (int)CmdNo.join or (int)CmdNo.joinObserver:
                battles.Hear(line, command, json);
                break;
            case (int)K.ChatPackets.CmdNo.LOGIN:
                line.Role = chat;
                chat.Hear(line, command, json);
                break;
            default:
                line.Close();
                break;
        }
    }
}
