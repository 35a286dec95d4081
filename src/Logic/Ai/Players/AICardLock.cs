using System.Collections.Generic;

namespace K.Logic;

/// <summary>Card slots whose commands are on their way: until the match has carried them out, they are not played again.</summary>
public sealed class AICardLock
{
    private readonly Dictionary<int, bool> lockedTable = new();

    public void Clear() => lockedTable.Clear();

    public void SetLockCard(int slotUniqueId, bool isLock) => lockedTable[slotUniqueId] = isLock;

    public bool IsLock(int slotUniqueId) => lockedTable.GetValueOrDefault(slotUniqueId);
}
