using System;

namespace K.Logic;

/// <summary>How a unit enters the field.</summary>
[Flags]
public enum enumUnitSummonStyle
{
    None = 0,

    /// <summary>The ready time is the length of the summon animation.</summary>
    PlaySummonAni = 1,

    /// <summary>The creator starts the ready phase itself.</summary>
    Manual_ReadyState = 2,

    /// <summary>The creator puts the unit into the unit list itself.</summary>
    Manual_AddToUnitList = 4,
}
