using Gantry;
using Trellis;

namespace RuneClash.Battle;

/// <summary>How well the connection to the game server holds.</summary>
public sealed class InGameTcpLatency : Component
{
    public void Init(Table? table) { }

    public void StartCheckLatency() { }

    public void StopCheckLatency() { }
}
