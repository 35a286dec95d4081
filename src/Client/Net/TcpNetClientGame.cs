namespace K.Network;

/// <summary>The connection to a battle server.</summary>
public class TcpNetClientGame : TcpNetClientAsync
{
    public bool isRecvGameOver;
}
