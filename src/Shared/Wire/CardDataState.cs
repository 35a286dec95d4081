namespace RuneClash.Shared;

/// <summary>Whether the player owns a card or a skin. Skins are never locked.</summary>
public enum CardDataState
{
    /// <summary>The player's highest rank is too low for the card.</summary>
    Lock = -1,

    /// <summary>The player's highest rank is sufficient for the card, but he does not own it yet.</summary>
    Unlock = 0,

    Own = 1,
}
