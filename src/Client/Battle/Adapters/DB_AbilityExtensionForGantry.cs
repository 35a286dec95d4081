/*
 * Formats the main fields of an ability as an indented line. It ends in a line break, so several
 * can be joined directly. The invariant culture writes a fraction as 1.5 even where the system
 * uses a comma.
 */
using System.Globalization;

namespace K.Logic;

public static class DB_AbilityExtensionForGantry
{
    /// <summary>Describes the ability in one line, for developers.</summary>
    public static string GetDebugString(this AbilityProperty ability) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"    ABILITY_ID={ability.ABILITY_ID}, ABILITY_TYPE={ability.ABILITY_TYPE}, TARGET={ability.APPLY_TARGET}, "
                + $", SHAPE={ability.APPLY_SHAPE}, FACTION={ability.APPLY_FACTION}, RADIUS={ability.APPLY_RADIUS}, "
                + $"DEPTH={ability.APPLY_DEPTH}, PIVOTZ={ability.APPLY_PIVOTZ}, {ability.ABILITY_MOTION_ID}\n"
        );
}
