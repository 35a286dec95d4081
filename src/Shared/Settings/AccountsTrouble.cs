namespace RuneClash.Shared;

/// <summary>Why a server can't use the accounts. It exits with this code, from which the client knows what to tell the player.</summary>
public enum AccountsTrouble
{
    /// <summary>Another server uses them.</summary>
    Held = 11,

    Damaged = 12,

    /// <summary>The folder or the file can't be written.</summary>
    Closed = 13,

    /// <summary>A newer version of the game has written them.</summary>
    Newer = 14,

    /// <summary>
    /// The folder of the accounts in the settings doesn't exist. The server doesn't create it, because the new folder would contain no
    /// accounts.
    /// </summary>
    Missing = 15,
}
