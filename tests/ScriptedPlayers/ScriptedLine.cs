using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.HomeServer.Scripted;

/// <summary>A simulated client's connection to the port of the home server for the match search, battles and chat.</summary>
internal sealed class ScriptedLine : IDisposable
{
    private readonly TcpClient line;
    private readonly Stream stream;
    private readonly long uid;
    private readonly byte[] key;
    private readonly Channel<(int Type, byte[] Body, long Arrived)> coming = Channel.CreateUnbounded<(int, byte[], long)>();

    public ScriptedLine(int port, long uid, byte[] key, ServerDoor? door = null)
    {
        (line, this.uid, this.key) = (new TcpClient(door?.Host ?? "127.0.0.1", port) { NoDelay = true }, uid, key);
        stream = door?.Open(line) ?? line.GetStream();
        line.ReceiveTimeout = 0;
        // a thread of its own notes the time of arrival at once, even if the thread pool is busy
        new Thread(Hear, 256 * 1024) { IsBackground = true }.Start();
    }

    /// <summary>Arrival time of the record that <see cref="Read"/> has returned last, as a timestamp of <see cref="Stopwatch"/>.</summary>
    public long Arrived { get; private set; }

    /// <summary>Doesn't answer the pings of the match search and the chat, as if the computer were switched off.</summary>
    public bool IsDead { get; set; }

    public void Send(Command record)
    {
        lock (line)
            stream.Write(
                K.AESCipher.Pack(uid, record._cmdno, Encoding.UTF8.GetBytes(JsonFields.ToJson(record)), key, isBigEndianHeader: false)
            );
    }

    public async Task<(int Command, string Json)> Read()
    {
        using CancellationTokenSource patience = new(TimeSpan.FromSeconds(60));
        (int type, byte[] body, Arrived) = await coming.Reader.ReadAsync(patience.Token);
        return (
            type,
            K.WireText.Open(body, key)
                ?? K.WireText.Open(body, K.AESCipher.PROMISED_PASSWORD)
                ?? throw new IOException($"record {type} can't be opened")
        );
    }

    public Task<T> Until<T>(int wanted) => Until<T>(command => command == wanted);

    /// <summary>Reads records until the wanted one comes, and skips the others.</summary>
    public async Task<T> Until<T>(Func<int, bool> isWanted)
    {
        while (true)
        {
            (int command, string json) = await Read();
            if (isWanted(command))
                return JsonFields.FromJson<T>(json)!;
        }
    }

    public void Dispose() => line.Dispose();

    private void Hear()
    {
        try
        {
            byte[] header = new byte[K.AESCipher.HeaderSize];
            while (true)
            {
                stream.ReadExactly(header);
                long arrived = Stopwatch.GetTimestamp();
                (int type, int size, _) = K.AESCipher.ReadHeader(header, isBigEndianHeader: false);
                byte[] body = new byte[size];
                stream.ReadExactly(body);
                coming.Writer.TryWrite((type, body, arrived));
                if (IsDead)
                    continue;
                // players who don't answer pings are not matched with other people, and the chat disconnects them
                if (type == (int)K.MatchPackets.MatchCmdNo.Ping)
                    Send(new K.MatchPackets.MatchPingAck());
                else if (type == (int)K.ChatPackets.CmdNo.PING)
                    Send(new K.ChatPackets.PingAck());
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            coming.Writer.TryComplete(e);
        }
    }
}
