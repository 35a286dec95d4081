using System.Net;
using System.Net.Sockets;

namespace RuneClash.HomeServer;

/// <summary>
/// Limits the number of connections from each IPv4 address or IPv6 network, so that no computer takes the places of others.
/// </summary>
public sealed class ConnectionLimit(int most)
{
    /// <summary>
    /// Length of the network part of an IPv6 address. A computer chooses the rest itself and can have any number of such addresses.
    /// </summary>
    private const int NetworkBytes = 8;

    private readonly Dictionary<IPAddress, int> held = [];

    /// <returns>
    /// null when the computer has too many connections. Otherwise an action to call when this connection no longer counts. Further calls do
    /// nothing.
    /// </returns>
    public Action? Admit(EndPoint? from)
    {
        IPAddress house = NetworkOf((from as IPEndPoint)?.Address ?? IPAddress.None);
        lock (held)
        {
            if (held.GetValueOrDefault(house) >= most)
                return null;
            held[house] = held.GetValueOrDefault(house) + 1;
        }
        int isHere = 1;
        return () =>
        {
            if (System.Threading.Interlocked.Exchange(ref isHere, 0) == 0)
                return;
            lock (held)
            {
                if (--held[house] == 0)
                    held.Remove(house);
            }
        };
    }

    internal static IPAddress NetworkOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            return address.MapToIPv4();
        return address.AddressFamily == AddressFamily.InterNetworkV6
            ? new IPAddress([.. address.GetAddressBytes()[..NetworkBytes], .. new byte[NetworkBytes]])
            : address;
    }
}
