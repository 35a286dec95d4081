using System.Text.RegularExpressions;

namespace K.Network;

/// <summary>What a server sent, or what became of the line to it.</summary>
public sealed partial class RecvPacket(TcpResult result, int cmdNo, string? json)
{
    public TcpResult result { get; } = result;
    public int cmdNo { get; } = cmdNo;
    public string? json { get; } = json;

    /// <summary>For the log, without what opens a session or a room.</summary>
    public string ToDebugString() => $"cmd={cmdNo}, json={(json == null ? "" : Secret().Replace(json, "$1\"***\""))}";

    [GeneratedRegex("""("(?:_?sid|gameKey|token|password)":)"[^"]*"?""", RegexOptions.IgnoreCase)]
    private static partial Regex Secret();
}

/// <summary>Filled by the connection's worker, emptied by the main thread.</summary>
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

/// <summary>One record on its way to a server.</summary>
public readonly record struct SendPacket(NetworkPackets.Command Record);
