using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Card slots whose command was sent, but not executed or dropped yet. The AI player must not use them again before that.
/// </summary>
public sealed class AICardLock
{
    private readonly Dictionary<int, bool> lockedTable = new();

    public void Clear() => lockedTable.Clear();

    public void SetLockCard(int slotUniqueId, bool isLock) => lockedTable[slotUniqueId] = isLock;

    public bool IsLock(int slotUniqueId) => lockedTable.GetValueOrDefault(slotUniqueId);
}
