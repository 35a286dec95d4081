using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace RuneClash.Tests;

/// <summary>
/// Ports for the servers of tests. No other process of the tests takes them while this one runs, not even while a server is restarted.
/// </summary>
public static class OwnPorts
{
    /// <summary>Between the ports of players' servers and those that operating systems use for outgoing connections.</summary>
    private const int First = 25000;
    private const int Threes = 2500;

    /// <summary>Ports are reserved in groups of three. The process that listens on the first one may use the other two.</summary>
    private static readonly List<TcpListener> held = [];

    /// <summary>IPv4 address of this computer in its network; null when it has none.</summary>
    public static string? Address
    {
        get
        {
            IEnumerable<IPAddress> own = NetworkInterface
                .GetAllNetworkInterfaces()
                .Where(static card => card.OperationalStatus == OperationalStatus.Up)
                .SelectMany(static card => card.GetIPProperties().UnicastAddresses)
                .Select(static entry => entry.Address);
            return own.FirstOrDefault(static address =>
                    address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address)
                )
                ?.ToString();
        }
    }

    public static void Take(HomeSettings settings)
    {
        while (true)
        {
            int first = First + (3 * System.Random.Shared.Next(Threes));
            if (Listen(IPAddress.Loopback, first) is not { } guard)
                continue;
            // a server that a game has started runs on for a while, perhaps longer than the process that had reserved its ports
            if (!IsFree(first + 1) || !IsFree(first + 2))
            {
                guard.Stop();
                continue;
            }
            lock (held)
                held.Add(guard);
            settings.httpPort = first + 1;
            settings.tcpPort = first + 2;
            return;
        }
    }

    private static bool IsFree(int port)
    {
        using TcpListener? trial = Listen(IPAddress.Any, port);
        return trial != null;
    }

    private static TcpListener? Listen(IPAddress address, int port)
    {
        TcpListener listener = new(address, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException)
        {
            listener.Dispose();
            return null;
        }
    }
}
