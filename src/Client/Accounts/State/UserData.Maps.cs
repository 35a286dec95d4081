/*
 * Works out which maps and map colours suit a deck from the colours of its Herald and the plane of
 * its tier. Colours are bit flags, so a Herald can have several, and a map fits if it shares at
 * least one. Both list methods read MapsOf, so their entries match by index for the same
 * arguments.
 */
using K.HTTP;

namespace RuneClash.Accounts;

// Maps that a deck can use.
public sealed partial class UserData
{
    private static readonly enumCardColor[] Colors =
    [
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
    ];

    public static enumCardColor GetDefaultSelectColor_HR(int hrID) => ColorOf(hrID) ?? enumCardColor.ALL;

    public static enumCardColor GetDefaultMapColor_HR(int hrID) =>
        ColorOf(hrID) is { } color ? GetDefaultMapColor_HR(color) : enumCardColor.COLORLESS;

    /// <summary>
    /// The order of Colors decides for a Herald with several: BLUE and RED give BLUE. Without a
    /// match the result is the enum's value 0.
    /// </summary>
    public static enumCardColor GetDefaultMapColor_HR(enumCardColor hrColor) => Colors.FirstOrDefault(color => (hrColor & color) != 0);

    public static bool isUseableMap(enumCardColor color, SimpleDeck deck) => (deck.mapColor & color) != 0;

    public static List<int> GetMapIDList_HR(int tierID, int hrID) => [.. MapsOf(tierID, hrID).Select(static map => map.LEVEL_ID)];

    public static List<enumCardColor> GetMapColorList_HR(int tierId, int hrId) =>
        [.. MapsOf(tierId, hrId).Select(static map => map.MAP_COLOR)];

    private static IEnumerable<MapProperty> MapsOf(int tierId, int hrId)
    {
        // An unknown tier counts as plane 0.
        int plane = DB.Instance.FindTierProperty(tierId)?.PLANE_TYPE ?? 0;
        // For an unknown Herald, the colour test in IsFit is dropped, so maps of every colour but
        // COLORLESS remain.
        CardProperty? herald = DB.Instance.FindCardProperty(hrId);
        return DB.Instance.UseableMapIds.Select(DB.Instance.FindMapProperty).OfType<MapProperty>().Where(IsFit);

        bool IsFit(MapProperty map) =>
            map.MAP_COLOR != enumCardColor.COLORLESS
            && map.PLANE_TYPE == plane
            && (herald == null || (herald.CARD_COLOR & map.MAP_COLOR) != 0);
    }

    private static enumCardColor? ColorOf(int hrId)
    {
        if (DB.Instance.FindCardProperty(hrId) is { } herald)
            return herald.CARD_COLOR;
        Debug.LogErrorFormat("[E] Herald CardID({0}) is Not Availiable", hrId);
        return null;
    }
}
