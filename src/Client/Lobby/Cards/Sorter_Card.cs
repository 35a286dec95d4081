namespace RuneClash.Lobby;

/// <summary>The order of a list of cards.</summary>
public enum enumCardSort
{
    Default = 0,
    Level = 1,
    Color = 2,
    Rarity_Max = 3,
    Rarity_Min = 4,
    Cost_Min = 5,
    Cost_Max = 6,
}

/// <summary>
/// Sorts cards. Among equal ones, those that the player owns come first, then those that he can get. After that the colour decides.
/// </summary>
public static class Sorter_Card
{
    /// <param name="standardColor">
    /// Where the colour decides, these colours and cards without a colour come first. Ignored when `sort` is `Color`.
    /// </param>
    public static void BeginSort(List<OutGameCardData> cards, enumCardSort sort, enumCardColor standardColor = enumCardColor.ALL)
    {
        OutGameCardData[] sorted =
        [
            .. cards
                .OrderBy(card => KeyOf(card, sort))
                .ThenBy(static card => -(int)card.state)
                .ThenBy(card => sort != enumCardSort.Color && !IsPreferred(card.CardColor))
                .ThenBy(static card => DB_OutGame.Instance.GetColorSort(card.CardColor))
                .ThenBy(static card => card.DisplayCost)
                .ThenBy(static card => card.CardRarity)
                .ThenByDescending(static card => card.Level)
                .ThenBy(static card => card.CardId),
        ];
        cards.Clear();
        cards.AddRange(sorted);

        bool IsPreferred(enumCardColor color) => color == enumCardColor.COLORLESS || (color & standardColor) != 0;
    }

    private static int KeyOf(OutGameCardData card, enumCardSort sort) =>
        sort switch
        {
            enumCardSort.Level => -card.Level,
            enumCardSort.Color => DB_OutGame.Instance.GetColorSort(card.CardColor),
            enumCardSort.Rarity_Max => -(int)card.CardRarity,
            enumCardSort.Rarity_Min => (int)card.CardRarity,
            enumCardSort.Cost_Min => card.DisplayCost,
            enumCardSort.Cost_Max => -card.DisplayCost,
            _ => 0,
        };
}
