using System;

namespace K.Logic;

/// <summary>How a unit is put on the field.</summary>
[Flags]
public enum enumUnitSummonStyle
{
    None = 0,

    /// <summary>Plays the summon animation. For transformed units and death summons, its length replaces the summon delay.</summary>
    PlaySummonAni = 1,

    /// <summary>The caller calls <see cref="Unit.SetReadyState"/> itself.</summary>
    Manual_ReadyState = 2,

    /// <summary>The caller adds the unit to the unit list itself.</summary>
    Manual_AddToUnitList = 4,
}
