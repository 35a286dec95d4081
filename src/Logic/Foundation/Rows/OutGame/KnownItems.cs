namespace K.Logic;

/// <summary>Rows of the item tables that the code itself knows, by their ids.</summary>
public static class KnownItems
{
    public const int Gold = 1100000;
    public const int Gems = 1100100;
    public const int PassPoints = 1102300;

    /// <summary>Charged ones: the free reset of the victory rewards, a shared replay, the daily quests, a card given to the team.</summary>
    public const int ResetCoin = 1400001;
    public const int ReplayShare = 1400004;
    public const int DailyQuest = 1400006;
    public const int CardDonation = 1400008;
}
