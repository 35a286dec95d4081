using System.Collections.Generic;

namespace K.Logic;

/// <summary>The units of one team that decide the match. Dead units stay in these lists until the match is cleared.</summary>
internal sealed class TeamUnits
{
    /// <summary>The team loses the match when all of these are dead.</summary>
    public readonly List<Unit> DefeatWhenDestroyed = [];

    /// <summary>Units by score group. The opponent scores when all units of a group are dead.</summary>
    public readonly OrderedDictionary<int, List<Unit>> LostScoreGroups = [];

    /// <summary>Units whose hit points add up to those of the player.</summary>
    public readonly List<Unit> UserHp = [];

    public void Clear()
    {
        DefeatWhenDestroyed.Clear();
        LostScoreGroups.Clear();
        UserHp.Clear();
    }
}
