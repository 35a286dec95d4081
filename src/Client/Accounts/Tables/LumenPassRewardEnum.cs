namespace RuneClash.Accounts;

/// <summary>The three tracks of rewards in the season pass. <see cref="LUMEN"/> is only for players who have bought the pass.</summary>
public enum LumenPassRewardEnum
{
    NONE = 0,
    FREE = 1,
    LUMEN = 2,
    BONUS = 3,
}
