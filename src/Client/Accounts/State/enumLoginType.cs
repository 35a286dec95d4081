namespace RuneClash.Accounts;

/// <summary>Whether the player's account is new.</summary>
public enum enumLoginType
{
    None = 0,

    /// <summary>
    /// The server did not know the player when the title screen asked. The next full login changes this to <see cref="Old"/>.
    /// </summary>
    New = 1,

    Old = 2,
}
