namespace RuneClash.Accounts;

/// <summary>The window from which a replay was started. It opens again after the replay.</summary>
public enum ReplayPlayPosition
{
    None = 0,
    ReplayUI = 1,
    TeamUI = 2,
}
