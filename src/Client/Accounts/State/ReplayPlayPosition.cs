namespace RuneClash.Accounts;

/// <summary>Where a replay was started, so that its end leads back there.</summary>
public enum ReplayPlayPosition
{
    None = 0,
    ReplayUI = 1,
    TeamUI = 2,
}
