namespace RuneClash.Accounts;

public enum enumLoginType
{
    None = 0,

    /// <summary>The account was made in this run.</summary>
    New = 1,

    Old = 2,
}
