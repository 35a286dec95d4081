namespace K.Network;

/// <summary>Quality of the connection to a battle server.</summary>
public enum LatencyState
{
    None = 0,
    Good = 1,
    Bad = 2,
    VeryBad = 3,
    WorstBad = 4,
}
