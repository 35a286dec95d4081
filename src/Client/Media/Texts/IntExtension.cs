using RuneClash.Media;

namespace K.Utils;

public static class IntExtension
{
    /// <summary>Formats a number with the thousands separators of the player's language.</summary>
    public static string ToCommaString(this int value) => StringTable.GetNumber("N0", value);
}
