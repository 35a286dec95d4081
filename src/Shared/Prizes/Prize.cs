namespace RuneClash.Shared;

/// <summary>A kind of goods and its amount.</summary>
public readonly record struct Prize(REWARD_TYPE Type, int Id, int Count)
{
    public const int Gold = KnownItems.Gold;
    public const int Gems = KnownItems.Gems;
    public const int PassPoints = KnownItems.PassPoints;

    /// <summary>Gold of a new player. With the gems it is enough for the season pass and a team of his own.</summary>
    public const int FirstGold = 3000;
    public const int FirstGems = 1500;

    /// <summary>Number of decks that a new player has. They are the first ones of the table deck_default.</summary>
    public const int FirstDecks = 2;

    /// <summary>Value of the column CONDITION in the player_icon table for portraits that everybody has from the start.</summary>
    public const string FirstFaces = "ICON_HOW_START";

    public static Prize OfGold(int count) => new(REWARD_TYPE.ITEM, Gold, count);
}
