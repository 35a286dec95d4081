/*
 * Connects the real `TcpNetClientAsync` to a listener on this machine, with the test itself
 * playing the server through a plain socket. The constructor sets the keys and starts the
 * listener, `Connect` returns the server's end of a finished connection, and `Record` packs a
 * small packet to send through it. What the client reports is collected in `heard`. The client
 * moves on only while a test steps it: `Until` lets real time pass with hardly any game time, and
 * `Run` lets game time pass without waiting.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Gantry;
using K;
using K.Network;

namespace RuneClash.Tests;

/// <summary>Connections to a server that sends the bytes a test wants, in pieces of any size.</summary>
public sealed class ConnectionTests : ScreenTest
{
    /// <summary>
    /// Sixteen bytes with the values 16 to 31. The game gets the same key as its session key, so
    /// both ends agree.
    /// </summary>
    private static readonly byte[] SessionKey = [.. Enumerable.Range(16, 16).Select(static i => (byte)i)];

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly List<(TcpResult Result, RecvPacket? Packet)> heard = [];
    private readonly TcpNetClientAsync client;

    public ConnectionTests()
    {
        AESCipher.SetPromisedPassword(new byte[16]);
        MainSystem.EncryptionPassword = SessionKey;
        // Port 0 lets the system choose a free port, which can be read only after the start.
        listener.Start();
        client = Engine.New("client").Add<TcpNetClientAsync>();
        client.SetLogger("test", LogFilter.TCP);
        client.SetServer("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, "here");
        client.on_RecvPacket = (result, packet) => heard.Add((result, packet));
    }

    /// <summary>
    /// Shortens each report to its result and command number, with 0 if there is no packet.
    /// </summary>
    private IEnumerable<(TcpResult, int)> Heard => heard.Select(static one => (one.Result, one.Packet?.cmdNo ?? 0));

    [Theory]
    [InlineData(1)]
    [InlineData(37)]
    [InlineData(100_000)]
    public void Packets_arrive_whole_and_in_order_however_the_bytes_are_split(int piece)
    {
        using Socket server = Connect();
        // 300 texts are more than the buffer can hold
        string[] texts =
        [
            .. Enumerable
                .Range(0, piece == 1 ? 20 : 300)
                .Select(static i => $$"""{"_cmdno":{{i}},"fill":"{{new string('x', i * 7 % 900)}}"}"""),
        ];
        // Every fifth packet is encrypted with the key from the settings instead of the session's key. The server also uses that key while
        // it doesn't know which player has connected.
        byte[] all =
        [
            .. texts.SelectMany((text, i) => AESCipher.Pack(0, i, Encoding.UTF8.GetBytes(text), i % 5 == 0 ? null : SessionKey, false)!),
        ];
        // Cuts the stream without regard to where packets begin: pieces of 1 split every packet,
        // those of 37 cut at changing places, and those of 100,000 carry many packets at once. The
        // last piece takes what is left.
        for (int at = 0; at < all.Length; at += piece)
            server.Send(all, at, Math.Min(piece, all.Length - at), SocketFlags.None);

        Until(() => heard.Count == texts.Length);

        Assert.Equal(texts, heard.Select(static one => one.Packet!.json));
    }

    [Fact]
    public void The_end_of_a_connection_is_reported_once_after_all_packets()
    {
        Socket server = Connect();
        // The server closes right after sending, so the packet and the end may arrive together.
        // The packet must still be reported first.
        server.Send(Record(7));
        server.Dispose();

        Until(() => heard.Count == 2);
        // Ten more frames give a wrong second report the chance to appear.
        Steps(10);

        Assert.Equal([(TcpResult.OK, 7), (TcpResult.Fail_DisconnectedFromServer, -1)], Heard);
        Assert.False(client.Send(new(new K.NetworkPackets.Command())));
    }

    /// <summary>Nothing after these bytes can be read, so the connection ends and reports it.</summary>
    [Fact]
    public void Invalid_bytes_end_the_connection()
    {
        using Socket server = Connect();
        // The valid record before the 64 unreadable bytes must still be delivered.
        server.Send([.. Record(7), .. Enumerable.Repeat((byte)0x5A, 64)]);

        Until(() => heard.Count == 2);

        Assert.Equal([(TcpResult.OK, 7), (TcpResult.Fail_DisconnectedFromServer, -1)], Heard);
    }

    [Fact]
    public void A_silent_server_times_out()
    {
        using Socket server = Connect();
        // The limit is 7000 ms. The first 6.5 seconds stay below it, and the record then starts
        // the count anew, so 6.5 more are fine, too. One second later the silence lasts 7.5
        // seconds and the connection times out.
        client.SetPingTimeOut(7000);
        Run(6.5f);
        Assert.Empty(heard);
        server.Send(Record(1));
        Until(() => heard.Count == 1);
        Run(6.5f);
        Assert.Single(heard);

        Run(1);

        Assert.Equal([(TcpResult.OK, 1), (TcpResult.Fail_TimeoutPing, 0)], Heard);
        Assert.False(client.IsConnectedSocket());
    }

    /// <summary>There is no frame for 9 seconds. The server may have stood still, too, so it doesn't count as late.</summary>
    [Fact]
    public void Time_in_which_the_game_itself_stood_still_does_not_count_for_the_timeout()
    {
        using Socket server = Connect();
        client.SetPingTimeOut(7000);
        Run(1);
        // The gap of 9 seconds is longer than the limit of 7, so the client would report a timeout
        // here if it counted.
        FrameLoop.GoOn(9);
        client.OnUpdate(0);
        Assert.Empty(heard);
    }

    [Fact]
    public void Receiving_data_never_makes_the_connection_look_closed()
    {
        using Socket server = Connect();
        byte[] record = Record(1);
        // Sends from another thread, so that data keeps arriving while this one asks for the state
        // of the connection. The short spin spreads the records over many of these checks.
        Thread talk = new(() =>
        {
            for (int i = 0; i < 20_000; i++)
            {
                server.Send(record);
                Thread.SpinWait(500);
            }
        });
        talk.Start();
        int losses = 0;
        while (talk.IsAlive)
            losses += client.IsConnectedSocket() ? 0 : 1;
        Assert.Equal(0, losses);
        // Nothing was processed during the checks, so all 20,000 records are collected here and
        // none may be missing.
        Until(() => heard.Count == 20_000);
    }

    [Fact]
    public void A_new_connection_gets_no_packets_of_the_old_one()
    {
        int ends = 0;
        for (int i = 0; i < 20; i++)
        {
            using Socket old = Connect();
            // The record is sent but not processed before `Disconnect`, so it could turn up in the
            // next connection if anything of the old one were kept.
            old.Send(Record(i));
            client.SetDisconnectAction(() => ends++);
            client.Disconnect();
        }
        using Socket server = Connect();
        server.Send(Record(20));
        Until(() => heard.Count == 1);
        Steps(10);

        Assert.Equal([(TcpResult.OK, 20)], Heard);
        // Each of the 20 calls of `Disconnect` must run its action exactly once.
        Assert.Equal(20, ends);
    }

    [Fact]
    public void Connecting_without_a_server_fails()
    {
        listener.Stop();
        TcpResult? result = null;
        client.ConnectAsync(5, told => result = told);
        Until(() => result != null);
        Assert.Equal(TcpResult.Fail_NotConnectedSocket, result);
        // An empty host is refused within the call itself, so the result can be checked without
        // stepping the client.
        client.SetServer("", 1, "nowhere");
        client.ConnectAsync(5, told => result = told);
        Assert.Equal(TcpResult.Fail_EmptyHostInfo, result);
        Assert.True(client.IsConnectState(TcpNetClientAsync.ConnectState.Disconnected));
    }

    /// <summary>The server can end, or fall silent, while the encrypted connection is being set up.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_connection_that_can_not_be_encrypted_fails_without_a_crash(bool isCut)
    {
        List<Exception> crashes = [];
        Log.Unhandled += crashes.Add;
        SealedLine.Expected = "another's";
        try
        {
            TcpResult? result = null;
            // The server accepts but never answers the encryption. If it closes, the connection
            // fails at once. If it stays silent, the limit of 0.01 seconds runs out.
            client.ConnectAsync(isCut ? 5 : 0.01f, told => result = told);
            Socket server = listener.AcceptSocket();
            if (isCut)
                server.Dispose();
            Until(() => result != null);
            Assert.Equal(isCut ? TcpResult.Fail_NotConnectedSocket : TcpResult.Fail_ConnectTimeout, result);
            server.Dispose();
            // .NET reports the exception of a task that nobody observed only when the task is
            // finalized. The pauses and collections bring that about before the check.
            for (int i = 0; i < 10; i++)
            {
                Thread.Sleep(20);
                GC.Collect();
                GC.WaitForPendingFinalizers();
            }
            // other tests may have caused exceptions, too
            Assert.DoesNotContain(crashes, static crash => crash.ToString().Contains(nameof(SealedLine), StringComparison.Ordinal));
        }
        finally
        {
            SealedLine.Expected = "";
            Log.Unhandled -= crashes.Add;
        }
    }

    private static byte[] Record(int command) => AESCipher.Pack(0, command, "{}"u8, SessionKey, false)!;

    /// <summary>
    /// The client must start first, because `AcceptSocket` blocks until it arrives. The caller owns
    /// the returned socket and has to dispose of it.
    /// </summary>
    private Socket Connect()
    {
        TcpResult? result = null;
        client.ConnectAsync(5, told => result = told);
        Socket server = listener.AcceptSocket();
        Until(() => result != null);
        Assert.Equal(TcpResult.OK, result);
        return server;
    }

    /// <summary>
    /// Waits at least 1 ms per round, for up to 2000 rounds. Together they add only 0.2 seconds of
    /// game time, so waiting doesn't bring on a ping timeout.
    /// </summary>
    private void Until(Func<bool> isSo)
    {
        for (int i = 0; i < 2000 && !isSo(); i++)
        {
            Thread.Sleep(1);
            Engine.Step(0.0001);
            client.OnUpdate(0);
        }
        Assert.True(isSo(), string.Join(", ", Heard));
    }

    /// <summary>
    /// Passes game time in steps of a tenth of a second, about 65 of them for 6.5 seconds, so the
    /// timeout test doesn't have to wait in real time.
    /// </summary>
    private void Run(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += 0.1f)
        {
            Engine.Step(0.1);
            client.OnUpdate(0.1f);
        }
    }
}
