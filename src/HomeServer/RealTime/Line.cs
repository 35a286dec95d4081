using System.IO;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>What a connection is for. Calls about one line never overlap.</summary>
public interface IRole
{
    void Hear(Line line, int command, string json);

    void Left(Line line);
}

/// <summary>One client's connection. It sends in the order in which it was told to, and never keeps who tells it waiting.</summary>
/// <param name="stream">What goes over it, opened where it was sealed.</param>
public sealed class Line(TcpClient client, Stream stream, Sessions sessions)
{
    private const int LongestBody = 32752;
    private const int RecordWithin = 10_000;

    /// <summary>Records, and their bytes, that wait for somebody who takes nothing.</summary>
    private const int MostWaiting = 4000;
    private const int LongestWaiting = 2 << 20;

    /// <summary>So long somebody may hold a line without a word.</summary>
    private const int SpeakWithin = 10_000;

    /// <summary>So long a line that is closed may still take what was sent before.</summary>
    private const int TakeWithin = 5000;

    private readonly Channel<byte[]> outgoing = Channel.CreateBounded<byte[]>(
        new BoundedChannelOptions(MostWaiting) { SingleReader = true, AllowSynchronousContinuations = true }
    );
    private readonly CancellationTokenSource end = new();
    private int waiting;

    /// <summary>The ping whose answer is measured; 0 = none.</summary>
    private int pingId;
    private int latency;

    private long pingSent;

    /// <summary>Who speaks; known with the first record that proves it.</summary>
    public long Uid { get; private set; }

    public IRole? Role { get; set; }

    /// <summary>Told once, when it is known who speaks.</summary>
    public event Action? Proven;

    /// <summary>When something last came in, in milliseconds of the machine's steady clock.</summary>
    public long LastHeard { get; internal set; } = Environment.TickCount64;

    /// <summary>Milliseconds to the client and back; while an answer is awaited, at least as long as that.</summary>
    private int Latency => pingId == 0 ? latency : Math.Max(latency, (int)(Environment.TickCount64 - pingSent));

    /// <summary>Tells the battle's time, and how long such a record takes.</summary>
    public void Ping(long playTime, int id)
    {
        int known = Latency;
        if (pingId == 0)
            (pingId, pingSent) = (id, Environment.TickCount64);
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

    /// <summary>For a record that goes to many.</summary>
    public static byte[] Write(Command record)
    {
        record._now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        return Encoding.UTF8.GetBytes(JsonFields.ToJson(record));
    }

    /// <summary>Ready-made text, for a record that goes to many.</summary>
    public void Send(int command, byte[] text)
    {
        if (K.AESCipher.Pack(Uid, command, text, sessions.Find(Uid)?.Key, isBigEndianHeader: false) is not { } frame)
        {
            Console.Error.WriteLine($"Record {command} is too long for a message: {text.Length} bytes.");
            return;
        }
        // who takes nothing any more is gone
        if (Interlocked.Add(ref waiting, frame.Length) > LongestWaiting || !outgoing.Writer.TryWrite(frame))
            Close();
    }

    /// <summary>The sender is who the session says, and the header names the same player.</summary>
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

    /// <summary>What was sent before still goes out, unless the other end takes nothing.</summary>
    public void Close()
    {
        if (outgoing.Writer.TryComplete())
            _ = Task.Delay(TakeWithin).ContinueWith(_ => client.Dispose(), TaskScheduler.Default);
    }

    /// <param name="first">Hears what comes before the line has a role. No text: it was sealed with the key of a session that another sign-in has ended.</param>
    internal async Task Run(Action<Line, int, string?> first)
    {
        using Stream own = stream;
        Task sending = SendAll();
        try
        {
            byte[] coming = new byte[K.AESCipher.HeaderSize + LongestBody];
            int filled = 0;
            // whoever has spoken may be silent; whoever begins a record has to end it
            long due = Environment.TickCount64 + SpeakWithin;
            while (await Read(coming.AsMemory(filled), due) is > 0 and int count)
            {
                filled += count;
                int taken = 0;
                while (Take(coming.AsMemory(taken, filled - taken), first) is > 0 and int length)
                    (taken, due) = (taken + length, long.MaxValue);
                filled -= taken;
                Buffer.BlockCopy(coming, taken, coming, 0, filled);
                if (filled > 0 && due == long.MaxValue)
                    due = Environment.TickCount64 + RecordWithin;
            }
        }
        catch (Exception e)
            when (e is IOException or SocketException or CryptographicException or OperationCanceledException or ObjectDisposedException)
        {
            // a client that goes, or speaks another language
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"A connection ends: {e}");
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
            Console.Error.WriteLine($"Player {Uid} leaves and {e}");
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

    /// <returns>The length of the record that was heard; 0 when it is not whole yet.</returns>
    /// <exception cref="CryptographicException">It was none.</exception>
    private int Take(ReadOnlyMemory<byte> coming, Action<Line, int, string?> first)
    {
        if (coming.Length < K.AESCipher.HeaderSize)
            return 0;
        (int type, int size, long uid) = K.AESCipher.ReadHeader(coming.Span[..K.AESCipher.HeaderSize], isBigEndianHeader: false);
        if (size is <= 0 or > LongestBody || size % 16 != 0)
            throw new CryptographicException("A record of impossible length.");
        if (coming.Length < K.AESCipher.HeaderSize + size)
            return 0;
        ReadOnlySpan<byte> body = coming.Span.Slice(K.AESCipher.HeaderSize, size);
        string? text = K.WireText.Open(body, sessions.Find(uid)?.Key) ?? K.WireText.Open(body, K.AESCipher.PROMISED_PASSWORD);
        bool isLate = text == null && Uid == 0 && sessions.Find(uid) != null;
        if ((text == null && !isLate) || (Uid != 0 && uid != Uid))
            throw new CryptographicException("Nobody who is known has written this.");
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
