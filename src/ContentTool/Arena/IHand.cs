namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Plays one side of a simulated battle. It sends the same commands as a person's client, and plays alone or beside an AI player.
/// </summary>
public interface IHand
{
    /// <summary>Called before each frame. May send a command.</summary>
    void Act();
}
