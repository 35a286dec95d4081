/*
 * Relays TCP connections to a port on this computer and holds the data back on the way. Accept
 * opens a connection to the target for each client and starts Carry once per direction. Carry
 * stamps what it reads with a due time and queues it, while Deliver writes it out when that time
 * has come and no cut is in force. Reading and writing are separate, so waiting data does not hold
 * up the arrival of more.
 */
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;

namespace RuneClash.Tests;

/// <summary>A slow and unsteady connection to a server. Data arrives late, but complete and in order.</summary>
public sealed class BadLine : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly int target;
    private readonly int delay;
    private readonly int jitter;
    private readonly Func<long> clock;
    private readonly bool hasOwnClock;
    /// <summary>
    /// A time on the same clock, shared by both directions of all connections. Access is
    /// interlocked because Cut can run on another thread than Deliver.
    /// </summary>
    private long closedUntil;

    /// <param name="delay">Milliseconds in each direction.</param>
    /// <param name="clock">Milliseconds; null = the system's clock.</param>
    public BadLine(int target, int delay, int jitter, Func<long>? clock = null)
    {
        (this.target, this.delay, this.jitter, this.clock) = (target, delay, jitter, clock ?? (static () => Environment.TickCount64));
        hasOwnClock = clock != null;
        listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>Interrupts the connection for this time.</summary>
    public void Cut(int milliseconds) => Interlocked.Exchange(ref closedUntil, clock() + milliseconds);

    public void Dispose() => listener.Dispose();

    private async Task Accept()
    {
        try
        {
            while (true)
            {
                TcpClient near = await listener.AcceptTcpClientAsync();
                TcpClient far = new("127.0.0.1", target) { NoDelay = true };
                near.NoDelay = true;
                _ = Carry(near, far);
                _ = Carry(far, near);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException) { }
    }

    private async Task Carry(TcpClient from, TcpClient to)
    {
        Channel<(long Due, byte[] Bytes)> way = Channel.CreateUnbounded<(long, byte[])>();
        Task arriving = Deliver(way.Reader, to);
        try
        {
            byte[] buffer = new byte[65536];
            // With a delay of 100 and a jitter of 20, a block is due after 80 to 120 ms. One that
            // is due before its predecessor still waits behind it in the queue. The slice copies
            // the bytes, so the buffer can be reused.
            while (await from.GetStream().ReadAsync(buffer) is > 0 and int count)
                way.Writer.TryWrite((clock() + delay + Random.Shared.Next(-jitter, jitter + 1), buffer[..count]));
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException) { }
        // Completing the queue lets Deliver send what is left and then end. Only then is the
        // receiving side closed, so the last data is late but not lost.
        way.Writer.Complete();
        await arriving;
        to.Dispose();
    }

    private async Task Deliver(ChannelReader<(long Due, byte[] Bytes)> way, TcpClient to)
    {
        try
        {
            await foreach ((long due, byte[] bytes) in way.ReadAllAsync())
            {
                // Checked again after each wait, since Cut may have moved the end meanwhile. A
                // clock passed in may not follow real time, so it is polled every millisecond.
                while (Math.Max(due, Interlocked.Read(ref closedUntil)) - clock() is > 0 and long left)
                    await Task.Delay(hasOwnClock ? 1 : (int)left);
                await to.GetStream().WriteAsync(bytes);
            }
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException) { }
    }
}
