using System.Collections.Generic;

namespace K.Logic;

/// <summary>What a side's fate hangs on. Fallen units stay listed until the next match.</summary>
internal sealed class TeamUnits
{
    /// <summary>Losing these loses the match.</summary>
    public readonly List<Unit> DefeatWhenDestroyed = [];

    /// <summary>Score groups by id; a group counts as lost when all of it is dead.</summary>
    public readonly OrderedDictionary<int, List<Unit>> LostScoreGroups = [];

    /// <summary>Their hit points are the player's.</summary>
    public readonly List<Unit> UserHp = [];

    public void Clear()
    {
        DefeatWhenDestroyed.Clear();
        LostScoreGroups.Clear();
        UserHp.Clear();
    }
}
