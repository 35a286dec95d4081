using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace RuneClash.Tests;

/// <summary>Ports for a server of tests. Nobody else takes them while this process runs, not even between two lives of the server.</summary>
public static class OwnPorts
{
    /// <summary>Between those of players' servers and those that systems give to outgoing connections.</summary>
    private const int First = 25000;
    private const int Threes = 2500;

    /// <summary>Whoever listens on the first of three ports has the other two.</summary>
    private static readonly List<TcpListener> held = [];

    /// <summary>Under which other machines know this one; none without a network.</summary>
    public static string? Address =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(static way => way.OperationalStatus == OperationalStatus.Up)
            .SelectMany(static way => way.GetIPProperties().UnicastAddresses)
            .Select(static own => own.Address)
            .FirstOrDefault(static own => own.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(own))
            ?.ToString();

    public static void Take(HomeSettings settings)
    {
        while (true)
        {
            int first = First + (3 * System.Random.Shared.Next(Threes));
            if (Listen(IPAddress.Loopback, first) is not { } guard)
                continue;
            // a game's server outlives it for a while, and may outlive the tests that held its ports
            if (!IsFree(first + 1) || !IsFree(first + 2))
            {
                guard.Stop();
                continue;
            }
            lock (held)
                held.Add(guard);
            (settings.httpPort, settings.tcpPort) = (first + 1, first + 2);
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
