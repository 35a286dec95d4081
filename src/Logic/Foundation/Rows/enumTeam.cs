namespace K.Logic;

/// <summary>A side of a battle. The teams of players who have a common chat are something else.</summary>
public enum enumTeam
{
    Unknown = 0,
    Blue = 1,
    Red = 2,
    Neutral = 3,
    All = 4,
}
