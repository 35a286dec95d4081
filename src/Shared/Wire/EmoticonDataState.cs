namespace RuneClash.Shared;

/// <summary>Whether the player owns an emoticon, and can use it in battle.</summary>
public enum EmoticonDataState
{
    NotOwn = 0,
    Own = 1,

    /// <summary>The emoticon is one of the five that the player can use in battle.</summary>
    Equiped = 2,
}
