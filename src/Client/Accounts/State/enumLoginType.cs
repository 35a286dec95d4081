namespace RuneClash.Accounts;

/// <summary>Whether the player's account is new.</summary>
public enum enumLoginType
{
    None = 0,

    /// <summary>
    /// The server did not know the player when the title screen asked. His first login creates the account, but brings only a part of its
    /// data. The next login brings the rest and changes this to <see cref="Old"/>.
    /// </summary>
    New = 1,

    Old = 2,
}
