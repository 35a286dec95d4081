namespace RuneClash.Accounts;

public enum CardDataState
{
    /// <summary>The player's best rank is too low for it.</summary>
    Lock = -1,

    /// <summary>It can be won, but nobody has yet.</summary>
    Unlock = 0,

    Own = 1,
}
