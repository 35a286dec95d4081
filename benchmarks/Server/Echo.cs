using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Measures the speed of the computer itself: sends a few bytes to another thread and back, over a TCP connection without TLS.
/// </summary>
internal sealed class Echo : IDisposable
{
    /// <summary>Milliseconds between two messages.</summary>
    private const int Every = 20;

    /// <summary>Bytes of each message.</summary>
    private const int Length = 64;

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly TcpClient client;
    private readonly ConcurrentQueue<double> times = new();

    public Echo()
    {
        listener.Start();
        client = new TcpClient("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port) { NoDelay = true };
        TcpClient other = listener.AcceptTcpClient();
        other.NoDelay = true;
        Begin(
            other,
            static (line, bytes) =>
            {
                line.ReadExactly(bytes);
                line.Write(bytes);
            }
        );
        Begin(
            client,
            (line, bytes) =>
            {
                Thread.Sleep(Every);
                long start = Stopwatch.GetTimestamp();
                line.Write(bytes);
                line.ReadExactly(bytes);
                times.Enqueue(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        );
    }

    /// <summary>The measured times from sending to receiving, in milliseconds, the shortest first.</summary>
    public double[] Times => [.. times.Order()];

    public void Dispose()
    {
        client.Dispose();
        listener.Dispose();
    }

    private static void Begin(TcpClient line, Action<NetworkStream, byte[]> round) =>
        new Thread(() =>
        {
            using TcpClient own = line;
            try
            {
                byte[] bytes = new byte[Length];
                while (true)
                    round(own.GetStream(), bytes);
            }
            catch (Exception e) when (e is IOException or InvalidOperationException)
            {
                // the measurement is over
            }
        })
        {
            IsBackground = true,
        }.Start();
}
