namespace RuneClash.Accounts;

/// <summary>The three tracks of the pass.</summary>
public enum LumenPassRewardEnum
{
    NONE = 0,
    FREE = 1,
    LUMEN = 2,
    BONUS = 3,
}
