namespace K.Network;

public enum LatencyState { None, Good, Bad, VeryBad, WorstBad }

/// <summary>One connection to a server.</summary>
public class TcpNetClientAsync
{
    public string ServerName { get; set; } = "";

    public long LatencyMs { get; set; }

    public LatencyState GetLatencyState() => LatencyState.Good;

    /// <summary>Seconds since the server was last heard of.</summary>
    public float GetPingElapsedTime() => 0;

    public void SetPingTimeOut(int milliseconds) { }

    public void Disconnect() { }
}
