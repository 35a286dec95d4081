using System.Text.RegularExpressions;

namespace K.Network;

/// <summary>A packet from a server, or a failure to receive or send.</summary>
public sealed partial class RecvPacket(TcpResult result, int cmdNo, string? json)
{
    public TcpResult result { get; } = result;
    public int cmdNo { get; } = cmdNo;
    public string? json { get; } = json;

    /// <summary>Text for the log, without session ids, keys and passwords.</summary>
    public string ToDebugString() => $"cmd={cmdNo}, json={(json == null ? "" : Secret().Replace(json, "$1\"***\""))}";

    [GeneratedRegex("""("(?:_?sid|gameKey|token|password)":)"[^"]*"?""", RegexOptions.IgnoreCase)]
    private static partial Regex Secret();
}

/// <summary>Queue of received packets and of errors. Several threads add to it, and the main thread empties it.</summary>
public sealed class RecvPacketQueue
{
    private readonly Queue<RecvPacket> packets = new();

    public int PacketCount => packets.Count;

    public void Enqueue(RecvPacket p)
    {
        lock (packets)
            packets.Enqueue(p);
    }

    public RecvPacket? Dequeue()
    {
        lock (packets)
            return packets.TryDequeue(out RecvPacket? p) ? p : null;
    }

    public void ClearQueue()
    {
        lock (packets)
            packets.Clear();
    }
}

/// <summary>A record that is sent to a server.</summary>
public readonly record struct SendPacket(NetworkPackets.Command Record);
