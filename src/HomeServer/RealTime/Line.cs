using System.IO;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// The part of the server that a connection talks to: matches, a battle or the chat. Calls for one connection never overlap.
/// </summary>
public interface IRole
{
    void Hear(Line line, int command, string json);

    void Left(Line line);
}

/// <summary>
/// A client's real-time connection. A background task sends the records in order, so <see cref="Send(Command)"/> never waits.
/// </summary>
/// <param name="stream">The connection's data. With TLS, this is the decrypted stream.</param>
public sealed class Line(TcpClient client, Stream stream, Sessions sessions)
{
    private const int LongestBody = 32752;

    /// <summary>Milliseconds in which a record has to be complete after its first byte.</summary>
    private const int RecordWithin = 10_000;

    /// <summary>Number of unsent records at which a client is disconnected, because it doesn't read them.</summary>
    private const int MostWaiting = 4000;

    /// <summary>The same limit in bytes.</summary>
    private const int LongestWaiting = 2 << 20;

    /// <summary>Milliseconds in which a new connection has to send its first record.</summary>
    private const int SpeakWithin = 10_000;

    /// <summary>Milliseconds for which a closed connection still sends what was waiting.</summary>
    private const int TakeWithin = 5000;

    private readonly Channel<byte[]> outgoing = Channel.CreateBounded<byte[]>(
        new BoundedChannelOptions(MostWaiting) { SingleReader = true, AllowSynchronousContinuations = true }
    );
    private readonly CancellationTokenSource end = new();
    private int waiting;

    /// <summary>Id of the ping whose answer is awaited; 0 = none.</summary>
    private int pingId;

    private int latency;

    private long pingSent;

    /// <summary>User id of the player; 0 until a record has proven who he is.</summary>
    public long Uid { get; private set; }

    public IRole? Role { get; set; }

    /// <summary>Raised once, when <see cref="Uid"/> is known.</summary>
    public event Action? Proven;

    /// <summary>Time of the last received record, in milliseconds of <see cref="Environment.TickCount64"/>.</summary>
    public long LastHeard { get; internal set; } = Environment.TickCount64;

    /// <summary>Round-trip time in milliseconds. While an answer is awaited, it is at least the time since the ping was sent.</summary>
    private int Latency => pingId == 0 ? latency : Math.Max(latency, (int)(Environment.TickCount64 - pingSent));

    /// <summary>Sends the play time of the battle and the round-trip time.</summary>
    public void Ping(long playTime, int id)
    {
        int known = Latency;
        if (pingId == 0)
        {
            pingId = id;
            pingSent = Environment.TickCount64;
        }
        Send(
            new GamePing
            {
                _cmdno = (int)CmdNo.gamePing,
                playtime_msec = playTime,
                ping_id = id,
                last_ping_msec = known,
            }
        );
    }

    public void HearPing(int id)
    {
        if (id != pingId)
            return;
        latency = (int)(Environment.TickCount64 - pingSent);
        pingId = 0;
    }

    public void Send(Command record) => Send(record._cmdno, Write(record));

    /// <summary>Converts a record to text. The same text can be sent to several clients.</summary>
    public static byte[] Write(Command record)
    {
        record._now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        return Encoding.UTF8.GetBytes(JsonFields.ToJson(record));
    }

    /// <summary>Sends a record that was already converted to text.</summary>
    public void Send(int command, byte[] text)
    {
        if (K.AESCipher.Pack(Uid, command, text, sessions.Find(Uid)?.Key, isBigEndianHeader: false) is not { } frame)
        {
            Console.Error.WriteLine($"Record {command} is too long for a message: {text.Length} bytes.");
            return;
        }
        // a client that doesn't read any more counts as disconnected
        if (Interlocked.Add(ref waiting, frame.Length) > LongestWaiting || !outgoing.Writer.TryWrite(frame))
            Close();
    }

    /// <summary>
    /// Sets <see cref="Uid"/>, if the session belongs to this player and the connection was not used for another player before.
    /// </summary>
    /// <returns>False if the connection can't be used for this player.</returns>
    public bool Prove(long uid, string sid)
    {
        if (!sessions.IsOpen(uid, sid) || (Uid != 0 && Uid != uid))
            return false;
        if (Uid == uid)
            return true;
        Uid = uid;
        Proven?.Invoke();
        return true;
    }

    /// <summary>
    /// Closes the connection. Records that were sent before still go out, but for no longer than <see cref="TakeWithin"/>.
    /// </summary>
    public void Close()
    {
        if (outgoing.Writer.TryComplete())
            _ = Task.Delay(TakeWithin).ContinueWith(_ => client.Dispose(), TaskScheduler.Default);
    }

    /// <param name="first">
    /// Handles records until <see cref="Role"/> is set. The text is null if the record was encrypted with the key of a session that another
    /// sign-in has ended.
    /// </param>
    internal async Task Run(Action<Line, int, string?> first)
    {
        using Stream own = stream;
        Task sending = SendAll();
        try
        {
            byte[] coming = new byte[K.AESCipher.HeaderSize + LongestBody];
            int filled = 0;
            // after its first record a client may be silent, but a record that has begun must be completed in time
            long due = Environment.TickCount64 + SpeakWithin;
            while (await Read(coming.AsMemory(filled), due) is > 0 and int count)
            {
                filled += count;
                int taken = 0;
                while (Take(coming.AsMemory(taken, filled - taken), first) is > 0 and int length)
                {
                    taken += length;
                    due = long.MaxValue;
                }
                filled -= taken;
                Buffer.BlockCopy(coming, taken, coming, 0, filled);
                if (filled > 0 && due == long.MaxValue)
                    due = Environment.TickCount64 + RecordWithin;
            }
        }
        catch (Exception e)
            when (e is IOException or SocketException or CryptographicException or OperationCanceledException or ObjectDisposedException)
        {
            // the connection has ended, a record came too late, or the client sent invalid data
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"A connection is closed after an error: {e}");
        }
        finally
        {
            Leave();
            Close();
            await sending;
            client.Dispose();
            end.Dispose();
        }
    }

    private void Leave()
    {
        try
        {
            Role?.Left(this);
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"Error while player {Uid} disconnects: {e}");
        }
    }

    private async ValueTask<int> Read(Memory<byte> room, long due)
    {
        if (due == long.MaxValue)
            return await stream.ReadAsync(room, end.Token);
        using CancellationTokenSource patience = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        patience.CancelAfter((int)Math.Max(0, due - Environment.TickCount64));
        return await stream.ReadAsync(room, patience.Token);
    }

    /// <returns>Length of the record that was handled; 0 when no record is complete yet.</returns>
    /// <exception cref="CryptographicException">The data is not a record, or it does not come from this player.</exception>
    private int Take(ReadOnlyMemory<byte> coming, Action<Line, int, string?> first)
    {
        if (coming.Length < K.AESCipher.HeaderSize)
            return 0;
        (int type, int size, long uid) = K.AESCipher.ReadHeader(coming.Span[..K.AESCipher.HeaderSize], isBigEndianHeader: false);
        if (size is <= 0 or > LongestBody || size % 16 != 0)
            throw new CryptographicException("The length of a record is not valid.");
        if (coming.Length < K.AESCipher.HeaderSize + size)
            return 0;
        ReadOnlySpan<byte> body = coming.Span.Slice(K.AESCipher.HeaderSize, size);
        string? text = K.WireText.Open(body, sessions.Find(uid)?.Key) ?? K.WireText.Open(body, K.AESCipher.PROMISED_PASSWORD);
        bool isLate = text == null && Uid == 0 && sessions.Find(uid) != null;
        if ((text == null && !isLate) || (Uid != 0 && uid != Uid))
            throw new CryptographicException("A record does not come from the player whom it names.");
        LastHeard = Environment.TickCount64;
        if (Role == null)
            first(this, type, text);
        else if (text != null)
            Role.Hear(this, type, text);
        return K.AESCipher.HeaderSize + size;
    }

    private async Task SendAll()
    {
        try
        {
            await foreach (byte[] frame in outgoing.Reader.ReadAllAsync())
            {
                await stream.WriteAsync(frame);
                Interlocked.Add(ref waiting, -frame.Length);
            }
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException) { }
        finally
        {
            outgoing.Writer.TryComplete();
            await end.CancelAsync();
        }
    }
}
