using System;

namespace K.Logic;

/// <summary>How a unit is put on the field.</summary>
[Flags]
public enum enumUnitSummonStyle
{
    None = 0,

    /// <summary>
    /// Plays the summon animation during the summon delay. The length of the animation replaces the delay of transformed units, and of
    /// units that a DEATH_SUMMON ability summons in a formation.
    /// </summary>
    PlaySummonAni = 1,

    /// <summary>The unit is created without a call of <see cref="Unit.SetReadyState"/>, which would put it on the field.</summary>
    Manual_ReadyState = 2,

    /// <summary>Creating the unit doesn't add it to the unit list.</summary>
    Manual_AddToUnitList = 4,
}
