namespace K.Network;

/// <summary>How well the line to a battle server holds.</summary>
public enum LatencyState
{
    None = 0,
    Good = 1,
    Bad = 2,
    VeryBad = 3,
    WorstBad = 4,
}
