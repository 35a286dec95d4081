namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Plays one side of a simulated battle, alone or together with an AI player. It sends the same commands as a person's client.
/// </summary>
public interface IHand
{
    /// <summary>Called before a frame. May send a command.</summary>
    void Act();
}
