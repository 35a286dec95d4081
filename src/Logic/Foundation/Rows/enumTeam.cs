namespace K.Logic;

public enum enumTeam
{
    Unknown = 0,
    Blue = 1,
    Red = 2,
    Neutral = 3,
    All = 4,
}
