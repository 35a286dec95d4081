namespace K.Logic;

/// <summary>Ids of items that the code uses directly.</summary>
public static class KnownItems
{
    public const int Gold = 1100000;
    public const int Gems = 1100100;
    public const int PassPoints = 1102300;

    /// <summary>
    /// When a player has opened all his boxes for victories, he gets new ones for this coin. This item and the next three are charged
    /// items, which refill over time.
    /// </summary>
    public const int ResetCoin = 1400001;
    public const int ReplayShare = 1400004;
    public const int DailyQuest = 1400006;
    public const int CardDonation = 1400008;
}
