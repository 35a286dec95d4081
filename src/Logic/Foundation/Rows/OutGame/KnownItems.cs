namespace K.Logic;

/// <summary>Rows of the item tables that the code itself knows, by their ids.</summary>
public static class KnownItems
{
    public const int Gold = 1100000, Gems = 1100100, PassPoints = 1102300;

    /// <summary>Charged ones: the free reset of the victory rewards, a shared replay, the daily quests, a card given to the team.</summary>
    public const int ResetCoin = 1400001, ReplayShare = 1400004, DailyQuest = 1400006, CardDonation = 1400008;
}
