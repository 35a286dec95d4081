namespace K.HTTP;

/// <summary>What every reply may carry.</summary>
public partial class Response
{
    public string _command = "";
    public int _error;
    public string _errormsg = "";
    public long _now;
    public TcpServer[]? matchingServers;
    public TcpServer[]? obServers;
    public TcpServer[]? pvpServers;
    public TcpServer[]? chatServers;
    public BlockInfo? blockInfo;
    public int _fq7;
    public User? user;
    public bool isExistedAlarm;
    public ServerNoticeInfo? maintenanceInfo;

    /// <summary>What was put into the player's mailbox since he last heard from the server, whatever he asked for now.</summary>
    public Messages[]? letters;
}
