namespace RuneClash.Accounts;

/// <summary>The window from which a replay was started. It opens again after the replay.</summary>
public enum ReplayPlayPosition
{
    /// <summary>Another place, such as the result screen of a battle. It doesn't open again.</summary>
    None = 0,
    ReplayUI = 1,
    TeamUI = 2,
}
