using Gantry;
using K.NetworkPackets;
using Trellis;

namespace RuneClash.Battle;

/// <summary>What is watched, how many watch, and the way out.</summary>
public sealed class InGameObserve : Component
{
    public void Init(Table? table, GAME_TYPE playMode, bool isFriendlyMatch) { }

    public void RefreshActive(bool show) { }

    /// <returns>Whether something appeared or went, so that the table must be laid out anew.</returns>
    public bool RefreshObserveCount(int count) => false;
}
