namespace RuneClash.ContentTool.Arena;

/// <summary>Plays cards by sending commands, as a person's client does. It plays alone or beside an AI player.</summary>
public interface IHand
{
    /// <summary>Called before each frame. Looks at the field and may send a command.</summary>
    void Act();
}
