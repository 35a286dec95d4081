namespace RuneClash.Shared;

/// <summary>Whether the player owns an icon, and shows it beside his name.</summary>
public enum PlayerIconDataState
{
    NotOwn = 0,
    Own = 1,
    Used = 2,
}
