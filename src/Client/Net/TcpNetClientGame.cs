namespace K.Network;

/// <summary>The connection to a battle server.</summary>
public class TcpNetClientGame : TcpNetClientAsync
{
    public bool isRecvGameOver;

    /// <summary>This player's scene is loaded.</summary>
    /// <param name="gameOverChat">Sent on to the team when the battle ends.</param>
    public void SendDoneLoading(string? gameOverChat) { }

    /// <summary>The opening is over: play can begin.</summary>
    public void SendReady() { }
}
