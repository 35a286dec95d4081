namespace RuneClash.Net;

/// <summary>The player's session with the battle server.</summary>
public class NetworkClientForGame
{
}
