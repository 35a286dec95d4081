namespace RuneClash.Accounts;

/// <summary>Whether the player's account is new.</summary>
public enum enumLoginType
{
    None = 0,

    /// <summary>The account was created since the game was started.</summary>
    New = 1,

    Old = 2,
}
