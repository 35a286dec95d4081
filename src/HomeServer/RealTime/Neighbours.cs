using System.Net;
using System.Net.Sockets;

namespace RuneClash.HomeServer;

/// <summary>How many lines each machine of the neighbourhood holds: none of them takes the others' places.</summary>
public sealed class Neighbours(int most)
{
    /// <summary>A machine chooses the second half of such an address itself, and has as many as it likes.</summary>
    private const int HouseBytes = 8;

    private readonly Dictionary<IPAddress, int> held = [];

    /// <returns>None when he has enough; else it gives the place back, once.</returns>
    public Action? Admit(EndPoint? from)
    {
        IPAddress house = HouseOf((from as IPEndPoint)?.Address ?? IPAddress.None);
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

    internal static IPAddress HouseOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            return address.MapToIPv4();
        return address.AddressFamily == AddressFamily.InterNetworkV6
            ? new IPAddress([.. address.GetAddressBytes()[..HouseBytes], .. new byte[HouseBytes]])
            : address;
    }
}
