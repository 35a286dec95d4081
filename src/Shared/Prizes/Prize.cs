namespace RuneClash.Shared;

/// <summary>So many of something.</summary>
public readonly record struct Prize(REWARD_TYPE Type, int Id, int Count)
{
    public const int Gold = KnownItems.Gold;
    public const int Gems = KnownItems.Gems;
    public const int PassPoints = KnownItems.PassPoints;

    /// <summary>What a new player has in his pocket: enough to try everything once, from the pass to a team of his own.</summary>
    public const int FirstGold = 3000;
    public const int FirstGems = 1500;

    /// <summary>So many decks are his at once: those of the first places in deck_default.</summary>
    public const int FirstDecks = 2;

    /// <summary>How the tables mark portraits that everybody has from the start.</summary>
    public const string FirstFaces = "ICON_HOW_START";

    public static Prize OfGold(int count) => new(REWARD_TYPE.ITEM, Gold, count);
}
