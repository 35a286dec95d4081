namespace RuneClash.Ui;

/// <summary>Filters of cards by colour, rank and rarity: the order of their buttons, and their texts.</summary>
public static class FilterCard
{
    private static readonly enumCardColor[] Colors =
    [
        enumCardColor.ALL,
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
        enumCardColor.COLORLESS,
    ];

    private static readonly enumCardRarity[] Rarities =
    [
        enumCardRarity.ALL,
        enumCardRarity.COMMON,
        enumCardRarity.RARE,
        enumCardRarity.MYTHIC,
        enumCardRarity.HERALD,
    ];

    public static int GetCardColorByIndex(int index) => (int)(index >= 0 && index < Colors.Length ? Colors[index] : enumCardColor.ALL);

    public static int GetIndexByCardColor(int colorInit) => Math.Max(0, Array.IndexOf(Colors, (enumCardColor)colorInit));

    public static string GetCardFilterColorString(int colorType) =>
        Array.IndexOf(Colors, (enumCardColor)colorType) < 0 ? "NULL" : StringTable.Get($"TXT_FILTER_CARDCOLOR_{(enumCardColor)colorType}");

    public static int GetCardRankByIndex(int index) => index;

    public static int GetIndexByCardRank(int rank) => rank;

    public static string GetCardFilterRankString(int rank) =>
        rank == 0 ? StringTable.Get("TXT_CARD_BOOK_FILTER_ALL_RANK") : StringTable.GetFormat("TXT_CARD_BOOK_FILTER_RANK", rank);

    public static int GetCardRarityByIndex(int index) =>
        (int)(index >= 0 && index < Rarities.Length ? Rarities[index] : enumCardRarity.MAX);

    public static int GetIndexByCardRarity(int rarityInit) => Math.Max(0, Array.IndexOf(Rarities, (enumCardRarity)rarityInit));

    public static string GetCardFilterRarityString(int rarity) => ((enumCardRarity)rarity).ToString();

    /// <summary>
    /// Whether a card of this colour passes the filter. A card with several colours passes if one of them is switched on. A colourless card
    /// passes unless everything is switched off.
    /// </summary>
    public static bool CheckFilterColor(Dictionary<int, bool> obj, enumCardColor color)
    {
        foreach ((int value, bool isOn) in obj)
            if (isOn && ((enumCardColor)value).ContainColor(color))
                return true;
        return false;
    }
}
