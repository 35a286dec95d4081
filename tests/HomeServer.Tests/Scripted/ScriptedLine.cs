/*
 * Frames records for one TCP connection: Send seals a command with the session key and writes it,
 * Read takes exactly one record off the stream, and Until calls Read until a wanted command number
 * comes. What Until passes over is lost, so callers must wait for records in the order of their
 * arrival.
 */
using System;
using System.IO;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.HomeServer.Scripted;

/// <summary>One connection to the real-time port, as a client holds it.</summary>
internal sealed class ScriptedLine(int port, long uid, byte[] key) : IDisposable
{
    private readonly TcpClient line = new("127.0.0.1", port) { NoDelay = true };

    public void Send(Command record) =>
        line.GetStream().Write(K.AESCipher.Pack(uid, record._cmdno, Encoding.UTF8.GetBytes(JsonFields.ToJson(record)), key, isBigEndianHeader: false));

    /// <summary>
    /// The 60 seconds cover header and body together, and begin anew with each record.
    /// </summary>
    public async Task<(int Command, string Json)> Read()
    {
        using CancellationTokenSource patience = new(TimeSpan.FromSeconds(60));
        byte[] header = new byte[K.AESCipher.HeaderSize];
        await line.GetStream().ReadExactlyAsync(header, patience.Token);
        (int type, int size, _) = K.AESCipher.ReadHeader(header, isBigEndianHeader: false);
        byte[] body = new byte[size];
        await line.GetStream().ReadExactlyAsync(body, patience.Token);
        return (type, K.WireText.Open(body, key) ?? throw new IOException($"record {type} can't be opened"));
    }

    public Task<T> Until<T>(int wanted) => Until<T>(command => command == wanted);

    /// <summary>Passes over everything that comes before it.</summary>
    public async Task<T> Until<T>(Func<int, bool> isWanted)
    {
        while (true)
        {
            (int command, string json) = await Read();
            // Only the wanted record is parsed as T, so records of other shapes can pass by.
            if (isWanted(command))
                return JsonFields.FromJson<T>(json)!;
        }
    }

    public void Dispose() => line.Dispose();
}
