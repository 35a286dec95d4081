namespace RuneClash.Shared;

/// <summary>Why a server can't keep accounts. It ends with this number, by which the client knows what to tell the player.</summary>
public enum AccountsTrouble
{
    /// <summary>Another server holds them.</summary>
    Held = 11,

    Damaged = 12,

    /// <summary>The folder or the file can't be written.</summary>
    Closed = 13,

    /// <summary>A newer version of the game has changed them.</summary>
    Newer = 14,

    /// <summary>The folder that is named for them is not there: a new one would be without players.</summary>
    Missing = 15,
}
