namespace RuneClash.ContentTool.Arena;

/// <summary>Plays cards by commands, as a person's hand does, alone or beside an AI player.</summary>
public interface IHand
{
    /// <summary>Looks at the field before its next frame, and may give a command.</summary>
    void Act();
}
